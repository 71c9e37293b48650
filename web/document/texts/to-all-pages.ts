import { mapPages } from '../changes';
import type { ProductInfo } from '../context';
import { isOnSide } from '../layout/sides';
import { type Page, type Project, SPINE_TEXT, type Text } from '../project';
import { roleOf } from './text-roles';

/** What of a text goes to the other pages. */
export type TextShare = 'text_only' | 'style_only' | 'text_style';

const words = ({ text, pt, isPT, upperCase, fontSize, top, height }: Text) => {
  return { text, pt, isPT, upperCase, fontSize, top, height, styles: undefined };
};

const look = ({ fontFamily, fontWeight, fontStyle, fontSize, fill, textAlign, boxFill, backgroundColor }: Text) => {
  return { fontFamily, fontWeight, fontStyle, fontSize, fill, textAlign, boxFill, backgroundColor, styles: undefined };
};

/**
 * Gives a text, its look or both to the text of every other page that has its role there, on the same half of a spread.
 * Pages without one get a copy, unless only the look is wanted or they are of another kind. `colourOn` tells which colour can
 * be read on a page.
 */
export function toAllPages(
  project: Project,
  textId: string,
  share: TextShare,
  product: ProductInfo,
  colourOn: (page: Page) => string | undefined = () => undefined,
): Project {
  const isIt = ({ elementId }: { readonly elementId: string }) => elementId === textId;
  const home = project.pages.find(({ objects }) => objects.some(isIt));
  const source = home?.objects.find(isIt);
  if (!home || source?.elementType !== 'text') return project;
  const given = {
    text_only: words(source),
    style_only: look(source),
    text_style: { ...words(source), ...look(source), styles: source.styles },
  }[share];
  const side = isOnSide(source, home, 'left', product) ? 'left' : 'right';
  return mapPages(project, (page) => {
    if (page === home) return page;
    const first = page.objects.find(
      (object): object is Text =>
        object.elementType === 'text' &&
        object.name !== SPINE_TEXT &&
        roleOf(object) === roleOf(source) &&
        isOnSide(object, page, side, product),
    );
    // As a new text it gets a colour that can be read there.
    const elementId = crypto.randomUUID();
    if (first) {
      const changed = { ...first, ...given, elementId };
      return { ...page, objects: page.objects.map((object) => (object === first ? changed : object)) };
    }
    if (share === 'style_only' || page.kind !== home.kind) return page;
    const fill = (share === 'text_only' && colourOn(page)) || source.fill;
    return { ...page, objects: [...page.objects, { ...source, elementId, name: `text-${elementId}`, fill }] };
  });
}
