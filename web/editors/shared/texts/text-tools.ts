import type { StepName } from '#web/canvas/step-name';
import { loadFaces } from '#web/canvas/texts/faces';
import { loadFont } from '#web/canvas/texts/font-glyph-service';
import { isBoxed } from '#web/canvas/texts/text-box';
import { textSize } from '#web/canvas/texts/text-layout';
import { mapPages, withObjects } from '#web/document/changes';
import { spineFontSize, spineOf } from '#web/document/pages/spine';
import { offeredFontSizes } from '#web/document/product-rules';
import { isContentLocked, type Page, SPINE_TEXT, type Text } from '#web/document/project';
import { fontFace } from '#web/document/texts/fonts';
import {
  type CharacterRange,
  textLookOf,
  type TextLook,
  toggleCapitals,
  toggleStyle,
  withFamily,
  withFontSize,
} from '#web/document/texts/text-styles';
import { wordsAreaAround } from '#web/document/texts/words-area';
import { selectedObjects } from '../objects/rights';
import type { ProjectSession } from '../project-session';
import { TextWork } from './text-work';

/** Changes the style of a text. While the customer types, only the selected characters change. */

type Restyle = (text: Text, range?: CharacterRange) => Text;

export const selectedTexts = (session: ProjectSession): readonly Text[] =>
  selectedObjects(session).filter((object) => object.elementType === 'text');

/** The characters that are selected in the text that the customer is typing. */
const chosenRange = ({ view }: ProjectSession): CharacterRange | undefined => view.stage()?.typingPlace()?.range;

/** The look of the selected characters, or else of the selected text. */
export function selectedLook(session: ProjectSession): TextLook | undefined {
  const [text] = selectedTexts(session);
  return text && textLookOf(text, chosenRange(session));
}

export async function restyle(session: ProjectSession, step: StepName, change: Restyle): Promise<void> {
  const { editor, view } = session;
  const texts = selectedTexts(session);
  const anew: Restyle = (text, range) => change(text, text.name === SPINE_TEXT ? undefined : range);
  // Loads the new font first, because the lines are measured with it.
  await loadFaces(texts.map((text) => anew(text, chosenRange(session))));
  const ids = texts.map(({ elementId }) => elementId);
  // The customer may have begun to type in another text in the meantime.
  if (ids.includes(view.stage()?.typingPlace()?.elementId ?? ''))
    return view.stage()!.restyle(step, (text) => anew(text, chosenRange(session)));
  editor.change(
    step,
    (project) => {
      const restyled = withObjects(project, ids, (object) => anew(object as Text));
      return mapPages(restyled, (page) => texts.reduce((next, text) => besideGrown(session, next, text), page));
    },
    session.get(TextWork).undoGroup,
  );
}

/** Neighbours make room for a text whose box has grown, as if the customer had enlarged it by hand. */
function besideGrown({ kind }: ProjectSession, page: Page, before: Text): Page {
  const after = page.objects.find(({ elementId }) => elementId === before.elementId);
  return (after && after.height > before.height && kind.policy.resized?.(page, before, after)) || page;
}

/** Changes the style unless the wording of a text is locked. Only the colours of such a text can be changed. */
async function restyleFree(session: ProjectSession, step: StepName, change: Restyle): Promise<void> {
  if (selectedTexts(session).some(isContentLocked)) session.toasts.info('toaster.toast_object_content_locked');
  else await restyle(session, step, change);
}

export function setFamily(session: ProjectSession, family: string): Promise<void> {
  void loadFont(fontFace({ fontFamily: family }));
  session.get(TextWork).look.update((look) => ({ ...look, fontFamily: family }));
  return restyleFree(session, 'manage_font_family', (text, range) => withFamily(text, family, range));
}

/** The sizes that a product offers, ascending. */
export function fontSizes({ product }: Pick<ProjectSession, 'product'>): readonly number[] {
  const listed = offeredFontSizes(product());
  return listed.length ? listed : Array.from({ length: 295 }, (_, index) => index + 6);
}

/** The largest font size for the selected texts. The text on a spine has a limit of its own. */
function largestSize(session: ProjectSession): number {
  const { editor, product } = session;
  const largest = fontSizes(session).at(-1)!;
  const [cover] = editor.project().pages;
  if (!cover || !selectedTexts(session).some(({ name }) => name === SPINE_TEXT)) return largest;
  return Math.min(largest, spineFontSize(spineOf(cover, editor.project(), product()).width, product()));
}

/** The font sizes that the customer can choose for the selected texts. */
export const sizesFor = (session: ProjectSession): readonly number[] =>
  fontSizes(session).filter((size) => size <= largestSize(session));

export async function setFontSize(session: ProjectSession, size: number): Promise<void> {
  const whole = Math.round(size);
  if (!(whole >= fontSizes(session)[0]! && whole <= largestSize(session))) return;
  session.get(TextWork).look.update((look) => ({ ...look, fontSize: whole }));
  await restyleFree(session, 'manage_font_size', (text, range) =>
    withRoomForLines(session, withFontSize(text, whole, range)),
  );
}

/** Enlarges a text's box if its lines need more room, but not beyond the area for words. */
function withRoomForLines({ editor, product }: ProjectSession, text: Text): Text {
  const project = editor.project();
  const page = project.pages.find(({ id }) => id === editor.pageId());
  const lines = textSize({ ...text, boxFill: undefined });
  if (!page || !isBoxed(text) || text.angle || text.name === SPINE_TEXT || lines.height <= text.height) return text;
  const area = wordsAreaAround(text, page, project, product());
  const height = Math.max(text.height, Math.min(lines.height, area.height));
  const top = Math.min(text.top + (text.height - height) / 2, area.top + area.height - height);
  return { ...text, height, top: Math.max(top, Math.min(area.top, text.top)) };
}

/** Changes to the next larger or smaller size of the list, even if the current size isn't in it. */
export async function stepFontSize(session: ProjectSession, step: 1 | -1): Promise<void> {
  const size = selectedLook(session)?.fontSize ?? 0;
  const sizes = sizesFor(session);
  const next = step > 0 ? sizes.find((each) => each > size) : sizes.findLast((each) => each < size);
  if (next) await setFontSize(session, next);
}

export const toggleBold = (session: ProjectSession): Promise<void> =>
  restyleFree(session, 'text_bold', (text, range) => toggleStyle(text, 'bold', range));

export const toggleItalic = (session: ProjectSession): Promise<void> =>
  restyleFree(session, 'text_italic', (text, range) => toggleStyle(text, 'italic', range));

export const changeCase = (session: ProjectSession): Promise<void> => restyleFree(session, 'text_case', toggleCapitals);

export const alignText = (session: ProjectSession, textAlign: 'left' | 'center' | 'right'): Promise<void> =>
  restyleFree(session, 'align_text', (text) => ({ ...text, textAlign }));
