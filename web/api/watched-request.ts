/*
 * Wraps one POST by `XMLHttpRequest` in a promise, because `fetch` has no events for upload
 * progress. The idle timer and the caller's signal both end in `giveUp`; timer and listener are
 * removed however the promise settles.
 */
import type { BuiltRequest } from './request';

interface Answer {
  readonly body: string;
  readonly status: number;
}

/**
 * Sends a request that may take long on a slow connection. Gives up after `idleMs` without progress, however long the
 * whole transfer takes. Fails like `fetch`.
 */
export function sendWatched(
  { url, headers, body }: BuiltRequest,
  idleMs: number,
  signal?: AbortSignal,
): Promise<Answer> {
  const request = new XMLHttpRequest();
  let idle: ReturnType<typeof setTimeout> | undefined;
  let giveUp = (_reason: unknown) => {};
  const stop = () => giveUp(signal?.reason);
  const answer = new Promise<Answer>((resolve, reject) => {
    giveUp = (reason) => {
      // `abort` triggers neither `onload` nor `onerror`, so without this the promise would stay
      // pending.
      reject(reason);
      request.abort();
    };
    const moved = () => {
      clearTimeout(idle);
      idle = setTimeout(() => giveUp(new DOMException('Nothing has moved.', 'TimeoutError')), idleMs);
    };
    request.upload.onprogress = moved;
    request.onprogress = moved;
    request.onload = () => resolve({ body: request.responseText, status: request.status });
    request.onerror = () => reject(new TypeError('There was no answer.'));
    // Throwing here rejects the promise, so a signal that is already aborted prevents the request
    // from being sent.
    signal?.throwIfAborted();
    signal?.addEventListener('abort', stop);
    moved();
    request.open('POST', url);
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.send(body);
  });
  return answer.finally(() => {
    clearTimeout(idle);
    signal?.removeEventListener('abort', stop);
  });
}
