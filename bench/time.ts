/** Returns the time that a function takes, in milliseconds. */
export function time(run: () => unknown): number {
  const start = performance.now();
  run();
  return performance.now() - start;
}

/** Returns the time until an asynchronous function has finished, in milliseconds. */
export async function timeUntil(run: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await run();
  return performance.now() - start;
}

/**
 * Returns the shortest time of each function, because other programs on the machine can only make them longer. The
 * functions take turns, so that both run under the same conditions. `prepare` runs before each round and isn't
 * measured.
 */
export function compare(
  rounds: number,
  ours: () => unknown,
  limit: () => unknown,
  prepare: () => unknown = () => {},
): { ours: number; limit: number } {
  const times = Array.from({ length: rounds }, () => {
    prepare();
    return { ours: time(ours), limit: time(limit) };
  });
  return { ours: Math.min(...times.map((each) => each.ours)), limit: Math.min(...times.map((each) => each.limit)) };
}
