import type { Wording } from '../wording';

/** Where a record is written. */
export interface Place {
  readonly wording: Wording;
  /** Takes the page's next free number. */
  readonly next: () => number;
  /** Level of the headings there: the first block names the page. */
  readonly level: 1 | 2;
}
