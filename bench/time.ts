/** Milliseconds that something takes. */
export function time(run: () => unknown): number {
  const start = performance.now();
  run();
  return performance.now() - start;
}

/** The same for what has to be waited for. */
export async function timeUntil(run: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await run();
  return performance.now() - start;
}

/**
 * The least time of both, measured in turns so that they meet the same machine: what else it does can only make them
 * longer. `prepare` comes before each round and isn't measured.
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
