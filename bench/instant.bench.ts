import type { Figure } from './run';
import { onStage, serveStage } from './stage-server';

/** The exports of the measuring script, which are global in the page. */
declare const measures: typeof import('./instant-measures');

/** Measures how soon the page boxes of a long book show a moved photo. */
export default async function instant(): Promise<Figure[]> {
  const server = await serveStage();
  try {
    return [await onStage(server.address, (page) => page.evaluate(() => measures.measureMove()))];
  } finally {
    server.close();
  }
}
