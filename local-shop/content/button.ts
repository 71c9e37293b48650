import type { Words } from '../catalogue/words';

export interface Button {
  readonly text?: Words;
  /** The name of a page, with a query where it needs one: "books?product=PB-21-HC". */
  readonly link?: string;
  /** Outlined instead of filled. */
  readonly quiet?: boolean;
  /**
   * Code of the product that the button opens in an editor. `cart` is the code of a product that it adds to the cart.
   */
  readonly open?: string;
  /** The editor to open; the customer chooses when missing. */
  readonly editor?: 'PRO' | 'LITE' | 'INSTANT';
  /** The theme of the new project. */
  readonly theme?: string;
  readonly cart?: string;
  /** Any other action of the program. */
  readonly action?: string;
  /** Hint in the field beside the button. */
  readonly hint?: Words;
}
