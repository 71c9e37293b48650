/** The tokens that the program sends before anyone has signed in. They open nothing that a visitor may not see. */
export interface ShopKeys {
  visitor: string;
  /** Asks who a session belongs to. */
  lookup: string;
  content: string;
}

/** The keys of the local shop. A released edition has those of its own shop, which are settings of the release. */
export const shopKeys = {
  visitor: 'visitor',
  lookup: 'session-lookup-of-the-local-shop',
  priceList: 'price-list-of-the-local-shop',
  content: 'content-reader-of-the-local-shop',
} as const satisfies ShopKeys & { priceList: string };
