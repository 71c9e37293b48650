/**
 * Services of others that an edition may use, each with the address of its script or of what it takes. What isn't set
 * is never asked, and nothing of it is loaded.
 */
export interface OutsideServices {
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
}
