import { accountOf } from '../accounts/account';
import type { Area } from '../area';
import { say, type Words } from '../catalogue/words';
import { type Json, Refusal } from '../fields';
import { designData } from './data';
import { designsOf, themePictureId } from './designs';

/** The theme whose resources every product may use; it has no designs. */
const basicTheme = '100';

interface Theme {
  readonly id: string;
  readonly name: string;
  readonly thumb_image: string;
  /** HTML. */
  readonly shortDescription: string;
  readonly themeCategories: string;
  readonly isDefault: string;
}

/** Reads a list of themes and translates their names and descriptions. */
const translated = (name: string, language: string): Theme[] => {
  const list = (spoken: string) => designData<Theme[]>(`themes/${name}.${spoken}`);
  const [german, english] = [list('de'), list('en')];
  return english.map((theme, index) => ({
    ...theme,
    name: say([german[index]!.name, theme.name], language),
    shortDescription: say([german[index]!.shortDescription, theme.shortDescription], language),
  }));
};
const themesIn = (language: string) => translated('themes', language);
/** Unfinished themes, which only designers see. */
const draftsIn = (language: string) => translated('drafts', language);

/** Name of a theme. Empty for the basic theme and for themes that no longer exist. */
export function themeName(id: string, language: string): string {
  const [german, english] = ['de', 'en'].map((spoken) =>
    designData<Theme[]>(`themes/themes.${spoken}`).find((theme) => theme.id === id),
  );
  return german && english && id !== basicTheme ? say([german.name, english.name], language) : '';
}

const occasions: readonly (readonly [id: string, name: Words])[] = [
  ['TRAVEL', ['Reise', 'Travel']],
  ['FAMILY', ['Familie', 'Family']],
  ['WEDDING', ['Hochzeit', 'Wedding']],
  ['BABY', ['Baby', 'Baby']],
  ['MINIMAL', ['Schlicht', 'Simple']],
];

const kinds = ['BACKGROUNDS', 'OVERLAY', 'CLIPARTS', 'MASKS', 'FRAMES', 'PHOTOS'] as const;
type Resources = Record<(typeof kinds)[number], Json[]> & { readonly groupedStyles: { readonly styleId: string }[] };

/** Themes with their backgrounds, ornaments and colours. */
export const themes: Area = {
  'theme/themelist': {
    token: 'either',
    handle({ data, language, user }, shop) {
      const group = data.text('idpageGroupCode', '');
      const category = data.text('catId', '');
      return {
        data: themesIn(language)
          .filter(
            ({ id, isDefault, themeCategories }) =>
              (isDefault === 'Yes' || !group || designsOf(id, group).length) &&
              (!category || category === 'ALL' || themeCategories.split(',').includes(category)) &&
              (data.text('isDefault', '') !== 'No' || isDefault === 'No'),
          )
          .map((theme) => ({ ...theme, thumb_image: themePictureId(theme.id, group) ?? theme.thumb_image })),
        draftThemes: user && accountOf(shop, user.id).isDesigner ? draftsIn(language) : [],
      };
    },
  },
  'theme/categorylist': {
    token: 'default',
    handle: ({ language }) => ({
      data: [{ subcategories: occasions.map(([id, name]) => ({ id, name: say(name, language) })) }],
    }),
  },
  'theme/defaultproduct': { token: 'default', handle: () => ({ data: [{ code: basicTheme }] }) },
  'theme/getgridstylecode': { token: 'default', handle: () => ({ data: { gridStyleCode: '' } }) },
  'theme/resourcelist': {
    token: 'default',
    handle({ data, language }) {
      const id = data.text('themeId', '') || basicTheme;
      const theme = [...themesIn(language), ...draftsIn(language)].find((each) => each.id === id);
      if (!theme) throw new Refusal(`There is no theme "${id}".`);
      const resources = designData<Resources>(`themes/${id}/resources`);
      const wanted = data.text('elementType', '');
      return {
        data: {
          ...resources,
          ...Object.fromEntries(kinds.map((kind) => [kind, !wanted || wanted === kind ? resources[kind] : []])),
          name: theme.name,
          groupedStyles: resources.groupedStyles.map((style) => inLanguage(style, language)),
        },
      };
    },
  },
  'theme/globalresources': {
    token: 'default',
    handle() {
      const looks = Object.values(designData<Record<string, { colours: Record<string, string> }>>('themes/looks'));
      const colours = [...new Set(looks.flatMap((look) => Object.values(look.colours)))];
      return {
        data: [
          { color: '#1c1f22', colors: colours.map((hexCode) => ({ hexCode, backgroundTextColor: textOn(hexCode) })) },
        ],
      };
    },
  },
};

/**
 * Translates the name of a group of styles. The key of the name depends on the kind of group, for example
 * "groupedBGName".
 */
function inLanguage(style: { styleId: string }, language: string) {
  const names = designData<Record<string, Record<'de' | 'en', string>>>('themes/names')[style.styleId];
  const key = Object.keys(style).find((name) => name.startsWith('grouped'));
  return names && key ? { ...style, [key]: say([names.de, names.en], language) } : style;
}

/** Black or white, whichever is easier to read on that colour. */
function textOn(hexCode: string): string {
  const part = (at: number) => parseInt(hexCode.slice(at, at + 2), 16);
  return 0.299 * part(0) + 0.587 * part(2) + 0.114 * part(4) > 150 ? '#1c1f22' : '#ffffff';
}
