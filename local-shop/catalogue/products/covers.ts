import type { Words } from '../words';

export interface Cover {
  readonly code: string;
  readonly type: 'hardcover' | 'softcover';
  readonly name: Words;
  readonly about: Words;
  readonly width: number;
  readonly height: number;
  readonly bleed: number;
  /** Width of the fold beside the spine. */
  readonly joint: number;
  readonly price: number;
  /** Spine widths, each with the page count up to which it applies. */
  readonly spine: readonly (readonly [pages: number, width: number])[];
}

/** Two hard covers of different size: one padded with foam, one plain. */
export const boards = (width: number, height: number, paddedPrice: number): readonly Cover[] => [
  {
    code: 'HC-PADDED',
    type: 'hardcover',
    name: ['Hardcover wattiert', 'Padded hard cover'],
    about: [
      'Weich unter den Fingern und etwas größer als der Buchblock.',
      'Soft to the touch and a little larger than the pages.',
    ],
    width: width + 0.8,
    height: height + 1.2,
    bleed: 1.8,
    joint: 1,
    price: paddedPrice,
    spine: [
      [40, 0.9],
      [60, 1.1],
      [84, 1.4],
      [112, 1.7],
      [136, 2],
      [160, 2.3],
    ],
  },
  {
    code: 'HC-BOARD',
    type: 'hardcover',
    name: ['Hardcover', 'Hard cover'],
    about: ['Feste Pappe, matt kaschiert.', 'Rigid boards, matt laminated.'],
    width: width + 0.4,
    height: height + 0.8,
    bleed: 1.5,
    joint: 0.8,
    price: 0,
    spine: [
      [40, 0.4],
      [60, 0.6],
      [84, 0.9],
      [112, 1.2],
      [136, 1.5],
      [160, 1.8],
    ],
  },
];

/** The cover of a soft-cover or ring-bound book. Ring-bound books have no spine, so their `lastPages` is 0. */
export const softCover = (width: number, height: number, lastPages: number): readonly Cover[] => [
  {
    code: 'SC-GLOSS',
    type: 'softcover',
    name: ['Softcover', 'Soft cover'],
    about: ['Biegsamer Karton, glänzend kaschiert.', 'Flexible board, gloss laminated.'],
    width,
    height,
    bleed: 0.3,
    joint: 0,
    price: 0,
    spine: lastPages
      ? [
          [48, 0],
          [72, 0.3],
          [lastPages, 0.5],
        ]
      : [],
  },
];
