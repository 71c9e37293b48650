import { application, asPhone, isDesigner, lang, maybe, oem, post, text } from '../operation';
import type { DesignPackSummary, PackColour, PackFont, PackResource } from '../records/packs';
import type { IdeaPageRecord, Theme, ThemeResource } from '../records/themes';

/** Themes, idea pages and design packs. */
export const designs = {
  /** Drafts come beside the themes and are shown after them. */
  getCategorisedThemes: post('theme/themelist', 'user-or-default', {
    langCode: lang,
    oemCode: oem,
    productCode: text,
    catId: text,
    client: 'Online',
    idpageGroupCode: text,
    isDesigner,
    isDefault: maybe<'Yes' | 'No'>('No'),
  }).answers<{ data: Theme[]; draftThemes?: Theme[] }>(),

  getThemesCatList: post('theme/categorylist', 'default', { oemCode: oem, langCode: lang }).answers<{
    data: { subcategories: { id: string; name: string }[] }[];
  }>(),

  /** `code` is the theme to load the resources of. */
  getDefaultThemeCodeWithProduct: post('theme/defaultproduct', 'default', {
    OEM: oem,
    productCode: text,
    idpageGroupCode: text,
  }).answers<{ data: { code: string }[] }>(),

  /** Resources with the `styleId` of a grouped style form that group. */
  loadThemeResource: post('theme/resourcelist', 'default', {
    oemCode: oem,
    langCode: lang,
    themeId: text,
    productCode: text,
    appVersion: application,
    elementType: maybe<'PHOTOS' | ''>(),
    elementSpecific: maybe<boolean>(),
  }).answers<{
    data: Partial<Record<ResourceKind, ThemeResource[]>> & {
      name: string;
      thumbImage: string;
      groupedStyles?: {
        styleId: string;
        groupedBGName: string;
        groupedCAName: string;
        groupedMAName: string;
        groupedFRName: string;
      }[];
    };
  }>(),

  /** The colours of the edition: one entry, or none. */
  getGlobalResources: post('theme/globalresources', 'default', { oemCode: oem, langCode: lang }).answers<{
    data: {
      /** Text on the spine, with "#". */
      color: string;
      colors: { hexCode: string; backgroundTextColor: string }[];
    }[];
  }>(),

  getGridStyleCode: post(
    'theme/getgridstylecode',
    'default',
    { oemCode: oem, langCode: lang, themeId: text, productCode: text, appVersion: application },
    asPhone,
  ).answers<{ data: { gridStyleCode: string } }>(),

  /** `isThemeDesigner` "No" shows the product's default designs. */
  getIdPageList: post('idpage/layout', 'user-or-default', {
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
    /** Only with "Yes" do the pages come with their `json`. */
    jsonReqired: maybe<'Yes' | 'No' | ''>(''),
    idpageGroupCode: text,
  }).answers<{ data: IdeaPageRecord[]; isThemeDesigner: 'Yes' | 'No' }>(),

  /** Keeps one idea page; fields that aren't given keep their values. */
  updateMultiIdpage: post(
    'idpage/updatemulti',
    'user',
    (page: Readonly<Record<string, unknown>>) => [page],
    asPhone,
  ).answers<{ data: IdeaPageRecord[] }>(),

  deleteIdeaPage: post('idpage/delete', 'user', { ID: text }, asPhone).answers(),

  getPackTagList: post('pack/taglist', 'default', { langCode: lang, idpageGroupCode: text, oemCode: oem }).answers<{
    data: { tagCode: string; tagName: string }[];
  }>(),

  getPackList: post('pack/list', 'default', {
    langCode: lang,
    /** Tags joined by ",", or "ALL". */
    tagCode: text,
    idpageGroupCode: text,
    oemCode: oem,
  }).answers<{ data: DesignPackSummary[] }>(),

  getPackdetails: post('pack/details', 'default', { langCode: lang, packCode: text, oemCode: oem }).answers<{
    data: {
      packCode: string;
      packName: string;
      BACKGROUNDCOLOR: PackColour[];
      OVERLAY: PackResource[];
      CLIPARTS: PackResource[];
      MASKS: PackResource[];
      FRAMES: PackResource[];
      packFonts: Record<'body' | 'photo' | 'header' | 'footer', PackFont>;
    };
  }>(),
};

type ResourceKind = 'BACKGROUNDS' | 'CLIPARTS' | 'MASKS' | 'OVERLAY' | 'FRAMES' | 'PHOTOS';
