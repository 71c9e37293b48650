/** Addresses of the shop's parts, without a trailing slash. */
export interface ShopParts {
  /** Handles requests for data and orders. */
  backend: string;
  /** The shop's website. */
  site: string;
  /** Serves the content pages that the shop writes. */
  content: string;
  /** Stores pictures, texts and lists. */
  store: string;
  /** Serves the store's pictures in any size. */
  resizer: string;
}

/** Returns the addresses of the shop's parts. All are below the shop's address except those in `apart`. */
export const shopParts = (address: string, oemCode: string, apart: Partial<ShopParts> = {}): ShopParts => ({
  backend: `${address}/backend`,
  site: `${address}/site`,
  content: `${address}/content/${oemCode}`,
  store: `${address}/store`,
  resizer: `${address}/resizer`,
  ...apart,
});
