import type { Locator } from 'playwright';
import sharp from 'sharp';
import { afterEach, expect, test } from 'vitest';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

/** Codes of the demo customer's projects, by product. */
const projectOf = (productCode: string): string =>
  program.shop.database.get<{ albumCode: string }>(
    'select albumCode from projects where productCode = ? and userId = 1 and length(document) > 0',
    productCode,
  )!.albumCode;

async function start(): Promise<void> {
  program = await startProgram({ shop: { demo: true } });
  await program.page.locator('main h1').first().waitFor();
  await signInAs(program);
}

/** Red, green and blue of what is on screen at a place, given in parts of the element's width and height. */
async function colourAt(element: Locator, x: number, y: number): Promise<readonly number[]> {
  const picture = sharp(await element.screenshot());
  const { width, height } = await picture.metadata();
  const place = { left: Math.round(x * width) - 4, top: Math.round(y * height) - 4, width: 8, height: 8 };
  const { channels } = await sharp(await picture.extract(place).toBuffer()).stats();
  return channels.slice(0, 3).map(({ mean }) => mean);
}

const difference = (a: readonly number[], b: readonly number[]): number =>
  Math.max(...a.map((value, index) => Math.abs(value - b[index]!)));
