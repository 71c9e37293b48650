/**
 * A page as the content server sends it, with the server's names. The shop's editors fill it in by hand, so every
 * member may be missing.
 */
export interface CmsPage {
  id?: number;
  /** Begins with "/". */
  page_slug: string;
  locale: string;
  /** The page's translations into other languages of the edition. */
  localizations?: readonly PageVersion[];
  seo_content?: SeoContent;
  header_content?: HeaderContent;
  footer_content?: FooterContent;
  page_content?: readonly CmsBlock[];
}

export interface PageVersion {
  locale: string;
  page_slug: string;
}

export interface SeoContent {
  id?: number;
  page_title?: string;
  meta_description?: string;
  meta_keywords?: string;
}

/**
 * A block of a page. Its record is in the member whose name begins with "component_" or "dynamic_". `design` or `type`
 * names the template that shows it.
 */
export interface CmsBlock {
  __component?: string;
  id?: number;
  /** False hides the block on this kind of window. */
  desktop?: boolean;
  mobile?: boolean;
  design?: string;
  type?: string;
  [member: string]: unknown;
}

/** The server's rich text: blocks with children, whose leaves are texts with marks. */
export interface RichTextNode {
  type?: string;
  text?: string;
  bold?: boolean;
  italic?: boolean;
  underline?: boolean;
  strikethrough?: boolean;
  code?: boolean;
  level?: number;
  format?: string;
  url?: string;
  target?: string;
  image?: CmsFile;
  children?: readonly RichTextNode[];
}
export type RichText = readonly RichTextNode[];

/** Lists of one entry often arrive as the entry itself. */
export type OneOrMany<T> = T | readonly T[] | null;

/** Converts a record, a list of records or nothing to a list. Leaves out everything that isn't a record. */
export function asList<T>(entries: OneOrMany<T> | undefined): readonly NonNullable<T>[] {
  return [entries].flat().filter((entry): entry is NonNullable<T> => typeof entry === 'object' && entry !== null);
}

export interface CmsColour {
  hex_code?: string;
}

export interface CmsFile {
  url?: string;
  mime?: string;
  alternativeText?: string;
  title?: string;
  caption?: string;
  width?: number;
  height?: number;
}

/** A picture or video of a block, with an optional link. */
export interface CmsMedia {
  photo?: OneOrMany<CmsFile>;
  title?: string;
  description?: string;
  link?: string;
  target?: string;
}

export interface CmsIcon extends CmsFile {
  link?: string;
}

/** A button or link. Without an action it leads to its link. */
export interface CmsCta {
  id?: number;
  text?: string;
  /** Grids have other names for the tooltip, too. */
  tooltip?: string;
  tooltip_text?: string;
  tool_tip?: string;
  title?: string;
  link?: string;
  target?: string;
  action?: string | { action?: string };
  /** Editor that the button opens: "PRO", "LITE", "INSTANT". */
  type?: string;
  productCode?: string;
  projectId?: string;
  preview?: string;
  /** The initial theme, if the button opens an editor. */
  categoryCode?: string;
  /** Category and product, if they have no members of their own. A product without a category is in `variableInfo`. */
  variableInfo?: string;
  variableInfo2?: string;
  product?: { product_category?: string; product_code?: string };
  icon?: CmsIcon;
  text_color?: CmsColour;
  background_color?: CmsColour;
  border_color?: CmsColour;
  tagline_text?: string;
}

export interface StripRecord {
  id?: number;
  documentId?: string;
  design?: string;
  full_width?: boolean;
  text_alignment?: string;
  background_color?: CmsColour;
  title_color?: CmsColour;
  text_color?: CmsColour;
  title_size?: string;
  header_text?: RichText;
  subheader_text?: RichText;
  paragraph_text?: RichText;
  ctas?: OneOrMany<CmsCta>;
}

export interface HeaderContent {
  /** "Header-1" and so on. */
  design_type?: string;
  logo?: CmsFile;
  header_dropdowns?: readonly HeaderCategory[];
  /** Strips above the header, one at a time. */
  widget?: readonly StripRecord[];
  auto_play?: boolean;
  transition_effect?: string;
}

export interface HeaderCategory {
  code?: string;
  labelText?: string;
  label?: string;
  categoryUrl?: string;
  /** Replaces the link to the category's own page. */
  link?: string;
  /** Colour of the label on the category's own page. On other pages, `breadcrumb_text` is used. */
  more_info?: string;
  breadcrumb_text?: string;
  column_links?: readonly HeaderLink[];
  column_links_1?: readonly HeaderLink[];
  column_links_2?: readonly HeaderLink[];
  column_links_3?: readonly HeaderLink[];
  /** The links of categories in the shop's own menu. */
  dropDownItems?: readonly { data?: readonly HeaderLink[] }[];
}

export interface HeaderLink {
  label?: string;
  link?: string;
  image?: CmsMedia & { image?: CmsMedia };
}

export interface FooterContent {
  design_type?: string;
  background_color?: CmsColour;
  /** Columns of links. */
  col_1?: FooterColumn;
  col_2?: FooterColumn;
  col_3?: FooterColumn;
  col_4?: FooterColumn;
  /** Columns of pictures: ways to pay, carriers, seals. */
  col_5?: FooterColumn;
  col_6?: FooterColumn;
  col_7?: FooterColumn;
  /** The last row: terms, privacy, imprint. */
  col_8?: FooterColumn;
  /** Boxes above everything else. */
  col_9?: FooterColumn;
  logo?: CmsFile & { link?: string; target?: string };
  /** Blocks above the footer. */
  widget?: readonly CmsBlock[];
  /**
   * Older footers have the texts and links of their columns in separate members, such as "col1Title" and "col1Links".
   */
  [title: `col${number}Title`]: string | undefined;
  [links: `col${number}Links`]: OneOrMany<FooterLink & { fields?: FooterLink }> | undefined;
  titleTx?: string;
  blockTx?: string;
  blockBg?: string;
}

export interface FooterColumn {
  column_title?: string;
  title_color?: CmsColour;
  text_color?: CmsColour;
  column_links?: readonly FooterLink[];
}

export interface FooterLink {
  label?: string;
  link?: string;
  image?: { photo?: CmsFile; link?: string; target?: string };
}
