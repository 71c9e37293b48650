/*
 * Turns a block into a record with the field names of the older format. olderRecord builds a few
 * helpers around the given wording, level and button function, then picks the fields by the
 * block's kind. Texts go through Wording first, and the resulting rich text becomes either a
 * document tree (nodeOf) or an HTML string (htmlOf), depending on the field that receives it.
 * Buttons are created in the newer format and then renamed field by field. olderDesign gives the
 * design name that belongs to the same block.
 */
import type { Words } from '../../catalogue/words';
import type { Button } from '../button';
import type { OlderBlock } from '../older-blocks';
import { file } from '../pictures';
import type { RichText } from '../rich-text';
import type { Wording } from '../wording';

/** Converts a rich text node to the older format. */
const nodeOf = (node: RichText[number]): object =>
  node.type === 'text'
    ? { nodeType: 'text', value: node.text, marks: node.bold ? [{ type: 'bold' }] : [] }
    : {
        nodeType: node.type === 'link' ? 'hyperlink' : 'paragraph',
        data: node.url ? { uri: node.url } : {},
        content: (node.children as RichText).map(nodeOf),
      };

/**
 * Bold text and links get their own tags; every other node, headings and list items included,
 * becomes a paragraph, just as in nodeOf. Children are converted first and joined without
 * separators.
 */
const htmlOf = (node: RichText[number]): string => {
  if (node.type === 'text') return node.bold ? `<strong>${String(node.text)}</strong>` : String(node.text);
  const inside = (node.children as RichText).map(htmlOf).join('');
  return node.type === 'link' ? `<a href="${String(node.url)}">${inside}</a>` : `<p>${inside}</p>`;
};

const white = 'ffffff_White';
const black = '1c1f22_Ink';

/**
 * The fields of a block in the older format: field names differ, colours are followed by a word, and texts are
 * documents or HTML. `button` creates a button's record in the newer format.
 */
export function olderRecord(
  block: OlderBlock,
  wording: Wording,
  level: number,
  button: (asked: Button) => Record<string, unknown>,
) {
  const document = (words: Words) => ({ nodeType: 'document', content: wording.rich(words).map(nodeOf) });
  // The heading takes the plain text, so bold and link marks in it would stay as typed. Level 2
  // gives the node type "heading-2".
  const head = {
    nodeType: 'document',
    content: [
      { nodeType: `heading-${level}`, content: [{ nodeType: 'text', value: wording.text(block.head), marks: [] }] },
    ],
  };
  const html = (words: Words) => wording.rich(words).map(htmlOf).join('');

  const asset = (name: string) => {
    const { url, mime, alternativeText, width, height } = file(name, wording);
    const own = { url, contentType: mime, title: alternativeText, details: { image: { width, height } } };
    return { sys: { id: name }, fields: { title: '', description: alternativeText, file: own } };
  };

  // Renames the fields of a newer button record. Of the fields not picked out by name, just
  // preview and type are carried over. Link and product fields appear when the button has them,
  // and a quiet button gets black text on white.
  const entry = (asked: Button) => {
    const { id, text, link, action = '', productCode, categoryCode, ...more } = button(asked);
    return {
      sys: { id: `button-${String(id)}` },
      fields: {
        ctaText: text,
        ctaTooltip: '',
        action,
        ...(link ? { imageLinkUrl: link } : {}),
        ...(productCode ? { variableInfo: productCode, variableInfo2: '', categoryCode } : {}),
        preview: more.preview,
        type: more.type,
        ...(asked.quiet && { ctaBgColor: white, ctaTxColor: black }),
      },
    };
  };

  switch (block.kind) {
    case 'cover': {
      const { design, ground = white, ink = black, small, tagline } = block;
      // The block may hold one picture or an array of them; flat turns both into one array. With
      // three pictures, heroImage is the first and heroSlider has all three; with one, heroSlider
      // is left out.
      const pictures = [block.picture].flat().map(asset);
      return {
        // "Hero-Cover-L1-v1" is another name of "Hero-Cover-L-1-v1".
        cComponentCode: design.replace(/([LR])(\d)/, '$1-$2'),
        heroBannerDesignVersion: design,
        blockBg: ground,
        blockTx: ink,
        titleTx: ink,
        ...(small && { subHeaderTxt: wording.text(small) }),
        bannerLargeTopHeaderRichTxt: head,
        subHeaderRText: document(block.words),
        ...(tagline && { bannerTaglineSubheaderTxtLong: html(tagline) }),
        heroImage: pictures[0],
        ...(pictures.length > 1 && { heroSlider: pictures }),
        imageFitFill: 'FILL',
        fullWidth: true,
        bodyTxtAlignment: 'left',
        addHeroCtaButtons: block.buttons.map(entry),
      };
    }
    case 'side': {
      const picture = asset(block.picture);
      // A film doesn't become a second list entry: it is merged into the picture's own fields as
      // topSectionBg, so blockImageOrVideo keeps one entry.
      const film = block.film && { topSectionBg: asset(block.film) };
      return {
        cComponentCode: block.design,
        txtBlockSelectDesignTemplate: block.design,
        blockBg: white,
        blockTx: black,
        titleTx: black,
        txtTagline: document(block.tag),
        txtBlockLargeTopHeader: head,
        txtBlockSubHeaderParagraph: document(block.words),
        paragraphsInTextBlock: (block.list ?? []).map(([title, text]) => ({
          fields: { textParagraphTitle: document(title), paragraphBodyTxt: document(text) },
        })),
        blockImageOrVideo: [film ? { ...picture, fields: { ...picture.fields, ...film } } : picture],
        imageFitFill: 'FILL',
        blockCtas: (block.buttons ?? []).map(entry),
      };
    }
    case 'bar':
    case 'feature':
      return {
        ...(block.kind === 'bar'
          ? { crossBarBehavior: ['sticky can X close'], blockTx: block.ink, bodyTxtAlignment: 'left' }
          : { blockBodyTxtBgImage: asset(block.picture), blockTx: black, bodyTxtAlignment: 'central' }),
        blockBg: block.ground,
        subHeroSectionHeader: head,
        subHeroTxtSubHeader: html(block.words),
        fullWidth: true,
        imageFitFill: 'FILL',
        subHeroBodyCtas: block.buttons.map(entry),
      };
    case 'phone':
      return {
        txtBlockLargeTopHeader: head,
        txtTagline: wording.text(block.words),
        blockImageOrVideo: block.pictures.map(asset),
      };
    case 'letter':
      return {
        txtBlockLargeTopHeader: head,
        txtBlockSubHeaderParagraph: document(block.words),
        blockImageOrVideo: [asset(block.picture)],
        blockCtas: [entry({ text: block.button, action: 'NEWSLETTER_SUBSCRIBE' })],
      };
    // This kind takes HTML strings even for its heading, and its colours are hex values with # and
    // without a word.
    case 'delivery':
      return {
        componentBgColor: '#ffffff',
        blockTextColor: '#1c1f22',
        txtBlockLargeTopHeader: `<h${level}>${wording.text(block.head)}</h${level}>`,
        txtBlockSubHeaderParagraph: html(block.words),
      };
  }
}

const designs = { bar: 'Block-C-20-v1', phone: 'Block-L-6-v1', letter: 'Block-L-11-v1', delivery: 'Text-12-v1' };

/**
 * Blocks that carry a design use that one. The map serves the other kinds, so a new kind without a
 * design needs an entry there.
 */
export const olderDesign = (block: OlderBlock): string => ('design' in block ? block.design : designs[block.kind]);
