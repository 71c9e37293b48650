/**
 * Services of others that an edition may use, each with the address of its script or of what it takes. What isn't set
 * is never asked, and nothing of it is loaded.
 */
export interface OutsideServices {
  /** Writes captions for photos of customers who agree that it sees them. They are told its name. */
  captions?: {
    name: string;
    address: string;
    /** Whoever has the program can read this key: it must open nothing else. */
    key: string;
    /** A document that turns the service off for all programs at once. */
    switch?: string;
  };
  /** Gets what went wrong in the program. */
  crashReports?: { address: string; key: string };
  /** All that the scripts below may load and send to. */
  hosts?: string;
  /** Hears what customers do in the shop. Its container is part of the address. */
  tagManager?: string;
  /** Asks customers what may be measured; the scripts of the others wait for it. */
  consentManager?: string;
  /** Pays partners who sent a customer here. */
  affiliate?: string;
  /** Shows offers of other shops after an order. `sources` are this edition's numbers there, by language. */
  offers?: { script: string; sources: Readonly<Record<string, readonly [source: number, medium: number]>> };
  /** Invites customers who liked their order to say so in public. It alone is told the order and their address. */
  rating?: string;
  /** A seal that shows on the shop's pages that it can be trusted. */
  badge?: string;
  /** Somebody to talk to on the shop's pages, by language: { "DE": "https://…" }. */
  chat?: Readonly<Record<string, string>>;
  /** The brand's apps, offered in phones' browsers: the number in the App Store, the address in Google Play. */
  phoneApps?: { ios?: string; android?: string };
  /** Answers questions beside the form with which customers write to the shop, by language. */
  help?: Readonly<Record<string, string>>;
}
