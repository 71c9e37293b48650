import type { Words } from '../words';

interface Material {
  readonly name: Words;
  readonly about: Words;
  /** Hexadecimal, without "#". */
  readonly colour: string;
}

export type Paper = 'SILK' | 'MATT' | 'PHOTO' | 'GLOSS' | 'SATIN' | 'COTTON' | 'CARD';
/** An extra that comes with a product: an envelope, or the chocolate in an advent calendar. */
export type Envelope = 'WHITE' | 'KRAFT' | 'CORAL' | 'MILK' | 'DARK' | 'VEGAN';

export const papers: Readonly<Record<Paper, Material & { readonly rough: number; readonly coat?: boolean }>> = {
  SILK: {
    name: ['Seidenmatt 200 g', 'Silk 200 gsm'],
    about: [
      'Weicher Glanz, der Fingerabdrücke verzeiht. Passt zu fast jedem Buch.',
      'A soft sheen that forgives fingerprints. Right for almost any book.',
    ],
    colour: 'fbfaf6',
    rough: 0.55,
  },
  MATT: {
    name: ['Matt 250 g', 'Matt 250 gsm'],
    about: ['Spiegelt nicht, auch nicht unter der Leselampe.', 'No reflections, not even under a reading lamp.'],
    colour: 'f8f6f0',
    rough: 0.85,
  },
  PHOTO: {
    name: ['Fotopapier Layflat', 'Lay-flat photo paper'],
    about: [
      'Echtes Fotopapier. Die Seiten liegen flach, Panoramen laufen ohne Lücke über die Mitte.',
      'Real photo paper. Pages lie flat, panoramas run across the middle without a gap.',
    ],
    colour: 'ffffff',
    rough: 0.18,
    coat: true,
  },
  GLOSS: {
    name: ['Glänzend', 'Gloss'],
    about: ['Kräftige Farben, tiefes Schwarz.', 'Strong colours, deep blacks.'],
    colour: 'ffffff',
    rough: 0.15,
    coat: true,
  },
  SATIN: {
    name: ['Seidenglanz', 'Lustre'],
    about: [
      'Feine Struktur, wenig Spiegelung. Gut zum Einrahmen.',
      'A fine texture with little reflection. Good for framing.',
    ],
    colour: 'fdfcf8',
    rough: 0.5,
  },
  COTTON: {
    name: ['Büttenkarton 300 g', 'Cotton board 300 gsm'],
    about: [
      'Griffig und naturweiß, schön mit Tinte zu beschreiben.',
      'Natural white with a tooth that takes ink well.',
    ],
    colour: 'f6f1e6',
    rough: 0.95,
  },
  CARD: {
    name: ['Bilderdruck matt 300 g', 'Matt art board 300 gsm'],
    about: ['Glatt und reinweiß, für Fotos bis zum Rand.', 'Smooth and bright white, for photos to the edge.'],
    colour: 'fdfdfb',
    rough: 0.7,
  },
};

export const envelopes: Readonly<Record<Envelope, Material & { readonly price: number }>> = {
  WHITE: {
    name: ['Umschlag weiß', 'White envelope'],
    about: ['Haftklebend, ohne Fenster.', 'Self-seal, no window.'],
    colour: 'fbfaf7',
    price: 0,
  },
  KRAFT: {
    name: ['Umschlag Kraftpapier', 'Kraft envelope'],
    about: ['Braunes Recyclingpapier.', 'Brown recycled paper.'],
    colour: 'c3a27c',
    price: 0.2,
  },
  CORAL: {
    name: ['Umschlag Koralle', 'Coral envelope'],
    about: ['Durchgefärbtes Papier.', 'Dyed through.'],
    colour: 'd9826b',
    price: 0.35,
  },
  MILK: {
    name: ['Vollmilch', 'Milk chocolate'],
    about: ['24 Täfelchen mit 36 % Kakao.', '24 small bars, 36% cocoa.'],
    colour: '9a6240',
    price: 0,
  },
  DARK: {
    name: ['Zartbitter', 'Dark chocolate'],
    about: ['24 Täfelchen mit 60 % Kakao.', '24 small bars, 60% cocoa.'],
    colour: '4d2c1e',
    price: 1,
  },
  VEGAN: {
    name: ['Haferschokolade', 'Oat chocolate'],
    about: ['24 Täfelchen ohne Milch.', '24 small bars without milk.'],
    colour: 'b58a5e',
    price: 2,
  },
};
