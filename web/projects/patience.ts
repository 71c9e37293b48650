import { atMost } from '#web/core/at-most';

/** How long opening a project may take because its pictures are being examined. */
const PATIENCE_MS = 2000;

export const withinPatience = (looks: Promise<unknown>): Promise<unknown> => atMost(PATIENCE_MS, looks);
