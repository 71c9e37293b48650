import type { Right } from '#web/api/records/product-settings';
import { productKind } from '#web/document/product-traits';
import { isContentLocked, isEmptyHolder, type Page, type PageObject, SPINE_TEXT } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** The kind of the selected objects, as the customer knows it. */
export type Kind = Exclude<PageObject['elementType'], 'calendar-grid'> | 'placeholder' | 'group';

export function selectedKind(selected: readonly PageObject[]): Kind | undefined {
  const [object] = selected;
  if (selected.length > 1) return 'group';
  if (!object || object.elementType === 'calendar-grid') return undefined;
  return object.elementType === 'image' && !object.currentImageName ? 'placeholder' : object.elementType;
}

/** The selected objects of the open page. Empty in the overview of all pages. */
export const selectedObjects = ({ editor, view }: ProjectSession): readonly PageObject[] =>
  view.mode() === 'page' ? editor.selected() : [];

/**
 * Whether the customer may do something. Everything is allowed that the product's settings don't forbid, and designers
 * may do everything.
 */
export const isAllowed = ({ product, user }: ProjectSession, setting: Right): boolean =>
  product().settings[setting] !== false || user.user()?.isDesigner === 'Yes';

/** Whether a page has a ready-made design, which only accepts photos in its holders. Designers may add others. */
export const hasFixedDesign = ({ product, user }: ProjectSession, page?: Page): boolean =>
  !!page?.idPageId && productKind(product().preview) === 'INPAGE' && user.user()?.isDesigner !== 'Yes';

type Settings = Readonly<Partial<Record<PageObject['elementType'], Right>>>;

/** The tools for each kind of object, with the names of the product settings that control them. */
const tools = {
  font: { text: 'TX_font' },
  fontSize: { text: 'TX_size' },
  textColour: { text: 'TX_color' },
  capitals: { text: 'TX_capital' },
  bold: { text: 'TX_bold' },
  italic: { text: 'TX_italic' },
  textAlign: { text: 'TX_align' },
  border: { image: 'PH_brd_color' },
  rotate: { image: 'PH_rot_CCW', background: 'BG_rot_CCW', overlay: 'OL_rot_CCW' },
  zoom: { image: 'PH_zoom', background: 'BG_zoom', overlay: 'OL_zoom' },
  fit: { image: 'PH_fitfil' },
  opacity: { image: 'PH_alpha', background: 'BG_alpha', clipart: 'CA_alpha', overlay: 'OL_alpha' },
  edit: { image: 'PH_filter', background: 'BG_filter', overlay: 'OL_filter' },
  mirror: { image: 'PH_mirror', background: 'BG_flip', overlay: 'OL_flip', clipart: 'CA_flip' },
  // Backgrounds and overlays can't be aligned, because their place depends on the page.
  align: { image: 'PH_align', text: 'TX_obj_align', clipart: 'CA_align' },
  lock: { image: 'PH_lock', background: 'BG_lock', overlay: 'OL_lock', text: 'TX_lock', clipart: 'CA_lock' },
  delete: {
    image: 'PH_delete',
    background: 'BG_delete',
    overlay: 'OL_delete',
    text: 'TX_delete',
    clipart: 'CA_delete',
  },
} as const satisfies Record<string, Settings>;

export type Tool = keyof typeof tools;

/**
 * The only tools for an empty holder and for a plain page colour. The text on a spine has all tools except these,
 * because it belongs to the cover.
 */
const placing: readonly Tool[] = ['align', 'lock', 'delete'];

/** Reasons against a tool, apart from the settings. */
const exclusions: Partial<Record<Tool, (object: PageObject, session: ProjectSession) => boolean>> = {
  zoom: (object, { product }) =>
    object.elementType === 'overlay' && (isContentLocked(object) || !product().settings.OL_depth),
  opacity: isContentLocked,
  edit: isContentLocked,
  mirror: (object, { editor, product }) =>
    isContentLocked(object) ||
    // The picture behind a mask belongs to the ready-made design.
    ('maskImage' in object &&
      !!object.maskImage &&
      !!editor.page()?.idPageId &&
      productKind(product().preview) === 'INPAGE'),
  align: (_, { product }) => productKind(product().preview) === 'RETRO',
};

/**
 * Whether the customer may use a tool on an object. Every command checks this, so that buttons, keys and menus agree.
 */
export function mayUse(session: ProjectSession, object: PageObject, tool: Tool): boolean {
  const setting = (tools[tool] as Settings)[object.elementType];
  const isPlaced = placing.includes(tool);
  const isBare = isEmptyHolder(object) || (object.elementType === 'background' && !object.currentImageName);
  if (!setting || (object.name === SPINE_TEXT && isPlaced) || (isBare && !isPlaced)) return false;
  return isAllowed(session, setting) && !exclusions[tool]?.(object, session);
}

/** Whether the customer may use a tool on one of the selected objects. */
export const canUse = (session: ProjectSession, tool: Tool): boolean =>
  selectedObjects(session).some((object) => mayUse(session, object, tool));

const adding: Settings = {
  image: 'isPhotoAllowed',
  text: 'TX_add',
  background: 'isBackgroundAllowed',
  overlay: 'isOverlayAllowed',
  clipart: 'isClipartAllowed',
};

/** Whether the customer may put more objects of that kind on a page. */
export function mayAdd(session: ProjectSession, kind: PageObject['elementType']): boolean {
  const setting = adding[kind];
  return !!setting && isAllowed(session, setting);
}
