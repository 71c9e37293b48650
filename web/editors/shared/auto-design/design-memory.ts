import { Injectable } from '@angular/core';
import type { Text } from '#web/document/project';

/** What automatic designs keep in mind about the open project. */
@Injectable()
export class DesignMemory {
  /** Photos that the program has put on a cover or a card by itself, each as its `Image`: the customer has chosen all others. */
  proposed: ReadonlySet<string> = new Set();
  /** What a template wants a book's title to look like. */
  titleLook: Partial<Text> = {};
  /** Ids of the spreads that the last photos brought with them. */
  latestSpreads: ReadonlySet<string> = new Set();
}
