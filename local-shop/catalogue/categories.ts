import type { Words } from './words';

export interface Category extends CategoryNode {
  readonly preview: string;
  /** Name of a single product of the category. `create` labels the button that starts one. */
  readonly one: Words;
  readonly create: Words;
  readonly picture: string;
}

export interface CategoryNode {
  readonly code: string;
  readonly name: Words;
  /** Path of the category's page. For a node below the category, the word that names the node in addresses. */
  readonly url: Words;
  /** Label of the next choice, such as "Format". */
  readonly next: Words;
  readonly dropdown?: boolean;
  readonly nodes?: readonly CategoryNode[];
}

export const categories: readonly Category[] = [
  {
    code: 'PHOTOBOOK',
    preview: 'PHOTOBOOK_PREVIEW',
    name: ['Fotobücher', 'Photo books'],
    one: ['Fotobuch', 'Photo book'],
    create: ['Fotobuch gestalten', 'Design a photo book'],
    url: ['/app/fotobuecher', '/app/photo-books'],
    next: ['Einband', 'Cover'],
    picture: 'books',
    nodes: [
      { code: 'HARD', name: ['Hardcover', 'Hard cover'], url: ['hardcover', 'hard-cover'], next: ['Format', 'Format'] },
      { code: 'SOFT', name: ['Softcover', 'Soft cover'], url: ['softcover', 'soft-cover'], next: ['Format', 'Format'] },
      {
        code: 'RING',
        name: ['Ringbuch', 'Ring binding'],
        url: ['ringbuch', 'ring-binding'],
        next: ['Format', 'Format'],
      },
    ],
  },
  {
    code: 'CALENDAR',
    preview: 'CALENDAR_PREVIEW',
    name: ['Kalender', 'Calendars'],
    one: ['Kalender', 'Calendar'],
    create: ['Kalender gestalten', 'Design a calendar'],
    url: ['/app/kalender', '/app/calendars'],
    next: ['Art', 'Type'],
    picture: 'calendars',
    nodes: [
      {
        code: 'WALL',
        name: ['Wandkalender', 'Wall calendar'],
        url: ['wandkalender', 'wall-calendar'],
        next: ['Größe', 'Size'],
      },
      {
        code: 'FAMILY',
        name: ['Familienplaner', 'Family planner'],
        url: ['familienplaner', 'family-planner'],
        next: ['Größe', 'Size'],
      },
      {
        code: 'YEAR',
        name: ['Jahreskalender', 'Year calendar'],
        url: ['jahreskalender', 'year-calendar'],
        next: ['Größe', 'Size'],
      },
      {
        code: 'ADVENT',
        name: ['Adventskalender', 'Advent calendar'],
        url: ['adventskalender', 'advent-calendar'],
        next: ['Größe', 'Size'],
      },
    ],
  },
  {
    code: 'PRINT',
    preview: 'PRINT_PREVIEW',
    name: ['Abzüge', 'Prints'],
    one: ['Fotoabzüge', 'Photo prints'],
    create: ['Fotos auswählen', 'Choose photos'],
    url: ['/app/abzuege', '/app/prints'],
    next: ['Art', 'Type'],
    picture: 'prints',
    nodes: [
      {
        code: 'CLASSIC',
        name: ['Klassische Abzüge', 'Classic prints'],
        url: ['klassisch', 'classic'],
        next: ['Größe', 'Size'],
      },
      {
        code: 'SQUARE',
        name: ['Quadratische Abzüge', 'Square prints'],
        url: ['quadratisch', 'square'],
        next: ['Größe', 'Size'],
      },
      { code: 'RETRO', name: ['Retro-Abzüge', 'Retro prints'], url: ['retro', 'retro'], next: ['Größe', 'Size'] },
    ],
  },
  {
    code: 'WALLART',
    preview: 'WALLART_PREVIEW',
    name: ['Wandbilder', 'Wall pictures'],
    one: ['Wandbild', 'Wall picture'],
    create: ['Wandbild gestalten', 'Design a wall picture'],
    url: ['/app/wandbilder', '/app/wall-pictures'],
    next: ['Material', 'Material'],
    picture: 'walls',
    nodes: [
      { code: 'CANVAS', name: ['Leinwand', 'Canvas'], url: ['leinwand', 'canvas'], next: ['Größe', 'Size'] },
      { code: 'ACRYLIC', name: ['Acrylglas', 'Acrylic glass'], url: ['acrylglas', 'acrylic'], next: ['Größe', 'Size'] },
    ],
  },
  {
    code: 'CARD',
    preview: 'CARD_PREVIEW',
    name: ['Karten', 'Cards'],
    one: ['Karte', 'Card'],
    create: ['Karte gestalten', 'Design a card'],
    url: ['/app/karten', '/app/cards'],
    next: ['Art', 'Type'],
    picture: 'cards',
    nodes: [
      {
        code: 'FOLDED',
        name: ['Klappkarten', 'Folded cards'],
        url: ['klappkarten', 'folded-cards'],
        next: ['Größe', 'Size'],
      },
      {
        code: 'SETS',
        name: ['Postkarten im Set', 'Postcard sets'],
        url: ['postkarten', 'postcards'],
        next: ['Größe', 'Size'],
      },
    ],
  },
  {
    code: 'GIFT',
    preview: 'PHOTOGIFT_PREVIEW',
    name: ['Geschenke', 'Gifts'],
    one: ['Geschenk', 'Gift'],
    create: ['Jetzt gestalten', 'Start designing'],
    url: ['/app/geschenke', '/app/gifts'],
    next: ['Art', 'Type'],
    picture: 'gifts',
    nodes: [
      {
        code: 'HOME',
        dropdown: true,
        name: ['Für den Tisch', 'For the table'],
        url: ['tisch', 'table'],
        next: ['Produkt', 'Product'],
        nodes: [
          { code: 'MUG', name: ['Fototassen', 'Photo mugs'], url: ['tassen', 'mugs'], next: ['Ausführung', 'Version'] },
        ],
      },
      { code: 'BOX', name: ['Verpackung', 'Packaging'], url: ['verpackung', 'packaging'], next: ['Größe', 'Size'] },
    ],
  },
];

/** Groups of products. A project can be converted to any other product of its group. */
export const conversions: Readonly<Record<string, readonly string[]>> = {
  BOOKS: ['PB-21-HC', 'PB-A4L-HC', 'PB-A4P-HC', 'PB-A5L-SC', 'PB-A4L-RB', 'PB-15-HC'],
  'CALENDAR-WALL': ['WC-A3P', 'WC-A4P', 'WC-A4L', 'FP-A3P'],
  PRINTS: ['PR-10X15', 'PR-13X18', 'PR-13VAR', 'PR-20X30', 'PR-10X10'],
  'WALL-60X40': ['WP-CV-60X40', 'WP-AC-60X40'],
};

export const categoryOf = (code: string): Category => categories.find((category) => category.code === code)!;
