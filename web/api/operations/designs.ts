import { listOf, maybe, record, text, yesNo } from '../fields';
import { application, asPhone, isDesigner, lang, oem, post, read } from '../operation';
import { designPackSummary, packColour, packFont, packResource } from '../records/packs';
import { ideaPageRecord, theme, themeResource } from '../records/themes';

/** Themes, idea pages and design packs. */
export const designs = {
  /** Draft themes are returned separately, and shown after the others. */
  getCategorisedThemes: read('theme/themelist', 'user-or-default', {
    langCode: lang,
    oemCode: oem,
    productCode: text,
    catId: text,
    client: 'Online',
    idpageGroupCode: text,
    isDesigner,
    isDefault: maybe<'Yes' | 'No'>('No'),
  }).answers({ data: listOf(theme), draftThemes: maybe(listOf(theme)) }),

  getThemesCatList: read('theme/categorylist', 'default', { oemCode: oem, langCode: lang }).answers({
    data: listOf(record({ subcategories: listOf(record({ id: text, name: text })) })),
  }),

  /** `code` is the theme whose resources are loaded. */
  getDefaultThemeCodeWithProduct: read('theme/defaultproduct', 'default', {
    OEM: oem,
    productCode: text,
    idpageGroupCode: text,
  }).answers({ data: listOf(record({ code: text })) }),

  /** Resources with the `styleId` of a grouped style form that group. */
  loadThemeResource: read('theme/resourcelist', 'default', {
    oemCode: oem,
    langCode: lang,
    themeId: text,
    productCode: text,
    appVersion: application,
    elementType: maybe<'PHOTOS' | ''>(),
    elementSpecific: maybe<boolean>(),
  }).answers({
    data: record({
      name: text,
      thumbImage: text,
      groupedStyles: maybe(
        listOf(
          record({
            styleId: text,
            groupedBGName: text,
            groupedCAName: text,
            groupedMAName: text,
            groupedFRName: text,
          }),
        ),
      ),
      BACKGROUNDS: maybe(listOf(themeResource)),
      CLIPARTS: maybe(listOf(themeResource)),
      MASKS: maybe(listOf(themeResource)),
      OVERLAY: maybe(listOf(themeResource)),
      FRAMES: maybe(listOf(themeResource)),
      PHOTOS: maybe(listOf(themeResource)),
    }),
  }),

  /** The colours of the edition: one entry, or none. */
  getGlobalResources: read('theme/globalresources', 'default', { oemCode: oem, langCode: lang }).answers({
    data: listOf(
      record({
        /** Colour of the text on the spine, with "#". */
        color: text,
        colors: listOf(record({ hexCode: text, backgroundTextColor: text })),
      }),
    ),
  }),

  getGridStyleCode: read(
    'theme/getgridstylecode',
    'default',
    { oemCode: oem, langCode: lang, themeId: text, productCode: text, appVersion: application },
    asPhone,
  ).answers({ data: record({ gridStyleCode: text }) }),

  /** If `isThemeDesigner` is "No", the product's default designs are shown. */
  getIdPageList: read('idpage/layout', 'user-or-default', {
    themeCode: maybe<string>(),
    productCode: text,
    oemCode: oem,
    /** Only without a theme. */
    pagePosition: maybe<'L' | 'P'>(),
    langCode: lang,
    Album: '',
    pageId: maybe(''),
    isFilter: 'Yes',
    layoutCode: '',
    limit: '100',
    offset: '0',
    layoutType: '',
    /** The pages contain their `json` only with "Yes". */
    jsonReqired: maybe<'Yes' | 'No' | ''>(''),
    idpageGroupCode: text,
  }).answers({ data: listOf(ideaPageRecord), isThemeDesigner: yesNo }),

  /** Saves one idea page. Missing fields keep their values. */
  updateMultiIdpage: post(
    'idpage/updatemulti',
    'user',
    (page: Readonly<Record<string, unknown>>) => [page],
    asPhone,
  ).answers({ data: listOf(ideaPageRecord) }),

  deleteIdeaPage: post('idpage/delete', 'user', { ID: text }, asPhone).answers(),

  getPackTagList: read('pack/taglist', 'default', { langCode: lang, idpageGroupCode: text, oemCode: oem }).answers({
    data: listOf(record({ tagCode: text, tagName: text })),
  }),

  getPackList: read('pack/list', 'default', {
    langCode: lang,
    /** Tags joined by ",", or "ALL". */
    tagCode: text,
    idpageGroupCode: text,
    oemCode: oem,
  }).answers({ data: listOf(designPackSummary) }),

  getPackdetails: read('pack/details', 'default', { langCode: lang, packCode: text, oemCode: oem }).answers({
    data: record({
      packCode: text,
      packName: text,
      BACKGROUNDCOLOR: listOf(packColour),
      OVERLAY: listOf(packResource),
      CLIPARTS: listOf(packResource),
      MASKS: listOf(packResource),
      FRAMES: listOf(packResource),
      packFonts: record({ body: packFont, photo: packFont, header: packFont, footer: packFont }),
    }),
  }),
};
