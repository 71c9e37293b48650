import { type CmsCta, type CmsFile, type CmsMedia, asList, type OneOrMany, type RichText } from '../pages/page';
import { colourOf } from '../values/colours';
import { type TextDocument, textOfDocument } from '../values/document-text';

/**
 * Blocks of the content server before this one: their records are entries with `fields`, which have names of their own,
 * and colours with a word behind them ("23484f_Petrol"). Here they get the form of the newer ones.
 */
export type Entry<Fields> = { readonly fields?: Fields } | null;

/** A text is a document, or HTML where the server sends it ready. */
export type OlderText = TextDocument | string | null;

export interface Asset {
  title?: string;
  description?: string;
  file?: { url?: string; contentType?: string; title?: string };
  /** Leads from the picture to a page. */
  bannerImageLinkUrl?: string;
  /** A film for which the picture stands. */
  topSectionBg?: Entry<Asset>;
}

export interface OlderButton {
  ctaText?: string;
  ctaTooltip?: string;
  action?: string;
  imageLinkUrl?: string;
  /** Stands in for the link where that is no address but a product, of the category in `variableInfo2`. */
  imageVariableInfo?: string;
  ctaBgColor?: string;
  ctaTxColor?: string;
  ctaTagColor?: string;
  /** Stands below the button, as a link where it has one. */
  ctaSubTxt?: string;
  ctaTaglineLink?: string;
  /** Stands in place of a link's words, or beside a button that does something. */
  ctaBgImage?: Entry<Asset>;
  /** Category and product, or the product alone. */
  variableInfo?: string;
  variableInfo2?: string;
  productCode?: string;
  /** The theme to begin with. */
  categoryCode?: string;
  preview?: string;
  type?: string;
}

/** The record's own fields, whether or not they are wrapped like those of its parts. */
export const fieldsOf = <Fields extends object>(record: Fields & { fields?: Fields }): Fields =>
  record.fields ?? record;

export const olderTextOf = (text: OlderText | undefined): RichText | string =>
  typeof text === 'string' ? text : textOfDocument(text);

export const hasOlderText = (text: OlderText | undefined): boolean =>
  typeof text === 'string' ? !!text.replace(/<[^>]*>/g, '').trim() : !!text?.content?.length;

export interface Picture {
  readonly media: CmsFile;
  readonly film: CmsMedia | null;
  readonly link: string;
}

/** The pictures and films that have a file. */
export const picturesOf = (assets: OneOrMany<Entry<Asset>> | undefined): Picture[] =>
  asList(assets).flatMap(({ fields = {} }) => {
    const { file, title, description, topSectionBg, bannerImageLinkUrl } = fields;
    if (!file?.url) return [];
    const film = topSectionBg?.fields?.file;
    return {
      media: { url: file.url, mime: file.contentType, alternativeText: description || file.title || title, title },
      film: film?.url && film.contentType?.startsWith('video/') ? { photo: { url: film.url } } : null,
      link: bannerImageLinkUrl?.trim() ?? '',
    };
  });

export interface ButtonWithNote extends CmsCta {
  readonly picture: CmsFile | null;
  /** Stands below the button, and leads somewhere where it has a link. */
  readonly note: { readonly text: string; readonly link?: string; readonly colour: string | null } | null;
}

/** The buttons, each with what stands below it. */
export const buttonsOf = (buttons: OneOrMany<Entry<OlderButton>> | undefined): ButtonWithNote[] =>
  asList(buttons).flatMap(({ fields }) => {
    if (!fields) return [];
    const ground = colourOf(fields.ctaBgColor);
    const picture = picturesOf(fields.ctaBgImage)[0]?.media ?? null;
    const { action, imageLinkUrl: link, productCode, categoryCode, variableInfo2 } = fields;
    const isProduct = !action && !!link && link === fields.imageVariableInfo;
    return {
      text: fields.ctaText,
      tooltip: fields.ctaTooltip,
      ...(isProduct
        ? { action: 'PRODUCT_SELECTOR', productCode: link, categoryCode: variableInfo2 }
        : { action, link, productCode, categoryCode }),
      variableInfo: fields.variableInfo,
      variableInfo2,
      preview: fields.preview,
      type: fields.type,
      picture,
      background_color: { hex_code: fields.ctaBgColor },
      text_color: { hex_code: fields.ctaTxColor },
      // A white button would be lost on a white page.
      ...(ground?.toLowerCase() === '#ffffff' && { border_color: { hex_code: '#8b9094' } }),
      note:
        fields.ctaSubTxt && !picture
          ? { text: fields.ctaSubTxt, link: fields.ctaTaglineLink, colour: colourOf(fields.ctaTagColor) }
          : null,
    };
  });

/** "1a2b3c_Dark blue" with 0.7 is "rgba(26, 43, 60, 0.7)"; null for what is no colour. */
export function hexToRgba(code: string | undefined, alpha: number): string | null {
  const colour = colourOf(code);
  if (!colour || colour.length !== 7) return colour;
  const parts = [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16));
  return `rgba(${parts.join(', ')}, ${alpha})`;
}

/** Where the words stand, as classes and as the record's own words say it. */
export const alignmentOf = (alignment: string | undefined): 'center' | 'end' | 'start' =>
  alignment === 'central' ? 'center' : alignment === 'right' ? 'end' : 'start';
