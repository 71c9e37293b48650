import { expect, it } from 'vitest';
import type { Theme } from '#web/api/records/themes';
import { chosenTheme, defaultDesigns, offeredThemes, themesIn, usedCategories } from './theme-list';

const theme = (id: string, themeCategories: string, isDefault = 'No') => ({ id, themeCategories, isDefault }) as Theme;
const themes = offeredThemes({
  data: [theme('1', '12,3'), theme('2', '2'), theme('3', '', 'Yes')],
  draftThemes: [theme('4', '1')],
});
const ids = (list: readonly { id: string }[]) => list.map(({ id }) => id).join();

it('lists themes by whole category ids, without default designs', () => {
  expect(ids(themes)).toBe('1,2,4');
  expect(ids(defaultDesigns({ data: [theme('1', ''), theme('3', '', 'Yes')] }))).toBe('3');
  expect(['ALL', '1', '2', '9'].map((category) => ids(themesIn(themes, category)))).toEqual(['1,2,4', '4', '2', '']);
  expect(ids(usedCategories([{ id: '9' }, { id: '3' }], themes))).toBe('3');
  expect([chosenTheme(themes, '3', null, '4'), chosenTheme(themes, '')]).toEqual(['4', 'BLANK_THEME']);
});
