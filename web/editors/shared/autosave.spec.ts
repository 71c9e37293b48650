/*
 * Plays one `Autosave` through its life on a fake clock, so every step builds on the timers and
 * counts left by the one before.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Autosave } from './autosave';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('saves half a minute after a change, and catches up on saves that had to wait', async () => {
  let mayStart = true;
  const start = vi.fn(async () => true);
  const autosave = new Autosave({ mayStart: () => mayStart, start });
  const after = async (seconds: number, count: number) => {
    // The async variant also lets the promise of `start` settle, which is what schedules a retry.
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    expect(start).toHaveBeenCalledTimes(count);
  };
  autosave.changed();
  await after(20, 0);
  autosave.changed();
  await after(10, 1);

  autosave.changed();
  await after(20, 1);
  autosave.changed();
  await after(20, 1);
  mayStart = false;
  await after(10, 1);
  mayStart = true;
  autosave.resume();
  // The first call clears the due save, so the second starts nothing.
  autosave.resume();
  await after(0, 2);

  // A failed save is tried again, soon at first, regardless of further changes.
  start.mockResolvedValueOnce(false).mockResolvedValueOnce(false);
  autosave.changed();
  await after(30, 3);
  await after(20, 3);
  autosave.changed();
  // The first retry comes 30 seconds after the failure, and the next one after 60.
  await after(10, 4);
  await after(59, 4);
  await after(1, 5);
  await after(400, 5);

  // The project is also saved while the customer works without a pause.
  for (let second = 0; second < 180; second += 20) {
    autosave.changed();
    // The last change, at 160 seconds, may wait only 20 more.
    await after(20, second < 160 ? 5 : 6);
  }
});
