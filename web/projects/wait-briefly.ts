import { withTimeout } from '#web/core/with-timeout';

/** How long opening a project may take because its pictures are being examined. */
const PATIENCE_MS = 2000;

export const waitBriefly = (looks: Promise<unknown>): Promise<unknown> => withTimeout(PATIENCE_MS, looks);
