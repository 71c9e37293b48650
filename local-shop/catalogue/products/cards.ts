import type { Product } from './product';

const card = {
  category: 'CARD',
  parcel: 'LETTER',
  days: 3,
  editors: 'PL',
  photos: [0, 4],
  layouts: 'CARD_PT',
} satisfies Partial<Product>;

export const cards: Readonly<Record<string, Product>> = {
  'CF-A6P': {
    photographed: { place: [496, 174, 546, 770] },
    ...card,
    kind: 'BILET',
    type: 'CARD-ALF',
    size: [10.5, 14.8],
    node: 'FOLDED',
    tag: 'FOLDED',
    name: ['Klappkarte A6 hoch', 'Folded card, A6 portrait'],
    short: ['A6, seitlich gefalzt', 'A6, side fold'],
    price: 2.49,
    // Price of each further page, because an order can contain several different cards.
    more: 0.6,
    pages: [4, 8, 12, 16, 20],
    sheets: {
      COTTON: [
        [1, 0.5],
        [10, 0.1],
        [25, -0.3],
        [50, -0.6],
      ],
      CARD: [
        [1, 0],
        [10, -0.4],
        [25, -0.8],
        [50, -1.1],
      ],
    },
    envelopes: ['KRAFT', 'WHITE', 'CORAL'],
    pageNames: 'card_LF_page_1,card_LF_page_2,card_LF_page_3,card_LF_page_4',
    about: [
      'Vier Seiten für Bilder und Text, ab einer Karte.',
      'Four pages for pictures and words, from a single card.',
    ],
  },
  'CP-A6L': {
    photographed: { place: [330, 278, 829, 588] },
    ...card,
    kind: 'CARD-SINGLE',
    size: [14.8, 10.5],
    layouts: 'CARD_LS',
    node: 'SETS',
    tag: 'SETS',
    name: ['Postkarten im Set A6 quer', 'Postcard set, A6 landscape'],
    short: ['A6 quer', 'A6 landscape'],
    price: 1.79,
    pages: [2],
    sets: [10, 25, 50, 100, 250, 2500],
    sheets: {
      COTTON: [
        [1, 0.4],
        [25, 0.1],
        [50, -0.15],
        [100, -0.4],
        [250, -0.55],
        [2500, -0.92],
      ],
      CARD: [
        [1, 0],
        [25, -0.3],
        [50, -0.55],
        [100, -0.8],
        [250, -0.95],
        [2500, -1.27],
      ],
    },
    envelopes: ['KRAFT', 'WHITE', 'CORAL'],
    pageNames: 'bookmark_page_1,bookmark_page_2',
    about: [
      'Danke sagen, einladen, umziehen: ein Motiv, zwei Seiten, mit passenden Umschlägen.',
      'Thank you, please come, we have moved: one design, two sides, envelopes to match.',
    ],
  },
};
