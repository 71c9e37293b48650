import { Injectable } from '@angular/core';
import type { PageObject, Text } from '#web/document/project';

/** What automatic designs keep in mind about the open project. */
@Injectable()
export class DesignMemory {
  /** Photos that the program has put on a cover or a card by itself, each as its `Image`: the customer has chosen all others. */
  proposed: ReadonlySet<string> = new Set();
  /** What lies on a card's pages as the program has laid it there. Whatever the customer changes is another object. */
  readonly placed = new WeakSet<PageObject>();
  /** What a template wants a book's title to look like. */
  titleLook: Partial<Text> = {};
  /** Ids of the spreads that the last photos brought with them. */
  latestSpreads: ReadonlySet<string> = new Set();
}
