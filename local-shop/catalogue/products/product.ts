import type { Words } from '../words';
import type { Cover } from './covers';
import type { Envelope, Paper } from './materials';

/**
 * Definition of a product, from which the shop's replies are generated. Lengths are in centimetres, prices in euros.
 */
export interface Product {
  readonly name: Words;
  /** Name that distinguishes the product from others of its kind: "A4 landscape". */
  readonly short: Words;
  readonly about: Words;
  /** The product's place in the category tree. */
  readonly category: string;
  readonly node: string;
  readonly tag: string;
  /** Kind of product, which determines how the editors treat it: "WALLCALENDAR". */
  readonly kind: string;
  readonly type?: string;

  readonly size: readonly [width: number, height: number];
  /** For prints whose length follows the photo: the shortest and the longest format. */
  readonly shapes?: readonly [shortest: readonly [number, number], longest: readonly [number, number]];
  readonly bleed?: number;
  /** Page counts that can be ordered. */
  readonly pages: readonly number[];
  /** For prints that can be ordered in any number: the maximum per format. */
  readonly most?: number;
  /** Fewest and most photos that an automatic layout puts on a page. */
  readonly photos: readonly [number, number];
  /** Code of the group of page layouts and designs for the product. */
  readonly layouts: string;
  /** Letters of the editors for the product: P for the pro, L for the simple and I for the instant editor. */
  readonly editors: string;
  /** Theme of new projects. With a theme, no project starts blank. */
  readonly theme?: string;
  /** New projects start with one of the product's own finished pages instead of a theme. */
  readonly ownDesigns?: boolean;
  /** How months without a template are drawn, and which part of the page is left for photos. */
  readonly months?: {
    readonly photos: Area;
    /** Area for photos on the front page. Defaults to the whole page. */
    readonly front?: Area;
    readonly look: string;
    readonly area: Area;
    /** For family planners: area of the members' columns. The days have an area of their own. */
    readonly members?: Area;
    /** Font size of the month, relative to the usual size. */
    readonly type?: number;
  };
  /** Comma-separated text keys for the names of the pages, if they have names. */
  readonly pageNames?: string;
  /** The product has no design and goes straight into the cart. */
  readonly plain?: boolean;
  readonly turns?: boolean;
  readonly clear?: boolean;
  readonly mask?: boolean;
  /** For a discontinued product: code of the product to which its projects are converted. */
  readonly gone?: string;

  /**
   * Price with the minimum page count. `more` is the price of each further page, `sale` the promotion price (for
   * prints, the share of the price that remains).
   */
  readonly price?: number;
  readonly more?: number;
  readonly sale?: number;
  /** Prices of each further page, by the page count from which they apply. */
  readonly longer?: Steps;
  /** Whether the price is shown as a minimum ("from …"). */
  readonly from?: boolean;
  readonly covers?: readonly Cover[];
  /** Paper, surcharge, surcharge for each further page. */
  readonly papers?: readonly (readonly [Paper, number, number])[];
  readonly cases?: readonly (readonly [code: string, price: number])[];
  readonly envelopes?: readonly Envelope[];
  /**
   * Price steps by quantity. `tiers`: price per print for each paper. `packs`: price of the whole pack. `sheets`:
   * surcharge per card for each paper.
   */
  readonly tiers?: Readonly<Partial<Record<Paper, Steps>>>;
  readonly packs?: Steps;
  readonly sheets?: Readonly<Partial<Record<Paper, Steps>>>;
  /** The only quantities in which the product is sold. */
  readonly sets?: readonly number[];

  readonly parcel: 'LETTER' | 'PARCEL' | 'ROLL' | 'LARGE';
  readonly handling?: 'GLASS';
  readonly vat?: 'book';
  /** Working days for production. */
  readonly days: number;
  /** Last order date, each year, for delivery before the occasion of the gift: "02-10". */
  readonly deadline?: string;
  /**
   * Position of the page in the photograph of the empty product, in pixels. `turned` is the position when the product
   * hangs upright.
   */
  readonly photographed?: {
    readonly place: readonly [left: number, top: number, width: number, height: number];
    readonly turned?: readonly [left: number, top: number];
  };
}

/** A part of a page, in percent of the page. */
export type Area = readonly [left: number, top: number, width: number, height: number];

export type Steps = readonly (readonly [from: number, price: number])[];
