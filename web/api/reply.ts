import { noAnswer } from '#web/core/no-answer';

/** Every operation answers one of the two; nothing is thrown. What the shop did not do is a `Refusal`, whatever the reason. */
export type Reply<Answer = object, Refused = object> = Success<Answer> | (Refusal & Refused);

export type Success<Answer = object> = Answer & { readonly success: true; readonly message: string };

export interface Refusal {
  readonly success: false;
  /** For the customer; empty when the shop gave none. */
  readonly message: string;
  readonly reason: RefusalReason;
  /** 0 when no answer came. */
  readonly httpStatus: number;
  readonly error?: { readonly detail?: string; readonly code?: string };
}

/**
 * `refused`: the shop said no. `failed`: it could not answer, or not in its own terms. `unreachable`: there was no answer.
 * `late`: none in time. `aborted`: the caller no longer wants one, so nobody is to be told.
 */
export type RefusalReason = 'refused' | 'failed' | 'unreachable' | 'late' | 'aborted';

const silent: readonly RefusalReason[] = ['unreachable', 'late', 'aborted'];

/** What the customer reads of a refusal: the shop's own words, else the key of what is known. */
export const problemOf = ({ message, reason }: { readonly message: string; readonly reason?: RefusalReason }): string =>
  message || (reason && silent.includes(reason) ? noAnswer() : 'web.shop_refused');

export const refusal = (reason: RefusalReason, httpStatus = 0): Refusal => ({
  success: false,
  message: '',
  reason,
  httpStatus,
});

/** The refusal behind an error of `fetch`. */
export function refusalOf(error: unknown): Refusal {
  const name = error instanceof Error ? error.name : '';
  return refusal(name === 'TimeoutError' ? 'late' : name === 'AbortError' ? 'aborted' : 'unreachable');
}

/** Reads an answer that came, by the form in which the operation answers. */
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
    // Some answers are written twice: as the text of their text.
    if (typeof value === 'string') return recordOf(value);
    return typeof value === 'object' && value !== null && !Array.isArray(value)
      ? (value as Record<string, unknown>)
      : undefined;
  } catch {
    return undefined;
  }
}
