/*
 * Checks that the filter drops the program's and Electron's tokens but keeps the browser's tokens
 * and bracketed details in order.
 */
import { expect, it } from 'vitest';
import { getCleanUserAgent } from './user-agent';

it('leaves only the browser engine in the user agent', () => {
  const engine = 'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko)';
  const whole = `${engine} velkor-dux4-de/1.0.0 Chrome/140.0.1.2 Electron/45.8.3 Safari/537.36`;
  expect(getCleanUserAgent(whole)).toBe(`${engine} Chrome/140.0.1.2 Safari/537.36`);
});
