import type { Words } from '../catalogue/words';

export interface Button {
  readonly text?: Words;
  /** The name of a page, with a query where it needs one: "books?product=PB-21-HC". */
  readonly link?: string;
  /** Outlined instead of filled. */
  readonly quiet?: boolean;
  /** Opens the editor with this product, or lays it into the cart. */
  readonly open?: string;
  /** The editor to open; the customer chooses when missing. */
  readonly editor?: 'PRO' | 'LITE' | 'INSTANT';
  /** The theme that the product begins with. */
  readonly theme?: string;
  readonly cart?: string;
  /** Another thing that the program does. */
  readonly action?: string;
  /** Stands in the field beside the button. */
  readonly hint?: Words;
}
