import type { ProductInfo } from '../context';
import { overlapOf } from '../placement/push-neighbours';
import type { Box, Page, Project, Text } from '../project';
import { wordsIn } from '../texts/make-room';
import { type Fixture, fixtures } from './fixtures';

/** File names of the maker's logos that are printed on pages of the project. */
export const signPictures = (project: Project, product: ProductInfo): ReadonlySet<string> =>
  new Set(project.pages.flatMap((page) => logosOn(page, project, product).map(({ picture }) => picture!.file)));

const logosOn = (page: Page, project: Project, product: ProductInfo): readonly Fixture[] =>
  fixtures(page, project, product).over.filter(({ picture }) => picture?.folder === 'logos');

/** The places on a page where the maker's logo is printed over everything else. */
export function signsOn(page: Page, project: Project, product: ProductInfo): readonly Box[] {
  const { signs } = product;
  if (!signs) return [];
  return logosOn(page, project, product).flatMap(({ left, top, width, height, picture }) => {
    const part = signs[picture!.file];
    if (!part) return [];
    return {
      left: left + part.left * width,
      top: top + part.top * height,
      width: part.width * width,
      height: part.height * height,
    };
  });
}

/** Moves a box at the foot of a page above the maker's logo if they would overlap. */
export function aboveSigns(box: Box, page: Page, project: Project, product: ProductInfo): Box {
  const signs = signsOn(page, project, product).filter((sign) => overlapOf(sign, box));
  return signs.length ? { ...box, top: Math.min(...signs.map(({ top }) => top)) - box.height } : box;
}

/** Whether the maker's logo is printed over the words of a text. */
export const isUnderSign = (text: Text, signs: readonly Box[]): boolean =>
  signs.length > 0 && !text.angle && signs.some((sign) => overlapOf(sign, wordsIn(text)));
