import { isWhole } from './fields';
import type { Operation } from './operation';
import { readReply, refusal, refusalOf, type Reply, type Success } from './reply';
import { buildRequest, type BuiltRequest, type ShopAccess } from './request';
import { sendWatched } from './watched-request';

export interface SendOptions {
  /** Cancels the request. The caller gets a refusal that needs no message. */
  readonly signal?: AbortSignal;
  /** A token to use instead of the stored one, such as that of a session which is just beginning. */
  readonly token?: string;
  /** Doesn't name the current user to operations that visitors can send, too. */
  readonly asVisitor?: boolean;
}

/** Sends one request. Always returns an answer: never throws, and never waits forever. */
export async function send<Request, Answer, Refused>(
  operation: Operation<Request, Answer, Refused>,
  request: Request | undefined,
  shop: ShopAccess,
  { signal, token, asVisitor }: SendOptions = {},
): Promise<Reply<Answer, Refused>> {
  const built = buildRequest(operation, request, asVisitor ? { ...shop, userToken: '' } : shop, token);
  const { limitMs = 30_000, idleMs, reply } = operation.special;
  try {
    // Only browsers report the progress of a request.
    const isWatched = idleMs && 'XMLHttpRequest' in globalThis;
    const { body, status } = isWatched
      ? await sendWatched(built, idleMs, signal)
      : await sendAtOnce(built, idleMs ?? limitMs, signal);
    const came = readReply(body, status, reply);
    if (!came.success) return (operation.refusal?.read(came) ?? came) as Reply<Answer, Refused>;
    return isWhole(operation.answer, came)
      ? (operation.answer.read(came) as Success<Answer>)
      : (refusal('failed', status) as Reply<Answer, Refused>);
  } catch (error) {
    return refusalOf(error);
  }
}

async function sendAtOnce({ url, headers, body }: BuiltRequest, limitMs: number, signal?: AbortSignal) {
  const limit = AbortSignal.timeout(limitMs);
  const response = await fetch(url, {
    method: 'POST',
    headers,
    body,
    signal: signal ? AbortSignal.any([signal, limit]) : limit,
  });
  return { body: await response.text(), status: response.status };
}
