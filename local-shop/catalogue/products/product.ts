import type { Words } from '../words';
import type { Cover } from './covers';
import type { Envelope, Paper } from './materials';

/** One product as it is planned. Lengths are centimetres, prices euros; the shop's replies are made from it. */
export interface Product {
  readonly name: Words;
  /** Beside the products of its kind: "A4 landscape". */
  readonly short: Words;
  readonly about: Words;
  /** The product's place in the category tree. */
  readonly category: string;
  readonly node: string;
  readonly tag: string;
  /** What the editors go by, as in "WALLCALENDAR". */
  readonly kind: string;
  readonly type?: string;

  readonly size: readonly [width: number, height: number];
  /** A print that is as long as its photo: the shortest and the longest. */
  readonly shapes?: readonly [shortest: readonly [number, number], longest: readonly [number, number]];
  readonly bleed?: number;
  /** Page counts that can be ordered. */
  readonly pages: readonly number[];
  /** Prints that can be ordered in any number: the most of one format. */
  readonly most?: number;
  /** Fewest and most photos that an automatic layout puts on a page. */
  readonly photos: readonly [number, number];
  /** Group of its page layouts and designs. */
  readonly layouts: string;
  /** P, L and I: the pro, the simple and the instant editor. */
  readonly editors: string;
  /** The theme that its projects begin with: none begins blank then. */
  readonly theme?: string;
  /** Begun with one finished page of its own instead of a theme. */
  readonly ownDesigns?: boolean;
  /** How months without a template are drawn, and which part of a page photos have then. */
  readonly months?: {
    readonly photos: Area;
    /** The part of the front that photos have, where that isn't all of it. */
    readonly front?: Area;
    readonly look: string;
    readonly area: Area;
    /** Of a planner: the columns of its members, where the days have an area of their own. */
    readonly members?: Area;
    /** How much larger its type is than usual. */
    readonly type?: number;
  };
  /** Names of its pages, when they have any. */
  readonly pageNames?: string;
  /** Nothing to design: it goes straight into the cart. */
  readonly plain?: boolean;
  readonly turns?: boolean;
  readonly clear?: boolean;
  readonly mask?: boolean;
  /** No longer made; projects move to this product. */
  readonly gone?: string;

  /** At the fewest pages, each further page, and while a promotion runs (for prints, the share that is left). */
  readonly price?: number;
  readonly more?: number;
  readonly sale?: number;
  /** From so many pages on, each further one costs that. */
  readonly longer?: Steps;
  /** The price shown is a price from. */
  readonly from?: boolean;
  readonly covers?: readonly Cover[];
  /** Paper, surcharge, surcharge for each further page. */
  readonly papers?: readonly (readonly [Paper, number, number])[];
  readonly cases?: readonly (readonly [code: string, price: number])[];
  readonly envelopes?: readonly Envelope[];
  /** Prints: price of each by paper, from that many. Packs: price of the whole. Cards: surcharge on each. */
  readonly tiers?: Readonly<Partial<Record<Paper, Steps>>>;
  readonly packs?: Steps;
  readonly sheets?: Readonly<Partial<Record<Paper, Steps>>>;
  /** Sold only in these numbers. */
  readonly sets?: readonly number[];

  readonly parcel: 'LETTER' | 'PARCEL' | 'ROLL' | 'LARGE';
  readonly handling?: 'GLASS';
  readonly vat?: 'book';
  /** Working days until it is printed. */
  readonly days: number;
  /** Each year it has to be ordered by then, as "02-10", to be there for the day it is given. */
  readonly deadline?: string;
  /** Where the page lies in the photograph of the empty product, in its pixels; `turned` when it hangs upright. */
  readonly photographed?: {
    readonly place: readonly [left: number, top: number, width: number, height: number];
    readonly turned?: readonly [left: number, top: number];
  };
}

/** A part of a page, in percent of it. */
export type Area = readonly [left: number, top: number, width: number, height: number];

export type Steps = readonly (readonly [from: number, price: number])[];
