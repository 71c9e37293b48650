import { boards, softCover } from './covers';
import type { Product } from './product';

/** Page counts from `first` to `last` in steps of four. */
const pages = (first: number, last: number) =>
  Array.from({ length: (last - first) / 4 + 1 }, (_, step) => first + 4 * step);

const papers: Product['papers'] = [
  ['SILK', 0, 0],
  ['MATT', 4, 0.1],
  ['PHOTO', 9, 0.35],
];

const hard = {
  category: 'PHOTOBOOK',
  kind: 'PHOTOBOOK',
  pages: pages(24, 160),
  papers,
  cases: [
    ['NONE', 0],
    ['BOX', 14.95],
  ],
  parcel: 'PARCEL',
  days: 4,
  vat: 'book',
  editors: 'PLI',
  photos: [1, 5],
} satisfies Partial<Product>;

export const books: Readonly<Record<string, Product>> = {
  'PB-A4L-HC': {
    ...hard,
    size: [28, 21],
    layouts: 'BOOK_LS',
    node: 'HARD',
    tag: 'LANDSCAPE',
    name: ['Fotobuch Hardcover A4 quer', 'Hardcover photo book, A4 landscape'],
    short: ['A4 quer', 'A4 landscape'],
    price: 36.95,
    more: 0.55,
    sale: 28.95,
    covers: boards(28, 21, 6),
    mask: true,
    about: [
      'Das Format für Landschaften: Ein Querbild füllt die Seite, ohne dass etwas fehlt.',
      'The format for landscapes: a wide picture fills the page with nothing cut off.',
    ],
  },
  'PB-21-HC': {
    ...hard,
    size: [21, 21],
    layouts: 'BOOK_SQ',
    node: 'HARD',
    tag: 'SQUARE',
    name: ['Fotobuch Hardcover quadratisch', 'Hardcover photo book, square'],
    short: ['21 × 21 cm', '21 × 21 cm'],
    price: 31.95,
    more: 0.45,
    sale: 24.95,
    covers: boards(21, 21, 5),
    mask: true,
    pages: pages(16, 120),
    about: [
      'Hoch- und Querbilder vertragen sich hier am besten. Unser meistgekauftes Buch.',
      'Where upright and wide pictures get on best. The book we print most.',
    ],
  },
  'PB-A4P-HC': {
    ...hard,
    size: [21, 28],
    layouts: 'BOOK_PT',
    node: 'HARD',
    tag: 'PORTRAIT',
    name: ['Fotobuch Hardcover A4 hoch', 'Hardcover photo book, A4 portrait'],
    short: ['A4 hoch', 'A4 portrait'],
    price: 36.95,
    more: 0.55,
    covers: boards(21, 28, 6),
    about: [
      'Viel Platz für Text neben den Bildern, gemacht für Hochzeiten und Chroniken.',
      'Plenty of room for words beside the pictures, made for weddings and family histories.',
    ],
  },
  'PB-A5L-SC': {
    ...hard,
    kind: 'SOFTBOOK-',
    size: [21, 15],
    layouts: 'BOOK_LS',
    node: 'SOFT',
    tag: 'LANDSCAPE',
    name: ['Fotobuch Softcover A5 quer', 'Softcover photo book, A5 landscape'],
    short: ['A5 quer', 'A5 landscape'],
    price: 14.95,
    more: 0.25,
    covers: softCover(21, 15, 96),
    pages: pages(24, 96),
    papers: [['SILK', 0, 0]],
    cases: [],
    parcel: 'LETTER',
    about: [
      'Leicht genug zum Verschicken und günstig genug, um gleich drei davon zu machen.',
      'Light enough to post and cheap enough to make three at once.',
    ],
  },
  'PB-A4L-RB': {
    ...hard,
    kind: 'RINGBOOK',
    size: [28, 21],
    layouts: 'BOOK_LS',
    node: 'RING',
    tag: 'LANDSCAPE',
    name: ['Ringbuch A4 quer', 'Ring-bound book, A4 landscape'],
    short: ['A4 quer', 'A4 landscape'],
    price: 24.95,
    more: 0.4,
    covers: softCover(28, 21, 0),
    pages: pages(20, 60),
    papers: [
      ['SILK', 0, 0],
      ['MATT', 3, 0.1],
    ],
    cases: [],
    editors: 'PL',
    about: [
      'Lässt sich ganz umschlagen und bleibt offen liegen, auch neben dem Herd.',
      'Folds right round and stays open, even next to the stove.',
    ],
  },
  'PB-15-HC': {
    ...hard,
    size: [15, 15],
    layouts: 'BOOK_SQ',
    node: 'HARD',
    tag: 'SQUARE',
    gone: 'PB-21-HC',
    name: ['Fotobuch Mini 15 × 15', 'Mini photo book, 15 × 15'],
    short: ['15 × 15 cm', '15 × 15 cm'],
    price: 19.95,
    more: 0.35,
    covers: boards(15, 15, 4),
    pages: pages(24, 60),
    papers: [['SILK', 0, 0]],
    cases: [],
    about: [
      'Dieses Format drucken wir nicht mehr. Ihr Projekt lässt sich in das quadratische Buch übernehmen.',
      'We no longer print this size. Your project can be moved to the square book.',
    ],
  },
};
