/*
 * Builds one fixed page record, with a header, a footer and blocks of many designs, if the slug
 * matches the expected pattern. The values at module level hold colours and buttons that many
 * blocks share; small builder functions fill in defaults and let each case override a few fields.
 * Shared arrays and objects are placed in the records without deep copies, so a change to one of
 * them in a finished page would show in later pages too. The German texts are fixed here, while
 * pictures, language and brand come from the given Wording.
 */
import { file, photo } from './pictures';
import { colour } from './records/button-records';
import { heading, richText } from './rich-text';
import type { Wording } from './wording';

/**
 * A page with the values that the shop's other pages don't have: dark backgrounds with light texts, long words,
 * captions, videos, full menus and products that don't exist. No page links to it. Its path ends with the effect by
 * which the strips above the header change: "/app/muster-zoom".
 */
export function specimenPage(slug: string, wording: Wording): Record<string, unknown> | undefined {
  // The pattern is anchored at both ends, so "/app/muster-slide-up" gives "slide-up", while a
  // longer path or an unknown effect gives undefined and therefore no page.
  const effect = /^\/app\/muster-(fade|zoom|slide-up)$/.exec(slug)?.[1];
  if (!effect) return undefined;
  // Blocks are numbered from 9100 by position and the carousel's slides from 9200, so the two
  // ranges stay apart up to 100 blocks. The block is spread last, so an id of its own would win.
  return {
    id: 9000,
    documentId: 'specimen',
    page_slug: slug,
    locale: wording.language,
    localizations: [],
    seo_content: { id: 1, page_title: 'Musterseite', meta_description: '' },
    header_content: headerWith(effect, wording),
    footer_content: footer(wording),
    page_content: blocks(wording).map((block, index) => ({ id: 9100 + index, desktop: true, mobile: true, ...block })),
  };
}

/**
 * No page is looked up here: an address that starts with @ would just lose that sign. The link in
 * the tiles has a complete path instead.
 */
const rich = (text: string) => richText(text, (page) => page);
const petrol = colour('#23484f');
const white = colour('#ffffff');
const pale = colour('#dddddd');
const sand = colour('#f3ead8');
const onDark = { background_color: petrol, title_color: white, subtitle_color: pale, text_color: white };
/**
 * Title fields for the components that keep their heading in component_title_text. It includes
 * onDark, so a component that spreads it gets the dark colours as well.
 */
const headed = {
  component_title_text: heading('Geburtstagseinladungen und Hochzeitsdanksagungen', 2),
  component_subtitle_text: rich('Aus Papierqualitätsgründen nur mit Umschlag.'),
  title_size: 'large',
  ...onDark,
};

const button = (text: string, more: object = {}) => ({ text, link: '/app/fotobuecher', target: '_self', ...more });
const buttons = [
  button('Weihnachtsgeschenke gestalten', { background_color: white, text_color: colour('#1c1f22') }),
  button('Alle Lieferzeiten'),
];

/**
 * Copies the picture before adding the caption, so the object that photo returned stays unchanged.
 */
const withCaption = (name: string, wording: Wording) => {
  const { photo: picture } = photo(name, wording);
  return { photo: { ...picture, caption: 'Foto: Annegret Oberschmidt-Winterfeld' } };
};

