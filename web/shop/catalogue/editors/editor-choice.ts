import type { ShopEditor } from '#web/api/operations/catalogue';
import type { OpenEditorRequest } from '#web/core/doors';
import { productKind } from '#web/document/product-traits';

/** The editors, named as in their text keys, in the order in which they are offered. */
export type EditorName = 'easy_editor' | 'insta_editor' | 'simple_editor' | 'pro_editor';

interface EditorRules {
  /** The shop's name for the editor. */
  readonly key: ShopEditor;
  /** First segment of the editor's routes. */
  readonly word: string;
  /** Matches the programs whose projects the editor can open. */
  readonly opens: RegExp;
}

const instant = 'INSTANT';
const simple = 'LITE|VIREO-L |VIREO-IOS';

export const editors: Readonly<Record<EditorName, EditorRules>> = {
  // The shop has no name for the easy editor.
  easy_editor: { key: 'VIREO-PRO', word: 'create', opens: /EASY/ },
  insta_editor: { key: 'VIREO-INSTANT', word: 'lite', opens: new RegExp(instant) },
  simple_editor: { key: 'VIREO-LITE', word: 'editor', opens: new RegExp(`${instant}|${simple}`) },
  pro_editor: {
    key: 'VIREO-PRO',
    word: 'pro',
    opens: new RegExp(`${instant}|${simple}|PRO|VIREO-P |ONL|DEZUR|EDIT`),
  },
};

/** From this width on the other editors have room for all their tools. */
const WIDE = 1023;
/** Below this width the other editors have no room at all. */
const PHONE = 700;

/** The easy editor is meant for books and calendars in narrow windows. */
const suitsEasy = (preview: string, width: number): boolean =>
  width < WIDE && ['BOOK', 'CALENDAR'].includes(productKind(preview));

/** The instant editor also opens prints that the simple editor has saved. */
const printsOfInstant = new RegExp(simple);

export interface OfferedEditors {
  readonly availableEditors?: Readonly<Partial<Record<ShopEditor, unknown>>>;
  readonly Preview?: string;
}

/**
 * Returns the editors that can open a product or a saved project. `appVersion` is the version of the program that saved
 * the project. Without it the project is new, and every offered editor can start it.
 */
export function editorsFor(
  { availableEditors, Preview }: OfferedEditors,
  appVersion = '',
  width: number = innerWidth,
): EditorName[] {
  // Programs write "VIREO-L v 1.0.0", some only "VIREO-L".
  const version = `${appVersion.toUpperCase()} `;
  const opens = (name: EditorName) =>
    editors[name].opens.test(version) ||
    (name === 'insta_editor' && productKind(Preview ?? '') === 'PRINT' && printsOfInstant.test(version));
  const offered = (Object.keys(editors) as EditorName[]).filter(
    (name) =>
      availableEditors?.[editors[name].key] === true &&
      (!appVersion || opens(name)) &&
      (name !== 'easy_editor' || suitsEasy(Preview ?? '', width)),
  );
  if (width >= PHONE) return offered;
  if (offered.includes('easy_editor')) return ['easy_editor'];
  // The pro editor has the most tools, so on a phone it only opens what no other editor can.
  const others = offered.filter((name) => name !== 'pro_editor');
  return others.length ? others : offered;
}

/**
 * Returns the editors that a button names, as "PRO" or "VIREO-PRO". With any other name the customer can choose between
 * all of them.
 */
export function editorsNamed(offered: readonly EditorName[], wanted = ''): readonly EditorName[] {
  const key = `VIREO-${wanted.toUpperCase().replace(/^VIREO-/, '')}`;
  const isKnown = Object.values(editors).some((editor) => editor.key === key);
  return isKnown ? offered.filter((name) => editors[name].key === key) : offered;
}

export interface EditorProject extends OpenEditorRequest {
  readonly albumCode: string;
}

/** Returns the route and query with which an editor opens a project. `sessionId` is a one-time code. */
export function editorAddress(
  name: EditorName,
  { productCode, albumCode, preview = '', themeId, designId, pageCount, paperCode, coverCode, copies }: EditorProject,
  sessionId: string,
): { route: string[]; query: Record<string, string> } {
  const isPrint = productKind(preview) === 'PRINT';
  const design = {
    themeId,
    designId,
    pageCount: pageCount?.toString(),
    paperCode,
    coverCode,
    copies: copies?.toString(),
  };
  const print = isPrint && { previewType: preview, productId: productCode };
  if (name === 'simple_editor')
    return { route: ['/editor'], query: filled({ preview, productCode, albumCode, ...design, ...print }) };
  const start = { pro_editor: ['/pro'], insta_editor: ['/lite'], easy_editor: ['/create', 'easy'] }[name];
  const route = [...start, productCode, albumCode];
  // The instant editor designs prints of all formats in one project.
  if (name === 'insta_editor' && isPrint) route.splice(1, 1);
  return { route, query: filled({ sessionId, ...design, ...print }) };
}

const filled = (query: Record<string, string | undefined>) =>
  Object.fromEntries(Object.entries(query).filter((entry): entry is [string, string] => !!entry[1]));
