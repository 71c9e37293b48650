/**
 * External services that an edition may use, each with the address of its script or endpoint. A service that isn't set
 * is never loaded or contacted.
 */
export interface OutsideServices {
  /** Writes captions for photos. Only used if the customer agrees to share the photos. `name` is shown to them. */
  captions?: {
    name: string;
    address: string;
    /** Anyone who has the program can read this key, so it must not give access to anything else. */
    key: string;
    /** Address of a document that can turn off the service for all installed programs. */
    switch?: string;
  };
  /** Receives crash reports. */
  crashReports?: { address: string; key: string };
  /** Hosts that the scripts below may load from and send to. */
  hosts?: string;
  /** Tracks what customers do in the shop. The address includes the container ID. */
  tagManager?: string;
  /** Asks customers for their consent to tracking. The other scripts wait for it. */
  consentManager?: string;
  /** Pays partners who referred a customer. */
  affiliate?: string;
  /** Shows offers of other shops after an order. `sources` identifies this edition there, by language. */
  offers?: { script: string; sources: Readonly<Record<string, readonly [source: number, medium: number]>> };
  /**
   * Asks satisfied customers for a public review after an order. This is the only service that gets the order and the
   * customer's address.
   */
  rating?: string;
  /** A trust badge on the shop's pages. */
  badge?: string;
  /** A live chat on the shop's pages, by language: { "DE": "https://…" }. */
  chat?: Readonly<Record<string, string>>;
  /**
   * The brand's phone apps, offered in mobile browsers. `ios` is the App Store ID, `android` the address in Google
   * Play.
   */
  phoneApps?: { ios?: string; android?: string };
  /** Answers questions next to the contact form, by language. */
  help?: Readonly<Record<string, string>>;
}
