/**
 * The tokens that the program sends before anyone has signed in. These are the local shop's: they open nothing that a
 * visitor may not see. A real shop's are settings of the edition.
 */
export const shopKeys = {
  visitor: 'visitor',
  /** Asks who a session belongs to. */
  lookup: 'session-lookup-of-the-local-shop',
  priceList: 'price-list-of-the-local-shop',
  content: 'content-reader-of-the-local-shop',
} as const;
