import type { Refusal } from '#web/api/reply';

/** How often a photo is sent before it counts as failed. */
export const MAX_UPLOAD_ATTEMPTS = 3;

/**
 * Returns the delay after a failed attempt. It doubles each time, and varies so that photos aren't all sent again at
 * once.
 */
export const computeUploadBackoffMs = (attempt: number, random: number): number =>
  2000 * 2 ** Math.max(0, attempt - 1) + Math.floor(random * 500);

/** Whether the shop would reject the same photo again, because it has refused the photo or can't process it. */
export const isDeterministicUploadFailure = ({ reason, httpStatus }: Pick<Refusal, 'reason' | 'httpStatus'>): boolean =>
  reason === 'refused' || [400, 413, 415, 422].includes(httpStatus);
