/*
 * Serves the local shop and reports its address. Later messages bring the program's address, or
 * null, which closes the shop and then the port.
 */
import { parentPort, workerData } from 'node:worker_threads';
import { type ShopOptions, startShop } from '#local-shop/server';

// Runs in the thread that `ShopThread` starts.
const shop = await startShop(workerData as ShopOptions);
parentPort!.on('message', (program: string | null) => {
  if (program !== null) shop.program = program;
  else void shop.close().then(() => parentPort!.close());
});
parentPort!.postMessage(shop.url);
