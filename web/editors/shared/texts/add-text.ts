import { textSize } from '#web/canvas/texts/text-layout';
import { withPage } from '#web/document/changes';
import { styleNewText } from '#web/document/designs/packs/apply-pack';
import { withSign } from '#web/document/designs/packs/palette';
import { freeTextSlots } from '#web/document/layout/change-layout';
import { contentOf, type Place } from '#web/document/layout/page-side';
import { layoutIdOf } from '#web/document/layout/sides';
import type { Slot } from '#web/document/layout/slots';
import { boundsOf } from '#web/document/placement/bounds';
import { overlapOf } from '#web/document/placement/push-neighbours';
import { offeredFontSize } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import { type Box, POINT, type Size, type Text } from '#web/document/project';
import { newText } from '#web/document/templates';
import { isPrinted } from '#web/document/texts/is-printed';
import { wordsArea } from '#web/document/texts/words-area';
import { openPlace } from '../layouts/layout-tools';
import type { ProjectSession } from '../project-session';
import { fontSizes } from './text-tools';
import { TextWork } from './text-work';

/** Width of a new text in the usual font size, and its distance from the texts beside and above it. */
const WIDTH = 200 * POINT;
const ASIDE = 15 * POINT;
const BELOW = 20 * POINT;
const USUAL = 16;

/** Adds a text to the open side of the page, in which the customer can type at once. A double click only adds one. */
export async function addText(session: ProjectSession, clicks = 1): Promise<void> {
  const { editor, view, toasts } = session;
  const [begun] = clicks > 1 ? editor.selected() : [];
  if (begun?.elementType === 'text' && !isPrinted(begun)) return (await session.shownStage()).type(begun.elementId);
  view.mode.set('page');
  editor.settle();
  const place = openPlace(session);
  if (!place) return toasts.info('toaster.select_canvas');
  const { fontSize = USUAL } = newLook(session);
  const placed = textInLayout(session, place) ?? begin(session, place, freeSpot(place, fontSize));
  editor.change('objectadd', (project) =>
    withPage(project, place.page.id, (page) => ({ ...page, objects: [...page.objects, placed] })),
  );
  editor.selection.set([placed.elementId]);
  (await session.shownStage()).type(placed.elementId);
}

/** A new text in the place that the layout of a side has for one. Undefined if this place is taken or missing. */
export function textInLayout(session: ProjectSession, place: Place): Text | undefined {
  const layouts = session.layouts();
  const isRetro = productKind(place.product.preview) === 'RETRO';
  const own = layouts.byId(layoutIdOf(place.page, place.side, place.product));
  // Stored retro prints may not name their layout, but all of them have room for a text below the photo.
  const [slot] = freeTextSlots(place, own ?? (isRetro ? layouts.all.find(({ textCount }) => textCount) : undefined));
  if (!slot) return undefined;
  // The place for a text on the front is meant for the title.
  const isTitle = place.page.kind === 'cover';
  const look = isTitle ? { fontSize: titleSize(session, slot, place.page) } : isRetro ? lookOnPrint(session, slot) : {};
  const text = begin(session, place, slot, look);
  return { ...text, top: slot.top + (slot.height - text.height) / 2 };
}

/** Creates a text that looks like the others on the page, until the customer has styled one. */
function begin(session: ProjectSession, { page, project }: Place, box: Box, look: Partial<Text> = {}): Text {
  const plain = newText(session.context().newText, box);
  const text = { ...styleNewText(plain, page, project), ...newLook(session), ...look };
  return { ...text, height: textSize(text).height };
}

/** The style that new texts have in this product, until the customer has styled one. */
function newLook(session: ProjectSession): Partial<Text> {
  const wanted = Number(session.product().settings['defaultFontSize']) || 34;
  const fontSize = fontSizes(session).findLast((size) => size <= wanted) ?? wanted;
  return { fontSize, ...session.get(TextWork).look() };
}

/**
 * The font size and colour that the layout of a retro print defines for its text, until the customer has styled one.
 */
const lookOnPrint = (session: ProjectSession, { element: { fs, fc } }: Slot): Partial<Text> => ({
  ...(fs && { fontSize: offeredFontSize(fs, session.product()) }),
  ...(fc && { fill: withSign(fc) }),
  ...session.get(TextWork).look(),
});

/** Font size of a title: large enough to be read from across a table, if there is room. */
function titleSize(session: ProjectSession, slot: Box, page: Size): number {
  const most = Math.min(slot.height / POINT / 2, 1.7 * page.height);
  return fontSizes(session).findLast((size) => size <= most) ?? most;
}

/**
 * The first free place, starting at the upper corner of the side. If the side is full, a place a little below the
 * previous text.
 */
function freeSpot(place: Place, fontSize: number): Box {
  const larger = Math.max(1, fontSize / USUAL);
  const area = wordsArea(place);
  const { texts, blankTexts } = contentOf(place);
  const taken = [...texts, ...blankTexts];
  const width = Math.min(WIDTH * larger, area.width);
  const below = BELOW * larger;
  const steps = Math.max(1, Math.floor((area.height - ASIDE) / below));
  const spot = (step: number) => ({
    left: area.left + Math.floor(step / steps) * ASIDE,
    top: area.top + (step % steps) * below,
  });
  const things = place.page.objects.filter(({ elementType }) => !/background|overlay/.test(elementType)).map(boundsOf);
  const free = Array.from({ length: steps }, (_, step) => ({ ...spot(step), width, height: below })).find(
    (box) => !things.some((thing) => overlapOf(box, thing)),
  );
  if (free) return free;
  const isTaken = ({ left, top }: ReturnType<typeof spot>) =>
    taken.some((text) => Math.abs(text.left - left) < ASIDE / 2 && Math.abs(text.top - top) < below / 2);
  let step = 0;
  while (step < taken.length && isTaken(spot(step))) step++;
  return { ...spot(step), width, height: below };
}
