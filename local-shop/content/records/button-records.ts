/*
 * Builds the button records for the blocks and decides which buttons appear at all.
 * `buttonRecords` filters with `offered` and then converts what is left; `olderFields` calls the
 * two steps separately.
 */
import { categoryOf } from '../../catalogue/categories';
import { products } from '../../catalogue/products/products';
import { isOnSale } from '../../catalogue/records';
import { leadsToOffer } from '../addresses';
import type { Button } from '../button';
import type { Place } from './place';

export const colour = (hexCode: string) => ({ hex_code: hexCode });

export function buttonRecord(asked: Button, { wording, next }: Place) {
  const { link, open, editor, theme, cart, quiet, action, hint } = asked;
  // If both are set, `open` wins, here and in the action below.
  const code = open ?? cart;
  const product = code ? products[code] : undefined;
  // A button without its own text borrows the category's, so it needs a code that exists in
  // `products`; otherwise this line throws.
  const text = asked.text ?? categoryOf(product!.category).create;
  // The product part is spread after `action`, so its `CREATE_NOW` or `ADD_TO_CART` replaces an
  // action given on the button.
  return {
    id: next(),
    text: wording.text(text),
    target: '_self',
    ...(link && { link: wording.address(link) }),
    ...(action && { action }),
    ...(hint && { tagline_text: wording.text(hint) }),
    ...(product && {
      action: open ? 'CREATE_NOW' : 'ADD_TO_CART',
      ...(editor && { type: editor }),
      productCode: code,
      preview: product.kind,
      ...(theme && { categoryCode: theme }),
      product: { product_category: product.category, product_code: code },
    }),
    ...(quiet && {
      background_color: colour('#ffffff'),
      text_color: colour('#1c1f22'),
      border_color: colour('#8b9094'),
    }),
  };
}

/** Leaves out buttons for products and categories that can't be ordered yet. */
export const offered = (buttons: readonly Button[] = []): readonly Button[] =>
  buttons.filter(({ open, link }) => (!open || isOnSale(products[open]!)) && leadsToOffer(link));

/**
 * Filtering comes first, so a dropped button uses up no id.
 */
export const buttonRecords = (buttons: readonly Button[], place: Place) =>
  offered(buttons).map((button) => buttonRecord(button, place));