function blocks(wording: Wording): object[] {
  // Defaults come first and more comes last, so a case names just what differs. full_width follows
  // from the design name: it is true for "Hero-Full-Card" and false for "Hero-Half-Split".
  const hero = (design: string, more: object = {}) => ({
    design,
    height: 'small',
    text_position: 'left',
    full_width: design.startsWith('Hero-Full'),
    header_text: heading('Weihnachtsgeschenke für Großeltern', 2),
    sub_header_text: rich('Nur noch wenige Tage'),
    paragraph_text: rich('Ein Fotobuch mit den Enkelkindern macht länger Freude als jede Schachtel **Pralinen**.'),
    tagline_text: rich('Lieferung vor den Feiertagen, wenn Sie bis zum 17. Dezember bestellen.'),
    photos: [withCaption('family', wording)],
    ctas: buttons,
    ...onDark,
    ...more,
  });
  // Two cases have a film beside the photos, as video, and one has a film instead of the photos.
  const heroes = [
    hero('Hero-Full-Overlay'),
    hero('Hero-Full-Card', { text_position: 'center', text_alignment: 'center', video: film(wording) }),
    hero('Hero-Full-Card', { text_position: 'right', text_alignment: 'right' }),
    hero('Hero-Full-Screen', { video: film(wording) }),
    hero('Hero-Half-Split', headed),
    hero('Hero-Half-Split', { text_position: 'center', height: 'extra-large', photos: [film(wording)] }),
    hero('Hero-Half-Rounded', { text_position: 'right', height: 'extra-large' }),
  ];
  // The design stands on the wrapper and on the inner record. Changes in more reach just the inner
  // one, so a design passed there would make the two differ.
  const strip = (design: string, alignment: string, more: object = {}) => ({
    design,
    component_strip: {
      design,
      full_width: true,
      text_alignment: alignment,
      header_text: heading('Geburtstagseinladungen', 2),
      subheader_text: rich('Klappkarten mit Umschlag'),
      paragraph_text: rich('Aus festem Papier, auf Wunsch schon morgen bei der Post.'),
      ctas: buttons,
      ...onDark,
      ...more,
    },
  });
  // An override of null replaces the dark default, unlike a field left out, which keeps it. The
  // tile on sand uses this to go without title and text colours.
  const tile = (name: string, product: string, more: object = {}) => ({
    box_type: 'Image',
    title_text: rich('Panoramafotobücher'),
    paragraph_text: rich('Mit flach aufliegender Bindung, siehe [Lieferzeiten](/app/fotobuecher).'),
    photos: withCaption(name, wording),
    product_code: product,
    ctas: [button('Ansehen')],
    ...onDark,
    ...more,
  });

  return [
    ...heroes.map((record) => ({ design: record.design, component_hero: record })),
    strip('Strip-Wide', 'left'),
    strip('Strip-Wide', 'right', { full_width: false }),
    strip('Strip-Wide-Close', 'right', { ctas: [] }),
    strip('Strip-Narrow-Close', 'center'),
    {
      design: 'Grid-4-v1',
      component_grid: {
        design: 'Grid-4-v1',
        ...headed,
        boxes: [
          tile('summer', 'PB-A4L-HC'),
          tile('winter', 'GIBTSNICHT'),
          tile('spring', 'WC-A4P', { background_color: sand, title_color: null, text_color: null }),
          tile('autumn', 'MG-325', { text_alignment: 'right' }),
        ],
      },
    },
    {
      design: 'Hero-Carousel-V1',
      component_carousel: {
        design: 'Hero-Carousel-V1',
        auto_play: false,
        transition_effect: 'slide-up',
        banner_assies: [
          hero('Hero-Half-Split', { tagline_text: [], paragraph_text: [] }),
          hero('Hero-Full-Overlay', { height: 'large' }),
          hero('Hero-Half-Split', { height: 'extra-large', sub_header_text: rich('Großeltern. '.repeat(30)) }),
        ].map((slide, index) => ({ id: 9200 + index, ...slide })),
      },
    },
    {
      type: 'promo_list',
      dynamic_component: {
        type: 'promo_list',
        ...headed,
        box_data: [{ background_color: petrol, title_color: white, text_color: pale, text_alignment: 'center' }],
      },
    },
    {
      design: 'Text-11-v1',
      component_faq: {
        design: 'Text-11-v1',
        ...headed,
        boxes: [{ title_text: rich('Lieferbarkeitsbenachrichtigungen?'), paragraph_text: rich('Ja.'), ...onDark }],
      },
    },
    {
      design: 'top-title',
      component_testimonials: {
        design: 'top-title',
        ...headed,
        boxes: [{ message: rich('Wunderbar.'), user_name: 'Annegret Oberschmidt-Winterfeld', user_subtitle: 'Köln' }],
      },
    },
    { design: 'Hero-Cover-L1-v1', component_block: olderCover(wording) },
  ];
}

/**
 * Wrapped in photo, as withCaption does, so a film fits into the same fields as a picture. The
 * constant may stand below its users because they run when a page is built, after the module has
 * loaded.
 */
const film = (wording: Wording) => ({ photo: file('pages-turn', wording) });

