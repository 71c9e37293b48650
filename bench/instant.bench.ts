import type { Figure } from './run';
import { onStage, serveStage } from './stage-server';

/** What the page has at hand. */
declare const measures: typeof import('./instant-measures');

/** How soon the boxes of a long book show that a photo was moved. */
export default async function instant(): Promise<Figure[]> {
  const server = await serveStage();
  try {
    return [await onStage(server.address, (page) => page.evaluate(() => measures.measureMove()))];
  } finally {
    server.close();
  }
}
