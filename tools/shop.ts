import { once } from 'node:events';
import { fileURLToPath } from 'node:url';
import { Worker } from 'node:worker_threads';
import type { ShopOptions } from '#local-shop/server';

/** Runs the local shop in its own thread, so that the shop and the program don't block each other. */
export class ShopThread {
  private readonly thread: Worker;
  /** Address of the shop. Resolves once the shop is running. */
  readonly url: Promise<string>;

  constructor(options: ShopOptions) {
    const file = fileURLToPath(new URL('../dist/program/shop-thread.js', import.meta.url));
    this.thread = new Worker(file, { workerData: options });
    this.url = once(this.thread, 'message').then(([url]) => url as string);
  }

  /** Tells the shop the program's address, for links in its emails. */
  know(program: string): void {
    this.thread.postMessage(program);
  }

  async close(): Promise<void> {
    this.thread.postMessage(null);
    await once(this.thread, 'exit');
  }
}
