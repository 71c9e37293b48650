import type { Right } from '#web/api/records/product-settings';
import { productKind } from '#web/document/product-traits';
import { type Page, type PageObject, SPINE_TEXT } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** What is selected, as the customer calls it. */
export type Kind = Exclude<PageObject['elementType'], 'calendar-grid'> | 'placeholder' | 'group';

export function selectedKind(selected: readonly PageObject[]): Kind | undefined {
  const [object] = selected;
  if (selected.length > 1) return 'group';
  if (!object || object.elementType === 'calendar-grid') return undefined;
  return object.elementType === 'image' && !object.currentImageName ? 'placeholder' : object.elementType;
}

/** The selected objects of the open page; none while all pages are looked over. */
export const selectedObjects = ({ editor, view }: ProjectSession): readonly PageObject[] =>
  view() === 'page' ? editor.selected() : [];

/** How the shop's settings of a product call the tools of each kind of object. */
const settings = {
  image: 'PH',
  background: 'BG',
  overlay: 'OL',
  text: 'TX',
  clipart: 'CA',
} as const;

/** Whether the customer may do something: all that the product doesn't forbid, and its designers everything. */
export const isAllowed = ({ product, user }: ProjectSession, setting: Right): boolean =>
  product().settings[setting] !== false || user.user()?.isDesigner === 'Yes';

/** A ready-made design of a single page takes photos in its holders alone; its designers may add others. */
export const hasFixedDesign = ({ product, user }: ProjectSession, page?: Page): boolean =>
  !!page?.idPageId && productKind(product().preview) === 'INPAGE' && user.user()?.isDesigner !== 'Yes';

/** Whether the customer may do that. A spine's text belongs to the cover, and a month to its calendar. */
export function mayUse(session: ProjectSession, object: PageObject, tool: 'lock' | 'delete' | 'align'): boolean {
  if (object.elementType === 'calendar-grid' || object.name === SPINE_TEXT) return false;
  const kind = settings[object.elementType];
  // What lies under a whole page has its place from the page.
  if (tool === 'align' && (kind === 'BG' || kind === 'OL')) return false;
  if (tool !== 'align') return isAllowed(session, `${kind}_${tool}`);
  return isAllowed(session, kind === 'TX' ? 'TX_obj_align' : `${kind}_align`);
}
