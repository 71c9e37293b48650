import { partOfCard } from '#web/document/card-pages';
import { withPage } from '#web/document/changes';
import { styleNewText } from '#web/document/designs/packs/apply-pack';
import type { Pack } from '#web/document/designs/packs/read-pack';
import { freeTextSlots } from '#web/document/layout/change-layout';
import { areaOf, contentOf, type Place } from '#web/document/layout/page-side';
import { layoutIdOf } from '#web/document/layout/sides';
import { hasTitle, coverTitleOf, withCoverTitle } from '#web/document/pages/cover-title';
import { aboveSigns } from '#web/document/pages/signs';
import { offeredFontSize } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import type { Box, Page, Text } from '#web/document/project';
import { styleOfFace } from '#web/document/texts/fonts';
import { withTextInRoom } from '#web/document/texts/make-room';
import { FOOTER, HEADING, newRoleText, textsOf } from '#web/document/texts/text-roles';
import { chosenName } from '#web/editors/shared/default-name';
import { openPlace, titleInLayout } from '#web/editors/shared/layouts/layout-tools';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { openTextDialog } from '#web/editors/shared/texts/text-dialog';
import { newNote } from './sticky-note';

/**
 * Texts that have a fixed place on the page. The customer writes them in a dialog, and a new text that stays empty is
 * removed again.
 */

export type BookText = 'heading' | 'footer';

/**
 * Opens the heading or footer of the open side. A new one gets the project's design, and the photos make room for it.
 */
export function openBookText(session: ProjectSession, kind: BookText, pack?: Pack): Promise<void> | void {
  const { context, toasts } = session;
  const place = openPlace(session);
  if (!place) return toasts.info('toaster.select_canvas');
  const { page, side, product } = place;
  const there = textsOf(page, side, product, kind)[0] ?? (kind === 'heading' ? titleOfCard(place) : undefined);
  if (there) return openTextDialog(session, there);
  const wish = wishFor(session, kind);
  const room = kind === 'heading' && wish.y === undefined ? roomOnCard(session, place) : undefined;
  const part = partOfCard(product, place.project.pages.indexOf(page));
  const usual = boxFor(place, kind, wish);
  const box = room ?? (part ? asWideAsPhotos(usual, place) : usual);
  const text = newRoleText(kind, box, context().newText, product, wish.bg_color);
  const dressed = styleNewText(text, page, place.project, pack);
  const isLetter = room && part && part !== 'front';
  const styled = {
    ...dressed,
    ...(!pack && faceOf(wish)),
    ...(room && { textType: CARD_TITLE }),
    ...(isLetter && { fontSize: offeredFontSize(LETTER, product) }),
  };
  return addAndOpen(session, styled, (on) => withTextInRoom(on, styled, side, product));
}

/** Opens the title on the front cover of a book, and adds it first if it is missing. */
export function openTitle(session: ProjectSession, pack?: Pack): Promise<void> | void {
  const { editor, context, wish } = session;
  const name = chosenName(session) || (wish().title ?? '');
  const undoGroup = {};
  const [front] = editor.project().pages;
  const dress = (title: Text) =>
    front && !coverTitleOf(front) ? styleNewText(title, front, editor.project(), pack) : title;
  const place = (title: Text) => titleAsWished(session, title) ?? titleInLayout(session, dress(title));
  if (!hasTitle(editor.project()))
    editor.change('objectadd', (project) => withCoverTitle(project, name, false, context(), place), undoGroup);
  const [cover] = editor.project().pages;
  const title = cover && coverTitleOf(cover);
  if (title) return openTextDialog(session, title, undoGroup);
}

/** Adds a sticky note that can be moved anywhere. */
export function addNote(session: ProjectSession): Promise<void> | void {
  const place = openPlace(session);
  if (!place) return session.toasts.info('toaster.select_canvas');
  const note = newNote(place, session.context().newText);
  return addAndOpen(session, note, (page) => ({ ...page, objects: [...page.objects, note] }));
}

