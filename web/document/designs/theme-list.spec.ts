import { expect, it } from 'vitest';
import type { IdeaPageRecord, Theme } from '#web/api/records/themes';
import { chosenTheme, defaultDesigns, offeredThemes, pagePictures, themesIn, usedCategories } from './theme-list';

const theme = (id: string, themeCategories: string, isDefault = 'No') => ({ id, themeCategories, isDefault }) as Theme;
const themes = offeredThemes({
  data: [theme('1', '12,3'), theme('2', '2'), theme('3', '', 'Yes')],
  draftThemes: [theme('4', '1')],
});
const ids = (list: readonly { id: string }[]) => list.map(({ id }) => id).join();

it('lists themes by exact category ids, without default designs', () => {
  expect(ids(themes)).toBe('1,2,4');
  expect(['ALL', '1', '2', '9'].map((category) => ids(themesIn(themes, category)))).toEqual(['1,2,4', '4', '2', '']);
  expect(ids(usedCategories([{ id: '9' }, { id: '3' }], themes))).toBe('3');
  expect([chosenTheme(themes, '3', null, '4'), chosenTheme(themes, '')]).toEqual(['4', 'BLANK_THEME']);
});

it('shows a theme by its cover and its inner pages', () => {
  const page = (pageId: string, layoutType: string, more = {}) =>
    ({
      ID: pageId,
      pageId,
      parentPageId: '',
      layoutType,
      status: 'Active',
      webEx: 'Yes',
      isThumb: 'No',
      ...more,
    }) as never;
  const pages = [
    page('inside', 'spread'),
    page('other cover', 'softcover'),
    page('hidden', 'spread', { webEx: 'No' }),
    page('cover', 'hardcover', { status: 'Inactive' }),
  ];
  expect(pagePictures(pages, 'cover').map(({ name }) => name)).toEqual(['cover', 'inside']);
});

it("offers a product's default designs to customers, but not to designers", () => {
  const design = (ID: string, isDefault: string, status = 'Active') =>
    ({ ID, isDefault, status, pageId: `page-${ID}`, parentPageId: '' }) as IdeaPageRecord;
  const data = [design('1', 'No'), design('2', 'Yes'), design('3', 'Yes', 'Inactive')];
  expect(defaultDesigns({ data, isThemeDesigner: 'No' })).toMatchObject([{ id: '2', thumb_image: 'page-2' }]);
  expect(defaultDesigns({ data, isThemeDesigner: 'Yes' })).toEqual([]);
});
