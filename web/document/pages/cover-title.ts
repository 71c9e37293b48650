import { withObject, withPage } from '../changes';
import type { ProjectContext } from '../context';
import { readableAmong } from '../designs/readable-texts';
import { boundsOf } from '../placement/bounds';
import { coverOf } from '../product-rules';
import { productKind } from '../product-traits';
import { isContentLocked, type Page, type Project, SPINE_TEXT, type Text } from '../project';
import { newText } from '../templates';
import { chosenFill } from '../texts/adapted-look';
import { isPrinted } from '../texts/is-printed';
import { withColour, withFamily } from '../texts/text-styles';
import { spineTextOf, spineWordsOf, withSpineWords } from './spine';

/** The title on the front cover, which is the first text there. */
export function coverTitleOf(cover: Page): Text | undefined {
  return cover.objects.find((object): object is Text => {
    if (object.elementType !== 'text' || object.name === SPINE_TEXT) return false;
    const { left, width } = boundsOf(object);
    return left + width / 2 > cover.width / 2;
  });
}

/** The typeface and colour of a template's title on the front cover. A new title adopts them. */
export function titleLook({ pages }: Project): Partial<Text> {
  const cover = pages.find(({ kind }) => kind === 'cover');
  const title = cover && coverTitleOf(cover);
  if (!title) return {};
  const { fontFamily, fontWeight, fontStyle, fontSize, fill } = title;
  return { fontFamily, fontWeight, fontStyle, fontSize, fill };
}

/** The typeface for further texts, so that they match the title. */
export function faceOfTitle(project: Project): Partial<Pick<Text, 'fontFamily'>> {
  const { fontFamily } = titleLook(project);
  return fontFamily ? { fontFamily } : {};
}

/** Gives the text on the spine the typeface and colour of the title, but keeps it readable. */
export function withSpineLikeTitle(cover: Page): Page {
  const title = coverTitleOf(cover);
  if (!title) return cover;
  const { fontFamily, fontWeight, fontStyle } = title;
  const alike = withSpineWords(cover, (spine) => ({
    ...withColour(withFamily(spine, fontFamily), chosenFill(title)),
    fontWeight,
    fontStyle,
  }));
  return withSpineWords(alike, (spine) => readableAmong(spine, alike.objects));
}

/** Whether the front cover has a title. A template's placeholder doesn't count. */
export const hasTitle = ({ pages }: Project): boolean =>
  pages.some((page) => {
    const title = page.kind === 'cover' && coverTitleOf(page);
    return !!title && isPrinted(title);
  });

/** The title that is written on the front cover, in one line. */
export function writtenTitle({ pages }: Project): string {
  const cover = pages.find(({ kind }) => kind === 'cover');
  return inOneLine((cover && coverTitleOf(cover)?.text) ?? '');
}

const inOneLine = (text: string): string => text.replace(/\s+/g, ' ').trim();

/**
 * Writes a title on the front cover of a book and, if `onSpine` is set, on its spine if that has a text. A text that
 * already says the same keeps its lines and styles. `place` positions a new title where the cover's layout or template
 * has room for it.
 */
export function withCoverTitle(
  project: Project,
  title: string,
  onSpine: boolean,
  { product, newText: hint }: ProjectContext,
  place: (title: Text) => Text = (text) => text,
): Project {
  const cover = project.pages.find(({ kind }) => kind === 'cover');
  if (!cover || productKind(product.preview) !== 'BOOK') return project;
  const spine = onSpine && spineTextOf(cover);
  const write = (text: Text): Text =>
    inOneLine(text.text) === inOneLine(title) ? text : { ...text, text: title, styles: undefined };
  const named = spine ? withObject(project, spine.elementId, write) : project;
  const former = coverTitleOf(cover);
  const titled = (page: Page): Page => {
    if (former) {
      const words = isPrinted(former) ? write(former) : place(write(former));
      return { ...page, objects: page.objects.map((object) => (object === former ? words : object)) };
    }
    const front = coverOf(product, project.cover)?.width ?? cover.width / 2;
    const box = { left: cover.width - front * 0.9, top: cover.height / 3, width: front * 0.7, height: 2 };
    const words = place({ ...newText(title, box), text: title, pt: title ? undefined : hint });
    return { ...page, objects: [...page.objects, words] };
  };
  return withPage(named, cover.id, (page) => (spine ? withSpineLikeTitle(titled(page)) : titled(page)));
}

/**
 * Writes a corrected title on the spine as well, if both said the same at the beginning of the step. `begun` is the
 * project at that time, because each letter is a change of its own.
 */
export function withTitleOnSpine(project: Project, begun: Project): Project {
  const [cover, former] = [project, begun].map(({ pages }) => pages.find(({ kind }) => kind === 'cover'));
  if (!cover || !former || cover === former) return project;
  const [title, spine, oldTitle, oldSpine] = [cover, former].flatMap((page) => [
    coverTitleOf(page),
    spineWordsOf(page),
  ]);
  if (!title || !spine || !oldTitle || !oldSpine || isContentLocked(spine)) return project;
  const words = ({ text }: Text) => inOneLine(text);
  const isCorrected = title.elementId === oldTitle.elementId && words(title) !== words(oldTitle);
  if (!isCorrected || !words(oldTitle) || words(oldTitle) !== words(oldSpine)) return project;
  const write = (text: Text): Text => ({ ...text, text: title.text, styles: undefined });
  return withPage(project, cover.id, (page) => withSpineWords(page, write));
}

export const hasSpineText = ({ pages }: Project): boolean =>
  pages.some((page) => page.kind === 'cover' && spineTextOf(page) !== undefined);