function addAndOpen(session: ProjectSession, text: Text, add: (page: Page) => Page): Promise<void> {
  const { editor, view } = session;
  const undoGroup = {};
  editor.change('objectadd', (project) => withPage(project, view.page(), add), undoGroup);
  const there = editor.page()?.objects.find(({ elementId }) => elementId === text.elementId);
  return openTextDialog(session, there?.elementType === 'text' ? there : text, undoGroup);
}

/**
 * Places the title where the product's settings want it. Returns undefined if they don't say, or if a template has a
 * place for it.
 */
function titleAsWished(session: ProjectSession, title: Text): Text | undefined {
  const [project, product, wish] = [session.editor.project(), session.product(), wishFor(session, 'title')];
  const [page] = project.pages;
  if (!page || coverTitleOf(page) || !Object.keys(wish).length) return undefined;
  const box = boxFor({ project, page, side: 'right', product }, 'title', wish);
  return { ...title, ...box, ...faceOf(wish), boxFill: wish.bg_color };
}

/** The product's settings for a text. Positions and sizes refer to the trimmed page. */
type Wish = Partial<Record<'x' | 'y' | 'w' | 'h', number> & Record<'font' | 'font_color' | 'bg_color', string>>;

const wishes = { heading: 'header_text', footer: 'footer_text', title: 'cover_text' } as const;
const heights = { heading: HEADING, footer: FOOTER, title: 4 } as const;

function wishFor({ product }: ProjectSession, kind: keyof typeof wishes): Wish {
  const { textInfo } = product().settings;
  const all = (Array.isArray(textInfo) ? textInfo : []) as readonly Record<string, Wish | boolean>[];
  const wish = (all.find(({ isDefault }) => isDefault) ?? all[0])?.[wishes[kind]];
  return typeof wish === 'object' ? wish : {};
}

const faceOf = ({ font, font_color: fill }: Wish): Partial<Text> => ({
  ...(fill && { fill }),
  ...(font && styleOfFace(font)),
});

/** Text type of the words in a card's text slot. They move along to the text slot of another layout. */
const CARD_TITLE = 'title';

/** Font size inside a card and on its back, where customers may write longer texts. */
const LETTER = 16;

const titleOfCard = ({ page, product }: Place): Text | undefined =>
  productKind(product.preview) === 'INPAGE'
    ? page.objects.find((object): object is Text => object.elementType === 'text' && object.textType === CARD_TITLE)
    : undefined;

/** Returns the free text slot of a card's layout, where a heading covers no photo. */
function roomOnCard({ layouts }: ProjectSession, place: Place): Box | undefined {
  const { page, side, product } = place;
  if (productKind(product.preview) !== 'INPAGE') return undefined;
  const [slot] = freeTextSlots(place, layouts().byId(layoutIdOf(page, side, product)));
  return slot && { left: slot.left, top: slot.top, width: slot.width, height: slot.height };
}

/** Limits the text to the width of the photos, because a card may have other texts beside them. */
function asWideAsPhotos(box: Box, place: Place): Box {
  const { photos } = contentOf(place);
  if (!photos.length) return box;
  const left = Math.max(box.left, Math.min(...photos.map((photo) => photo.left)));
  const right = Math.min(box.left + box.width, Math.max(...photos.map((photo) => photo.left + photo.width)));
  return { ...box, left, width: right - left };
}

/**
 * Returns the place for a text. By default it spans the side at the top or bottom, unless the product's settings say
 * otherwise.
 */
function boxFor(place: Place, kind: keyof typeof heights, { x = 0, y = -1, w, h }: Wish): Box {
  const area = areaOf(place);
  const height = Math.min(h ?? heights[kind], area.height);
  const isWithin = (start: number, length: number) => start >= 0 && start < length;
  const top = isWithin(y, area.height) ? y : kind === 'footer' ? area.height - height : 0;
  const left = isWithin(x, area.width) ? x : 0;
  const box = {
    left: area.left + left,
    top: area.top + Math.min(top, area.height - height),
    width: Math.min(w ?? area.width, area.width - left),
    height,
  };
  return aboveSigns(box, place.page, place.project, place.product);
}
