/*
 * Translates records of the older content into the heading and tiles of the newer blocks, so that
 * components can treat both alike. `olderTiles` first drops the entries that are not for this
 * edition, then `tileOf` maps the fields of each remaining one, with its texts, colours and
 * picture.
 */
import type { CmsMedia } from '../pages/page';
import { asList } from '../pages/page';
import { isForEdition } from '../pages/page-blocks';
import type { HeadedRecord } from '../parts/block-heading';
import { type TextDocument, textOfDocument } from '../values/document-text';
import type { GridTile } from './grid-rules';

/** A block of the older content, with its own field names and text format. */
export interface OlderRecord {
  /** Hex digits and a name, such as "f3f4f6_Grey". */
  blockBg?: string;
  blockTx?: string;
  imageBoxSectionTitleRich?: TextDocument;
  imageBoxSectionTitle?: TextDocument;
  imageBoxes?: readonly { fields?: OlderTile }[];
}

interface OlderTile {
  image?: { fields?: { title?: string; description?: string; file?: { url?: string } } };
  imageLinkUrl?: string;
  imagetitleRich?: TextDocument;
  imageDescriptionText?: TextDocument;
  promoBadgeImage?: string;
  textParAlignmt?: string;
  imageBoxBg?: string;
  titleTx?: string;
  blockTx?: string;
  /** Editions that don't show the tile. */
  doNotDisplayOn?: readonly string[];
}

/**
 * Returns `undefined` for a missing or empty code, so that a fallback with `??` can still apply.
 */
const colour = (hex_code?: string) => (hex_code ? { hex_code } : undefined);

/**
 * The rich field becomes the title and `imageBoxSectionTitle`, despite its name, the subtitle. The
 * text colour of the block goes to the subtitle alone.
 */
export const olderHeading = (record: OlderRecord): HeadedRecord => ({
  component_title_text: textOfDocument(record.imageBoxSectionTitleRich),
  component_subtitle_text: textOfDocument(record.imageBoxSectionTitle),
  subtitle_color: colour(record.blockTx),
});

export const olderTiles = ({ imageBoxes }: OlderRecord): GridTile[] =>
  asList(imageBoxes).flatMap(({ fields }) => (fields && isForEdition(fields) ? tileOf(fields) : []));

function tileOf(fields: OlderTile): GridTile {
  // The older content says "central" where the newer blocks expect "center". Other values pass
  // unchanged.
  const alignment = fields.textParAlignmt;
  return {
    photos: olderPicture(fields),
    promo_badge: fields.promoBadgeImage ? { url: fields.promoBadgeImage } : undefined,
    title_text: textOfDocument(fields.imagetitleRich),
    paragraph_text: textOfDocument(fields.imageDescriptionText),
    title_color: colour(fields.titleTx),
    text_color: colour(fields.blockTx),
    background_color: colour(fields.imageBoxBg),
    text_alignment: alignment === 'central' ? 'center' : alignment,
  };
}

/**
 * Without a file address there is no picture, even if a title or link is set. The description
 * serves as alternative text, and the link loses surrounding spaces.
 */
function olderPicture({ image, imageLinkUrl }: OlderTile): CmsMedia | undefined {
  const { file, title, description } = image?.fields ?? {};
  if (!file?.url) return undefined;
  return { photo: { url: file.url, title, alternativeText: description }, title, link: imageLinkUrl?.trim() };
}
