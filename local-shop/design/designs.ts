import { existsSync } from 'node:fs';
import { accountOf } from '../accounts/account';
import type { Area, Shop, User } from '../area';
import { say } from '../catalogue/words';
import { type Fields, type Json, Refusal, yes } from '../fields';
import { designData } from './data';

export const designTables = `
  create table if not exists designs (
    id integer primary key autoincrement,
    userId integer not null references users on delete cascade,
    themeCode text not null,
    groupCode text not null,
    record text not null
  );`;

/** A design, that is, a finished page. `json` has the contents of the page. */
interface Design {
  readonly ID: string;
  readonly pageId: string;
  /** Page id of the design whose picture this design uses. */
  readonly parentPageId: string;
  /** "Yes" for the design that represents its theme. */
  readonly isThumb: string;
  readonly pagePosition: string;
  readonly status: string;
  readonly title: string;
  readonly json: string;
}

/** The group of designs for a group of pages. All books share one group of designs, and so do all calendars. */
const designGroup = (group: string): string => group.replace(/^BOOK_.*/, 'BOOK').replace(/^CAL_.*/, 'CALENDAR');

/**
 * Page id of the picture that represents a theme when customers choose one for this group of pages. Undefined if the
 * theme has no such picture.
 */
export const themePictureId = (theme: string, group: string): string | undefined =>
  designData<Partial<Record<string, Partial<Record<string, string>>>>>('themes/pictures')[theme]?.[group];

/** The designs of a theme for a group of pages. */
export function designsOf(theme: string, group: string): readonly Design[] {
  const name = `themes/${theme}/designs-${designGroup(group)}`;
  const isThere =
    /^\d+$/.test(theme) && /^\w+$/.test(group) && existsSync(new URL(`data/${name}.json`, import.meta.url));
  if (!isThere) return [];
  const parentPageId = themePictureId(theme, group);
  return designData<Design[]>(name).map((design) =>
    design.isThumb === 'Yes' && parentPageId ? { ...design, parentPageId } : design,
  );
}

/** Translates the title of a design. Titles that designers have written stay as they are. */
function titleIn(title: string, language: string): string {
  const german = designData<Partial<Record<string, string>>>('themes/titles')[title];
  return german ? say([german, title], language) : title;
}

/** Translates the texts that a design has from its theme. */
function inLanguage(design: Design, language: string): Design {
  const texts = designData<Partial<Record<string, Record<'de' | 'en', string>>>>('themes/texts');
  const json = design.json.replace(/"(text|pt)":"([^"]+)"/g, (whole, key: string, text: string) => {
    const known = texts[text];
    return known ? `"${key}":"${say([known.de, known.en], language)}"` : whole;
  });
  return { ...design, json };
}

const allThemes = ['101', '102', '103', '104', '105'];

/** Designs of the shop, and designs that customers have saved themselves. */
export const designs: Area = {
  'idpage/layout': {
    token: 'either',
    handle({ data, language, user }, shop) {
      const group = data.text('idpageGroupCode', '');
      const theme = data.text('themeCode', '');
      const page = data.text('pageId', '');
      const position = data.text('pagePosition', '');
      const withContent = data.text('jsonReqired', '') === 'Yes';
      const isDesigner = !!user && !!accountOf(shop, user.id).isDesigner;
      const own = userDesigns(shop, user, theme, group);
      const ready = (theme ? [theme] : allThemes).flatMap((each) => designsOf(each, group));
      const found = [...own, ...ready.map((design) => inLanguage(design, language))].filter(
        (design) => (!page || design.pageId === page) && (!position || design.pagePosition === position),
      );
      const first = data.count('offset', 0);
      return {
        data: found
          .slice(first, first + data.count('limit', found.length))
          .map((design) => ({ ...design, ...(!withContent && { json: '' }), title: titleIn(design.title, language) })),
        isThemeDesigner: yes(isDesigner),
      };
    },
  },
  'idpage/updatemulti': {
    token: 'user',
    isOnce: true,
    async handle({ list, user }, shop) {
      const isDesigner = !!accountOf(shop, user.id).isDesigner;
      if (!isDesigner && list.some((design) => design.text('status', '') === 'Active'))
        throw new Refusal('Only designers may publish designs.');
      if (!list.length) throw new Refusal('There is no design in the request.');
      const saved = list.map((design) => save(shop, user, design));
      for (const [index, design] of list.entries()) {
        const picture = design.text('byteArrayImageContent', '') || design.text('byteArrayImage', '');
        if (picture) await shop.files.write(`idpages/${saved[index]!.pageId}.jpg`, Buffer.from(picture, 'base64'));
      }
      return { data: saved };
    },
  },
  'idpage/delete': {
    token: 'user',
    isOnce: true,
    handle({ data, user }, { database }) {
      const { id } = database.owned<{ id: number }>(user, 'designs', { id: data.filled('ID') });
      database.run('delete from designs where id = ?', id);
      return {};
    },
  },
};

/**
 * Designs made by customers and designers. Customers see their own designs in every theme, designers only in the theme
 * they are working on. Everyone sees the designs that designers have published.
 */
function userDesigns(shop: Shop, user: User | undefined, theme: string, group: string): Design[] {
  const isAtWork = (id: string) => !!accountOf(shop, id).isDesigner;
  return shop.database
    .all<{ id: number; userId: number; themeCode: string; record: string }>(
      'select * from designs where groupCode = ?',
      designGroup(group),
    )
    .flatMap(({ id, userId, themeCode, record }) => {
      const design = { ...(JSON.parse(record) as Design), ID: String(id) };
      const isOfTheme = theme ? themeCode === theme : allThemes.includes(themeCode);
      if (String(userId) === user?.id) return !isAtWork(user.id) || !theme || isOfTheme ? design : [];
      return design.status === 'Active' && isOfTheme && isAtWork(String(userId)) ? { ...design, isOwner: false } : [];
    });
}

const kept = [
  'layoutType',
  'pagePosition',
  'status',
  'isDefault',
  'isDesignSet',
  'webEx',
  'title',
  'comment',
  'color',
  'json',
];

/** Saves a design. Fields that aren't sent keep their values. */
function save({ database }: Shop, user: User, sent: Fields): Design {
  const id = sent.has('ID') ? sent.text('ID') : '';
  const stored = id ? database.owned<{ id: number; record: string }>(user, 'designs', { id }) : undefined;
  const record: Json = stored
    ? (JSON.parse(stored.record) as Json)
    : { pageId: `own-${crypto.randomUUID()}`, parentPageId: '', isOwner: true, isThumb: 'No' };
  for (const name of kept) if (sent.has(name)) record[name] = sent.text(name);
  const row = { record: JSON.stringify(record) };
  if (stored) database.update('designs', stored.id, row);
  const place = {
    userId: user.id,
    themeCode: sent.text('themeCode', ''),
    groupCode: designGroup(sent.text('idpageGroupCode', '')),
  };
  const ID = stored?.id ?? database.insert('designs', { ...place, ...row });
  return { ...(record as unknown as Design), ID: String(ID) };
}
