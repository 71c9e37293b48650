/** Nobody waits longer for a project because of what its pictures look like. */
const PATIENCE_MS = 2000;

export const withinPatience = (looks: Promise<unknown>): Promise<unknown> =>
  Promise.race([looks, new Promise((late) => setTimeout(late, PATIENCE_MS))]);
