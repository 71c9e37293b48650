import { Injectable } from '@angular/core';
import type { Material, productOptions } from './options';
import type { CartItem } from './records/cart';

export type OrderedOption = Pick<CartItem, (typeof productOptions)[Material]['code']>;

/** Options that customers changed in the cart. The editor that opens one of the projects next applies them. */
@Injectable({ providedIn: 'root' })
export class OrderedOptions {
  private lines: readonly CartItem[] = [];

  hand(lines: readonly CartItem[]): void {
    this.lines = lines;
  }

  /** Returns the options by album and forgets them, because the editor has the current ones from then on. */
  take(): ReadonlyMap<string, OrderedOption> {
    const { lines } = this;
    this.lines = [];
    return new Map(lines.map((line) => [line.albumCode, line]));
  }
}
