import { Injectable } from '@angular/core';
import type { CartItem } from './records/cart';

export type OrderedOption = Pick<CartItem, 'paperCode' | 'envelopesCode'>;

/** What projects are ordered with. Customers change it in the cart, and the editor that opens a project next takes it over. */
@Injectable({ providedIn: 'root' })
export class OrderedOptions {
  private lines: readonly CartItem[] = [];

  hand(lines: readonly CartItem[]): void {
    this.lines = lines;
  }

  /** The options by album. They are given once, as the editor knows better from then on. */
  take(): ReadonlyMap<string, OrderedOption> {
    const { lines } = this;
    this.lines = [];
    return new Map(lines.map((line) => [line.albumCode, line]));
  }
}
