import type { Program } from './harness';

/** Turns on touch input for the window. Returns functions that move a finger on the screen. */
export async function startTouching({ page }: Program) {
  const screen = await page.context().newCDPSession(page);
  await screen.send('Emulation.setTouchEmulationEnabled', { enabled: true });
  return (type: 'touchStart' | 'touchMove' | 'touchEnd', place?: readonly [number, number]) =>
    screen.send('Input.dispatchTouchEvent', { type, touchPoints: place ? [{ x: place[0], y: place[1] }] : [] });
}
