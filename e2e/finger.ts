import type { Program } from './harness';

/** The window gets a touch screen. Answers what a finger does there: it comes, moves and goes. */
export async function startTouching({ page }: Program) {
  const screen = await page.context().newCDPSession(page);
  await screen.send('Emulation.setTouchEmulationEnabled', { enabled: true });
  return (type: 'touchStart' | 'touchMove' | 'touchEnd', place?: readonly [number, number]) =>
    screen.send('Input.dispatchTouchEvent', { type, touchPoints: place ? [{ x: place[0], y: place[1] }] : [] });
}
