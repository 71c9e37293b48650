import { books } from './books';
import { calendars } from './calendars';
import { cards } from './cards';
import { pictures } from './pictures';
import { prints } from './prints';
import type { Product } from './product';

/** Everything that the shop sells, by product code. */
export const products: Readonly<Record<string, Product>> = { ...books, ...calendars, ...prints, ...pictures, ...cards };

/** Finds a product by a code that may be any text. Undefined if the shop never had the product. */
export const productNamed = (code: string): Product | undefined =>
  Object.hasOwn(products, code) ? products[code] : undefined;
