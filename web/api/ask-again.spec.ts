/*
 * Runs the retry rules on fake time against a simulated shop, whose answers depend on the elapsed
 * seconds and which records when each request was sent. Requests that have to pause are started
 * without awaiting them, since their timers fire only when the test advances the clock.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { AskAgain, type ShopQuestion } from './ask-again';
import type { RefusalReason, Reply } from './reply';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const yes: Reply = { success: true, message: '' };
/**
 * Not final by itself: status 0 isn't in `plainStatus`, so only what `more` adds can give the
 * refusal a reason.
 */
const no = (reason: RefusalReason, more = {}): Reply => ({
  success: false,
  message: '',
  reason,
  httpStatus: 0,
  ...more,
});

/** A shop whose answer depends on the elapsed seconds. `others` is the second from which it answers other requests. */
function shop(answer: (second: number) => Reply, others = 0) {
  const begun = performance.now();
  const second = () => (performance.now() - begun) / 1000;
  const asked: number[] = [];
  const question = (key = 'cart'): ShopQuestion => ({
    key,
    ask: () => {
      asked.push(second());
      return Promise.resolve(answer(second()));
    },
    isShopWell: () => Promise.resolve(second() >= others),
  });
  return { asked, question, second };
}

const until = (end: number, trouble: Reply) => (second: number) => (second < end ? trouble : yes);

// The last two columns are whether a success comes and the latest second for the end. A refusal
// while others get answers is sent at 0, 1.5 and 5.5 seconds; 5 seconds have then passed, so a
// successful check and one immediate repeat settle it.
it.each([
  ['2 seconds of refusals', until(2, no('refused')), 2, true, 6],
  ['10 seconds', until(10, no('refused')), 10, true, 12],
  ['30 seconds', until(30, no('refused')), 30, true, 40],
  ['30 seconds of server errors', until(30, no('failed')), 30, true, 40],
  ['a refusal with a reason', () => no('refused', { error: { detail: 'gone' } }), 0, false, 0],
  ['a missing operation', () => no('failed', { httpStatus: 404 }), 0, false, 0],
  ['a refusal while others get answers', () => no('refused'), 0, false, 6],
  ['an error in this operation only', () => no('failed'), 0, false, 11],
  ['no answer for anybody', () => no('unreachable'), Infinity, false, 45],
])('retries while the shop has trouble, and accepts a real refusal: %s', async (_, answer, others, comes, latest) => {
  const { asked, question, second } = shop(answer, others);
  let end = 0;
  const reply = new AskAgain().ask(question()).finally(() => (end = second()));
  await vi.advanceTimersByTimeAsync(70_000);
  expect([(await reply).success, end <= latest]).toEqual([comes, true]);
  const within10s = asked.map((time) => asked.filter((other) => other >= time && other < time + 10).length);
  expect(Math.max(...within10s)).toBeLessThanOrEqual(5);
});

it('accepts the refusal of an expired code at once, unless the shop refuses everybody', async () => {
  const expired = shop(() => no('refused'));
  const refused = new AskAgain().ask({ ...expired.question(), mayBeNo: true });
  const stumbling = shop(until(2, no('refused')), 2);
  const answered = new AskAgain().ask({ ...stumbling.question(), mayBeNo: true });
  await vi.advanceTimersByTimeAsync(70_000);
  expect([(await refused).success, (await answered).success]).toEqual([false, true]);
  // The repeat follows without a pause, because `mayBeNo` drops the waiting period and the shop
  // check succeeds.
  expect(expired.asked).toEqual([0, 0]);
});

it('sends the same request at most five times in ten seconds, then returns the last answer', async () => {
  const { asked, question } = shop(() => yes);
  const rule = new AskAgain();
  let answers = 0;
  void (async () => {
    for (;;) answers += Number((await rule.ask(question())).success);
  })();
  await vi.advanceTimersByTimeAsync(150);
  // Five requests are answered at once, and the sixth call gets the last answer after 100 ms. The
  // seventh would need 200 ms.
  expect(answers).toBe(6);
  await vi.advanceTimersByTimeAsync(9750);
  expect(asked).toHaveLength(5);
  // After 9.9 seconds the five requests still count, so only `noteChange` lets the next one
  // through.
  rule.noteChange();
  void rule.ask(question());
  await vi.advanceTimersByTimeAsync(0);
  expect(asked.length).toBeGreaterThan(5);
});

it('delays no request because of another one, and reports when the shop is back', async () => {
  const { question } = shop((second) => (second < 50 ? no('refused') : yes));
  const rule = new AskAgain();
  const given = rule.ask(question('user/images day 1'));
  await vi.advanceTimersByTimeAsync(1500);
  expect(await rule.ask({ ...question('user/images day 2'), ask: () => Promise.resolve(yes) })).toEqual(yes);
  expect(rule.isWaiting()).toBe(true);
  await vi.advanceTimersByTimeAsync(10_000);
  expect([(await given).success, rule.isWaiting()]).toEqual([false, false]);
  const before = rule.back();
  // Given up at 5.5 seconds, the request is sent again at 10.5, 20.5, 35.5 and 65.5 seconds. The
  // last of these succeeds and increases `back`.
  await vi.advanceTimersByTimeAsync(80_000);
  expect(rule.back()).toBeGreaterThan(before);
});
