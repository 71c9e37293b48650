import { atMost } from '#web/core/at-most';

/** Nobody waits longer for a project because of what its pictures look like. */
const PATIENCE_MS = 2000;

export const withinPatience = (looks: Promise<unknown>): Promise<unknown> => atMost(PATIENCE_MS, looks);
