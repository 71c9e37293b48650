import type { YesNo } from '#web/api/records/texts';
import type { IdeaPageRecord, Theme } from '#web/api/records/themes';

/** The id for a project without a theme. */
export const blankTheme = 'BLANK_THEME';

export interface ThemeList {
  readonly data: readonly Theme[];
  readonly draftThemes?: readonly Theme[];
}

export interface DesignList {
  readonly data: readonly IdeaPageRecord[];
  readonly isThemeDesigner: YesNo;
}

/** The themes that customers can choose. Default designs aren't included, because they belong to their product. */
export const offeredThemes = ({ data, draftThemes = [] }: ThemeList): Theme[] =>
  [...data, ...draftThemes].filter(({ isDefault }) => isDefault !== 'Yes');

/** Designs of a product without themes, which customers choose like a theme. Theme designers see none. */
export const defaultDesigns = ({ data, isThemeDesigner }: DesignList): Theme[] =>
  isThemeDesigner === 'Yes'
    ? []
    : data
        .filter(({ isDefault, status }) => isDefault === 'Yes' && status === 'Active')
        .map(({ ID, title, pageId, parentPageId, comment, isDefault }) => ({
          id: ID,
          name: title,
          thumb_image: parentPageId || pageId,
          shortDescription: comment,
          themeCategories: '',
          isDefault,
        }));

const isIn = (theme: Theme, category: string) => theme.themeCategories.split(',').includes(category);

/** The categories that have at least one theme. */
export const usedCategories = <Category extends { readonly id: string }>(
  categories: readonly Category[],
  themes: readonly Theme[],
): Category[] => categories.filter(({ id }) => themes.some((theme) => isIn(theme, id)));

/** The themes in a category. "ALL" stands for all categories. */
export const themesIn = (themes: readonly Theme[], category: string): readonly Theme[] =>
  category === 'ALL' ? themes : themes.filter((theme) => isIn(theme, category));

/** The theme to begin with: the first of the wanted themes that the product has, or else none. */
export const chosenTheme = (themes: readonly Theme[], ...wanted: (string | null | undefined)[]): string =>
  wanted.find((id) => id && themes.some((theme) => theme.id === id)) ?? blankTheme;

/** A finished page of a theme, and the name of its picture. */
export interface ThemePagePicture {
  readonly designId: string;
  readonly name: string;
}

/**
 * The pictures of a theme's pages, the cover first. The cover is the page with the theme's own picture, or the one that
 * is marked as thumbnail. Other covers are for other products.
 */
export function pagePictures(pages: readonly IdeaPageRecord[], themePicture = ''): ThemePagePicture[] {
  const isOwn = ({ parentPageId, pageId }: IdeaPageRecord) => (parentPageId || pageId) === themePicture;
  const isFirst = (page: IdeaPageRecord) => isOwn(page) || page.isThumb === 'Yes';
  const isInside = ({ layoutType }: IdeaPageRecord) => ['set', 'spread', 'page'].includes(layoutType);
  const isShown = (page: IdeaPageRecord) => page.status === 'Active' && page.webEx === 'Yes';
  return pages
    .filter((page) => isOwn(page) || (isShown(page) && (isFirst(page) || isInside(page))))
    .sort((a, b) => Number(isFirst(b)) - Number(isFirst(a)))
    .map(({ ID, parentPageId, pageId }) => ({ designId: ID, name: parentPageId || pageId }));
}
