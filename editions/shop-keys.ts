/**
 * Tokens that the program sends before the customer has signed in. They only give access to what every visitor may see.
 */
export interface ShopKeys {
  visitor: string;
  /** Finds out to which customer a session belongs. */
  lookup: string;
  content: string;
}

/** The keys of the local shop. Released editions get the keys of their own shop from the release settings. */
export const shopKeys = {
  visitor: 'visitor',
  lookup: 'session-lookup-of-the-local-shop',
  priceList: 'price-list-of-the-local-shop',
  content: 'content-reader-of-the-local-shop',
} as const satisfies ShopKeys & { priceList: string };