/** A block of the previous content server, with a sentence whose links lead to entries and files of that server. */
function olderCover(wording: Wording): object {
  // The two links below have empty targets, so this record doesn't tell where they lead.
  const text = (value: string) => ({ nodeType: 'text', value, marks: [] });
  const { url, mime } = file('family', wording);
  return {
    cComponentCode: 'Hero-Cover-L-1-v1',
    blockBg: '23484f_Petrol',
    blockTx: 'ffffff_White',
    titleTx: 'ffffff_White',
    bannerLargeTopHeaderRichTxt: {
      nodeType: 'document',
      content: [{ nodeType: 'heading-2', content: [text('Geburtstagseinladungen')] }],
    },
    subHeaderRText: {
      nodeType: 'document',
      content: [
        {
          nodeType: 'paragraph',
          content: [
            text('Alles über '),
            { nodeType: 'entry-hyperlink', data: { target: {} }, content: [text('festes Papier')] },
            text(' und '),
            { nodeType: 'asset-hyperlink', data: { target: {} }, content: [text('lange Umschläge')] },
            text('.'),
          ],
        },
      ],
    },
    heroImage: { fields: { title: '', description: '', file: { url, contentType: mime } } },
    imageFitFill: 'FILL',
    addHeroCtaButtons: [],
  };
}

function headerWith(effect: string, wording: Wording): object {
  // Strips in the header are flat records, whereas those among the page's blocks sit inside
  // component_strip.
  const strip = (documentId: string, text: string, more: object = {}) => ({
    documentId,
    design: 'Strip-Narrow-Close',
    text_alignment: 'center',
    paragraph_text: rich(text),
    ctas: [],
    ...onDark,
    ...more,
  });
  // Labels count from 1 and addresses from 0: the first of six links is "Geburtstagseinladung 1"
  // with nummer=0. The number makes the addresses within a column differ although they name the
  // same product.
  const links = (count: number) =>
    Array.from({ length: count }, (_, index) => ({
      label: `Geburtstagseinladung ${index + 1}`,
      link: `/app/fotobuecher?product=PB-A4L-HC&nummer=${index}`,
      image: photo('family', wording),
    }));
  // The second strip clears the title and text colours with null because its ground is sand rather
  // than dark. The newline in the third makes two paragraphs.
  return {
    design_type: 'Header-1',
    logo: { url: `/cms-resource/logo-${wording.edition.brand.toLowerCase()}.svg`, alternativeText: 'Zur Startseite' },
    transition_effect: effect,
    widget: [
      strip('specimen-1', 'Versandkostenfrei bis Sonntagabend', { full_width: false }),
      strip('specimen-2', 'Weihnachtsgeschenke rechtzeitig bestellen', {
        full_width: true,
        background_color: sand,
        title_color: null,
        text_color: null,
      }),
      strip('specimen-3', 'Zwei Zeilen\nfür ein längeres Angebot', { design: 'Strip-Wide', full_width: true }),
    ],
    header_dropdowns: [
      {
        labelText: 'Geburtstagskarten',
        categoryUrl: '/app/karten',
        column_links: links(6),
        column_links_1: links(4),
        column_links_2: links(6),
        column_links_3: links(4),
      },
    ],
  };
}

function footer(wording: Wording): object {
  const column = (title: string, count: number) => ({
    column_title: title,
    column_links: Array.from({ length: count }, (_, index) => ({ label: `${title} ${index + 1}`, link: '/app/hilfe' })),
  });
  // Repeats one picture; the columns that use this differ just in the number of copies, from three
  // down to one.
  const pictures = (count: number) => ({
    column_links: Array.from({ length: count }, () => ({ label: 'Siegel', image: photo('pick', wording) })),
  });
  return {
    design_type: 'Footer-1',
    background_color: sand,
    col_1: column('Produktinformationen', 3),
    col_5: pictures(3),
    col_6: pictures(2),
    col_7: pictures(1),
    col_8: column('Rechtliches', 3),
    col_9: {
      column_links: ['Käuferschutz', 'Klimaneutral', 'Zufriedenheitsgarantie', 'Kundenservice'].map((label) => ({
        label,
        image: photo('lay', wording),
      })),
    },
  };
}
