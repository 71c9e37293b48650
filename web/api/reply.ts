import { noAnswer } from '#web/core/no-answer';

/** Operations return one of the two and never throw. A `Refusal` means that the shop didn't do what was asked. */
export type Reply<Answer = object, Refused = object> = Success<Answer> | (Refusal & Refused);

export type Success<Answer = object> = Answer & { readonly success: true; readonly message: string };

export interface Refusal {
  readonly success: false;
  /** Message for the customer. Empty if the shop gave none. */
  readonly message: string;
  readonly reason: RefusalReason;
  /** 0 when no answer came. */
  readonly httpStatus: number;
  readonly error?: { readonly detail?: string; readonly code?: string };
}

/**
 * `refused`: the shop refused the request. `failed`: the shop couldn't answer, or its answer is unreadable.
 * `unreachable`: no answer. `late`: no answer in time. `aborted`: the caller cancelled, so nobody needs a message.
 */
export type RefusalReason = 'refused' | 'failed' | 'unreachable' | 'late' | 'aborted';

const silent: readonly RefusalReason[] = ['unreachable', 'late', 'aborted'];

/** The message of a refusal for the customer: the shop's own text, or else a text key for the reason. */
export const problemOf = ({ message, reason }: { readonly message: string; readonly reason?: RefusalReason }): string =>
  message || (reason && silent.includes(reason) ? noAnswer() : 'web.shop_refused');

export const refusal = (reason: RefusalReason, httpStatus = 0): Refusal => ({
  success: false,
  message: '',
  reason,
  httpStatus,
});

/**
 * Completes the reply to a change that must not be made twice. If the answer got lost, `isMade` finds out whether the
 * shop has made the change.
 */
export async function evenIfLost(reply: Reply, isMade: () => Promise<boolean>): Promise<Reply> {
  const isLost = !reply.success && reply.reason !== 'refused';
  return isLost && (await isMade()) ? { success: true, message: '' } : reply;
}

/** Turns an error of `fetch` into a refusal. */
export function refusalOf(error: unknown): Refusal {
  const name = error instanceof Error ? error.name : '';
  return refusal(name === 'TimeoutError' ? 'late' : name === 'AbortError' ? 'aborted' : 'unreachable');
}

/** Parses an answer in the format that the operation uses. */
export function readReply(
  body: string,
  httpStatus: number,
  form: 'json' | 'bare' | 'text' = 'json',
): Reply<Readonly<Record<string, unknown>>> {
  const worked = httpStatus >= 200 && httpStatus < 300;
  const fields = recordOf(body);
  if (form === 'text' && worked && fields?.['success'] !== false) return { success: true, message: '', text: body };
  if (!fields) return refusal('failed', httpStatus);
  const message = typeof fields['message'] === 'string' ? fields['message'] : '';
  const success = worked && (form === 'bare' ? fields['success'] !== false : fields['success'] === true);
  return success
    ? { ...fields, success, message }
    : { ...fields, ...refusal(worked ? 'refused' : 'failed', httpStatus), message };
}

function recordOf(body: string): Readonly<Record<string, unknown>> | undefined {
  try {
    const value: unknown = JSON.parse(body);
    // Some answers are encoded as JSON twice.
    if (typeof value === 'string') return recordOf(value);
    return typeof value === 'object' && value !== null && !Array.isArray(value)
      ? (value as Record<string, unknown>)
      : undefined;
  } catch {
    return undefined;
  }
}
