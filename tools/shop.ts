import { once } from 'node:events';
import { fileURLToPath } from 'node:url';
import { Worker } from 'node:worker_threads';
import type { ShopOptions } from '#local-shop/server';

/** The local shop in a thread of its own: like any other shop, it doesn't wait for the program, nor the program for it. */
export class ShopThread {
  private readonly thread: Worker;
  /** Where the shop is, once it is open. */
  readonly url: Promise<string>;

  constructor(options: ShopOptions) {
    const file = fileURLToPath(new URL('../dist/program/shop-thread.js', import.meta.url));
    this.thread = new Worker(file, { workerData: options });
    this.url = once(this.thread, 'message').then(([url]) => url as string);
  }

  /** Tells the shop where the program is, for links in its mails. */
  know(program: string): void {
    this.thread.postMessage(program);
  }

  async close(): Promise<void> {
    this.thread.postMessage(null);
    await once(this.thread, 'exit');
  }
}
