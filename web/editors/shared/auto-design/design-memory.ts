import { Injectable } from '@angular/core';
import type { PageObject, Text } from '#web/document/project';

/** What automatic designs remember about the open project. */
@Injectable()
export class DesignMemory {
  /**
   * Photos that the program itself has put on a cover or a card, each as its `Image`. All others were chosen by the
   * customer.
   */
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
