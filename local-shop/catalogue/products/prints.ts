import type { Product } from './product';

const print = {
  category: 'PRINT',
  kind: 'PRINT',
  type: 'FIX',
  parcel: 'LETTER',
  days: 2,
  editors: 'I',
  layouts: 'PRINT',
  pages: [1],
  photos: [1, 1],
  from: true,
} satisfies Partial<Product>;

export const prints: Readonly<Record<string, Product>> = {
  'RP-9X11': {
    photographed: { place: [420, 155, 669, 813] },
    ...print,
    kind: 'RETRO',
    editors: 'PI',
    type: 'RETRO',
    size: [8.8, 10.7],
    bleed: 0,
    layouts: 'RETRO',
    node: 'RETRO',
    tag: 'RETRO',
    name: ['Retro-Abzüge 9 × 11', 'Retro prints, 9 × 11'],
    short: ['9 × 11 cm', '9 × 11 cm'],
    pages: [12, 24, 36],
    packs: [
      [12, 5.95],
      [24, 9.95],
      [36, 13.45],
    ],
    about: [
      'Quadratisches Bild, breiter Rand unten: Platz für ein Wort mit dem Filzstift.',
      'A square picture with a wide margin below: room for a word in felt-tip.',
    ],
  },
  'PR-10X15': {
    ...print,
    size: [15, 10],
    most: 2000,
    node: 'CLASSIC',
    tag: 'SMALL',
    name: ['Fotoabzug 10 × 15', 'Photo print, 10 × 15'],
    short: ['10 × 15 cm', '10 × 15 cm'],
    tiers: {
      SATIN: [
        [1, 0.22],
        [50, 0.18],
        [100, 0.15],
        [300, 0.12],
      ],
      GLOSS: [
        [1, 0.19],
        [50, 0.15],
        [100, 0.12],
        [300, 0.09],
      ],
    },
    sale: 0.8,
    about: [
      'Der Abzug, der in jedes Album und jeden Standardrahmen passt.',
      'The print that fits every album and every standard frame.',
    ],
  },
  'PR-13X18': {
    ...print,
    size: [18, 13],
    most: 1000,
    node: 'CLASSIC',
    tag: 'MEDIUM',
    name: ['Fotoabzug 13 × 18', 'Photo print, 13 × 18'],
    short: ['13 × 18 cm', '13 × 18 cm'],
    tiers: {
      SATIN: [
        [1, 0.45],
        [25, 0.39],
        [100, 0.32],
      ],
      GLOSS: [
        [1, 0.39],
        [25, 0.33],
        [100, 0.27],
      ],
    },
    about: [
      'Eine Nummer größer, für die Bilder, die man aufstellt.',
      'One size up, for the pictures that get a place on the shelf.',
    ],
  },
  'PR-20X30': {
    ...print,
    size: [30, 20],
    most: 200,
    node: 'CLASSIC',
    tag: 'LARGE',
    name: ['Fotoabzug 20 × 30', 'Photo print, 20 × 30'],
    short: ['20 × 30 cm', '20 × 30 cm'],
    tiers: {
      SATIN: [
        [1, 2.29],
        [10, 1.99],
        [50, 1.69],
      ],
      GLOSS: [
        [1, 1.99],
        [10, 1.79],
        [50, 1.49],
      ],
    },
    parcel: 'ROLL',
    about: ['Groß genug für einen Rahmen mit Passepartout.', 'Large enough for a frame with a mount.'],
  },
  'PR-13VAR': {
    ...print,
    // Only for the simple editor: each print has its own shape and is shown as a page.
    editors: 'L',
    type: 'VARIABLE',
    size: [18, 13],
    shapes: [
      [13, 13],
      [26, 13],
    ],
    most: 1000,
    node: 'CLASSIC',
    tag: 'WHOLE',
    name: ['Fotoabzug 13 cm, ganzes Foto', 'Photo print, 13 cm, whole photo'],
    short: ['13 cm, ganzes Foto', '13 cm, whole photo'],
    tiers: {
      SATIN: [
        [1, 0.51],
        [25, 0.44],
        [100, 0.36],
      ],
      GLOSS: [
        [1, 0.45],
        [25, 0.38],
        [100, 0.31],
      ],
    },
    about: [
      'Immer 13 cm hoch und so lang wie das Foto. Nichts wird abgeschnitten.',
      'Always 13 cm high and as long as the photo. Nothing is cut off.',
    ],
  },
  'PR-10X10': {
    ...print,
    size: [10, 10],
    node: 'SQUARE',
    tag: 'SMALL',
    name: ['Quadratische Abzüge 10 × 10', 'Square prints, 10 × 10'],
    short: ['10 × 10 cm', '10 × 10 cm'],
    pages: [20, 40, 60, 100],
    packs: [
      [20, 3.95],
      [40, 6.95],
      [60, 9.45],
      [100, 13.95],
    ],
    papers: [['SATIN', 0, 0]],
    about: [
      'Im Päckchen zu 20, 40, 60 oder 100 Stück. Passt an jede Wand und in jede Schachtel.',
      'In packs of 20, 40, 60 or 100. Right for any wall and any box.',
    ],
  },
};
