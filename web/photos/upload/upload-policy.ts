import type { Refusal } from '#web/api/reply';

/** How often a photo is sent before it counts as failed. */
export const MAX_UPLOAD_ATTEMPTS = 3;

/** How long to wait after a failed attempt: twice as long each time, and never the same for all of them. */
export const computeUploadBackoffMs = (attempt: number, random: number): number =>
  2000 * 2 ** Math.max(0, attempt - 1) + Math.floor(random * 500);

/** Whether the shop would turn the same photo down again: it said no, or can't take what was sent. */
export const isDeterministicUploadFailure = ({ reason, httpStatus }: Pick<Refusal, 'reason' | 'httpStatus'>): boolean =>
  reason === 'refused' || [400, 413, 415, 422].includes(httpStatus);
