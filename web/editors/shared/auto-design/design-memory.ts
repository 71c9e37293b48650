import { Injectable } from '@angular/core';
import type { Wish } from '#web/document/layout/automatic/choosing/choose';
import type { PageObject, Text } from '#web/document/project';

/** The customer's choices that can be seen on the pages. */
export type Handwork = Pick<Wish, 'front' | 'back' | 'pageCount'>;

/** What automatic designs remember about the open project. */
@Injectable()
export class DesignMemory {
  /** The covers and the length of the project when they were last compared with the customer's choices. */
  known: Handwork = {};
  /** The covers and the length that the program has made since then, and the undo step in which it did so. */
  designed?: { readonly step: object; readonly made: Handwork };
  /** Photos that the program itself has put on a card, each as its `Image`. All others were chosen by the customer. */
  proposed: ReadonlySet<string> = new Set();
  /**
   * Objects on a card's pages as the program placed them. An object that the customer changes is replaced by a new one,
   * which isn't in this set.
   */
  readonly placed = new WeakSet<PageObject>();
  /** Look of a book's title as the template defines it. */
  titleLook: Partial<Text> = {};
  /** Ids of the spreads that were added for the latest photos. */
  latestSpreads: ReadonlySet<string> = new Set();
}
