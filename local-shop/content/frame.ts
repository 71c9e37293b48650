/*
 * Builds the header and footer that surround a page's content. The header takes its menu from the
 * categories on offer, so it changes with the catalogue, while the footer's columns are fixed
 * lists here, from which links to categories without an offer are dropped. Both take a `Wording`,
 * which supplies the language and the edition, and refer to pages by the names that `addresses.ts`
 * knows.
 */
import { offeredCategories, productsBelow } from '../catalogue/category-files';
import type { Words } from '../catalogue/words';
import { leadsToOffer } from './addresses';
import { photo } from './pictures';
import { colour } from './records/button-records';
import type { Wording } from './wording';

/**
 * Alternative text of the logo in both header and footer.
 */
const startPage: Words = ['Zur Startseite', 'Home page'];

/**
 * The string in each link is the name of a page, not a path; a name that `addresses.ts` doesn't
 * know would lead to the start page.
 */
type Column = readonly [title: Words | undefined, links: readonly (readonly [Words, string])[]];

/**
 * The position decides the field: the first column becomes `col_1`, the third `col_3`. Inserting
 * one moves those after it.
 */
const columns: readonly Column[] = [
  [
    ['Produkte', 'Products'],
    [
      [['Fotobücher', 'Photo books'], 'books'],
      [['Kalender', 'Calendars'], 'calendars'],
      [['Abzüge', 'Prints'], 'prints'],
      [['Wandbilder', 'Wall pictures'], 'walls'],
      [['Karten', 'Cards'], 'cards'],
      [['Geschenke', 'Gifts'], 'gifts'],
      [['Ideen', 'Ideas'], 'ideas'],
    ],
  ],
  [
    ['Hilfe', 'Help'],
    [
      [['Häufige Fragen', 'Common questions'], 'help'],
      [['Lieferung und Versand', 'Delivery and postage'], 'delivery'],
      [['Preise', 'Prices'], 'prices'],
      [['Fotos vom Smartphone', 'Photos from your phone'], 'fromPhone'],
      [['Reklamation', 'Complaints'], 'complaint'],
      [['Kontakt', 'Contact'], 'contact'],
    ],
  ],
  [
    ['Ihr Konto', 'Your account'],
    [
      [['Meine Projekte', 'My projects'], 'projects'],
      [['Meine Fotos', 'My photos'], 'photos'],
      [['Meine Bestellungen', 'My orders'], 'orders'],
      [['Einstellungen', 'Settings'], 'account'],
      [['Freunde einladen', 'Invite friends'], 'friends'],
    ],
  ],
];

/**
 * Has no title, so its record goes without `column_title`. It is placed in `col_8` by name and
 * doesn't move when `columns` grows.
 */
const legal: Column = [
  undefined,
  [
    [['AGB', 'Terms'], 'terms'],
    [['Datenschutz', 'Privacy'], 'privacy'],
    [['Impressum', 'Legal notice'], 'imprint'],
  ],
];

/** Header of every page: logo, offer and menu. */
export function header(wording: Wording) {
  // The ids 11 and 12 below are fixed. They can't meet those of the blocks, which `pages.ts`
  // starts at 100 or higher.
  const white = colour('#ffffff');
  return {
    design_type: 'Header-1',
    logo: { url: logo(wording), alternativeText: wording.text(startPage) },
    auto_play: true,
    transition_effect: 'fade',
    widget: [
      {
        id: 11,
        documentId: 'offer',
        design: 'Strip-Narrow-Close',
        full_width: true,
        text_alignment: 'center',
        background_color: colour('#23484f'),
        title_color: white,
        text_color: white,
        header_text: [],
        paragraph_text: wording.rich([
          '**Winterangebot:** Fotobücher, Kalender und Leinwand bis 31. Januar günstiger',
          '**Winter offer:** photo books, calendars and canvas for less until 31 January',
        ]),
        ctas: [
          {
            id: 12,
            text: wording.text(['Zum Angebot', 'See the offer']),
            link: wording.address('winter'),
            target: '_self',
            text_color: white,
          },
        ],
      },
    ],
    header_dropdowns: [
      ...offeredCategories.map(({ code, name, url, nodes = [] }) => ({
        code,
        labelText: wording.text(name),
        categoryUrl: wording.text(url),
        dropDownItems: [],
        column_links: nodes.map((node) => {
          // The first product below a node stands for it in the menu, with both its link and its
          // picture. A node therefore needs at least one product, or the word "undefined" would
          // end up in the address and the picture's name.
          const [product] = productsBelow(code, node);
          return {
            label: wording.text(node.name),
            link: `${wording.text(url)}?product=${product}`,
            image: photo(`${product}-1`, wording),
          };
        }),
      })),
      {
        labelText: wording.text(['Preise', 'Prices']),
        categoryUrl: wording.address('prices'),
        dropDownItems: [],
        column_links: [],
      },
    ],
  };
}

export function footer(wording: Wording) {
  // Turns a column into its record. If nothing is on offer for `gifts`, that link disappears,
  // while `ideas` stays because it is no category.
  const column = ([title, links]: Column) => ({
    ...(title && { column_title: wording.text(title) }),
    column_links: links
      .filter(([, page]) => leadsToOffer(page))
      .map(([label, page]) => ({ label: wording.text(label), link: wording.address(page) })),
  });
  // The index starts at 0 and the fields at 1, hence the addition.
  return {
    design_type: 'Footer-1',
    ...Object.fromEntries(columns.map((each, index) => [`col_${index + 1}`, column(each)])),
    col_8: column(legal),
    logo: { url: logo(wording, 'light-'), alternativeText: wording.text(startPage), width: 100, height: 28, link: '/' },
    widget: [],
  };
}

/**
 * The brand is written in lower case to match the file name: for a brand "Abc" the header gets
 * `logo-abc.svg` and the footer `logo-light-abc.svg`.
 */
const logo = ({ edition }: Wording, shade = '') => `/cms-resource/logo-${shade}${edition.brand.toLowerCase()}.svg`;
