import { type CmsCta, type CmsFile, type CmsMedia, asList, type OneOrMany, type RichText } from '../pages/page';
import { colourOf } from '../values/colours';
import { type TextDocument, textOfDocument } from '../values/document-text';

/**
 * The format of the previous content server. Its records are entries with `fields` that have their own names, and its
 * colours are followed by a word ("23484f_Petrol"). This file converts them to the current format.
 */
export type Entry<Fields> = { readonly fields?: Fields } | null;

/** A text as a document, or as HTML if the server has already rendered it. */
export type OlderText = TextDocument | string | null;

export interface Asset {
  title?: string;
  description?: string;
  file?: { url?: string; contentType?: string; title?: string };
  /** Link of the picture. */
  bannerImageLinkUrl?: string;
  /** A film that a click on the picture plays. */
  topSectionBg?: Entry<Asset>;
}

export interface OlderButton {
  ctaText?: string;
  ctaTooltip?: string;
  action?: string;
  imageLinkUrl?: string;
  /** Same value as `imageLinkUrl` if that isn't an address but a product. Its category is in `variableInfo2`. */
  imageVariableInfo?: string;
  ctaBgColor?: string;
  ctaTxColor?: string;
  ctaTagColor?: string;
  /** Note below the button, linked to `ctaTaglineLink` if there is one. */
  ctaSubTxt?: string;
  ctaTaglineLink?: string;
  /** Picture that replaces the text of a link, or is shown next to a button with an action. */
  ctaBgImage?: Entry<Asset>;
  /** Category and product, or the product alone. */
  variableInfo?: string;
  variableInfo2?: string;
  productCode?: string;
  /** The initial theme, despite the name. */
  categoryCode?: string;
  preview?: string;
  type?: string;
}

/** Returns the record's own fields, which may be wrapped like those of its parts. */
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
  /** The note below the button, with an optional link. */
  readonly note: { readonly text: string; readonly link?: string; readonly colour: string | null } | null;
}

/** Converts the buttons with their notes. */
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
      // Without a border, a white button would be invisible on a white page.
      ...(ground?.toLowerCase() === '#ffffff' && { border_color: { hex_code: '#8b9094' } }),
      note:
        fields.ctaSubTxt && !picture
          ? { text: fields.ctaSubTxt, link: fields.ctaTaglineLink, colour: colourOf(fields.ctaTagColor) }
          : null,
    };
  });

/** Converts "1a2b3c_Dark blue" with 0.7 to "rgba(26, 43, 60, 0.7)". Returns `null` for an invalid colour. */
export function hexToRgba(code: string | undefined, alpha: number): string | null {
  const colour = colourOf(code);
  if (!colour || colour.length !== 7) return colour;
  const parts = [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16));
  return `rgba(${parts.join(', ')}, ${alpha})`;
}

/** Converts the alignment in a record to the suffix of a CSS class. */
export const alignmentOf = (alignment: string | undefined): 'center' | 'end' | 'start' =>
  alignment === 'central' ? 'center' : alignment === 'right' ? 'end' : 'start';
