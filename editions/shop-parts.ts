/** Where each part of a shop answers. No address ends with a slash. */
export interface ShopParts {
  /** Answers operations. */
  backend: string;
  /** The shop in a browser. */
  site: string;
  /** Has the pages that the shop writes. */
  content: string;
  /** Keeps pictures, texts and lists. */
  store: string;
  /** Answers the store's pictures in any size. */
  resizer: string;
}

/** The parts of an edition's shop: all lie under its address but those that are said to lie apart. */
export const shopParts = (address: string, oemCode: string, apart: Partial<ShopParts> = {}): ShopParts => ({
  backend: `${address}/backend`,
  site: `${address}/site`,
  content: `${address}/content/${oemCode}`,
  store: `${address}/store`,
  resizer: `${address}/resizer`,
  ...apart,
});
