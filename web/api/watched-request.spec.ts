/*
 * Checks the idle timeout of `sendWatched` with fake timers and a fake `XMLHttpRequest`, whose
 * events the test fires by hand through `Request.last`.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { sendWatched } from './watched-request';

class Request {
  static last: Request;
  readonly upload = { onprogress: () => {} };
  readonly status = 200;
  readonly responseText = 'stored';
  onload = () => {};
  abort = vi.fn();
  open = () => {};
  send = () => {};
  constructor() {
    Request.last = this;
  }
}

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('waits while an upload makes progress, and gives up when it stops', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('XMLHttpRequest', Request);
  const ask = () => sendWatched({ url: '', headers: {}, body: '' }, 100);

  const slow = ask();
  // Five pieces at 99 ms take 495 ms, far beyond the limit of 100 ms. Each progress event restarts
  // the timer 1 ms before it would fire.
  for (let piece = 0; piece < 5; piece++) {
    vi.advanceTimersByTime(99);
    Request.last.upload.onprogress();
  }
  Request.last.onload();
  expect(await slow).toEqual({ status: 200, body: 'stored' });

  const dead = ask();
  vi.advanceTimersByTime(100);
  await expect(dead).rejects.toMatchObject({ name: 'TimeoutError' });
  expect(Request.last.abort).toHaveBeenCalled();
});
