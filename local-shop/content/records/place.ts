import type { Wording } from '../wording';

/** What a block's record depends on besides the block itself. */
export interface Place {
  readonly wording: Wording;
  /** Returns the next unused number on the page. */
  readonly next: () => number;
  /** Level of the block's headings. The first block has the main heading of the page. */
  readonly level: 1 | 2;
}
