/*
 * Runs the queue against a simulated shop and a fake clock, and checks when photos are sent and
 * how they end. The tests call setUp, add photos and move the clock on, to a chosen moment or
 * until no timers are left. Meanwhile the ports and the report callback record send times,
 * outcomes and peak counts for the test to compare. A photo is just a string, and its first word
 * is its owner.
 */
import { afterEach, expect, it, vi } from 'vitest';
import type { Refusal } from '#web/api/reply';
import { addUp, type UploadPorts, UploadQueue } from './upload-queue';

type Answer = 'stored' | 'refused' | 'too large' | 'broken' | 'unreachable' | 'late';

const refusal = (reason: Refusal['reason'], httpStatus: number) =>
  ({ success: false, message: '', reason, httpStatus }) as const;
const replies = {
  stored: { success: true },
  refused: refusal('refused', 200),
  'too large': refusal('failed', 413),
  broken: refusal('failed', 500),
  unreachable: refusal('unreachable', 0),
  late: refusal('late', 0),
} as const;

afterEach(() => void vi.useRealTimers());

/**
 * Simulates a shop that takes 100 ms for each request. It answers each photo from its list, and then repeats the last
 * answer.
 */
function setUp(answers: Record<string, Answer[]> = {}) {
  // The clock starts at 0, so the recorded send times are milliseconds since the start of the
  // test.
  vi.useFakeTimers({ now: 0 });
  const log: string[] = [];
  const sends: Record<string, number[]> = {};
  const ends: Record<string, string> = {};
  // The port looks up `mayStart` here at each call, so a test can replace it halfway through an
  // upload.
  const state = { running: 0, most: 0, prepared: 0, mostPrepared: 0, mayStart: (_photo: string): boolean => true };
  const ports: UploadPorts<string, object> = {
    prepare: async () => {
      // A photo counts as prepared from here until its outcome is reported, so the peak includes
      // photos being sent.
      state.mostPrepared = Math.max(state.mostPrepared, ++state.prepared);
      return new Blob();
    },
    async send(photo) {
      (sends[photo] ??= []).push(Date.now());
      state.most = Math.max(state.most, ++state.running);
      await new Promise((resolve) => setTimeout(resolve, 100));
      state.running--;
      const list = answers[photo] ?? ['stored'];
      return replies[list.length > 1 ? list.shift()! : list[0]!];
    },
    mayStart: (photo) => state.mayStart(photo),
    isUrgent: (photo) => photo.startsWith('urgent'),
    ownerOf: (photo) => photo.split(' ')[0]!,
    later: (action, ms) => void setTimeout(action, ms),
    random: () => 0.5,
  };
  const queue = new UploadQueue(ports, (photo, outcome) => {
    if (!outcome) return;
    state.prepared--;
    ends[photo] = 'stored' in outcome ? 'stored' : 'failed';
    log.push(`${progress().finished}/${progress().total}`);
  });
  const progress = () => addUp(queue.progress.values());
  return { queue, state, sends, ends, log, progress };
}

const photos = (count: number) => Array.from({ length: count }, (_, index) => `photo ${index}`);

const line = (count: number) => Array<Answer>(count).fill('unreachable');

// With `random` fixed at 0.5, the pauses are 2250 ms and then 4250 ms. The second attempt starts
// at 100 + 2250 = 2350, the third at 2350 + 100 + 4250 = 6700. While the shop is unreachable, the
// attempts stay at two, so further ones follow every 4350 ms without using up the limit.
it.each<[string, Answer[], string, number[]]>([
  ['stores a photo at once', ['stored'], 'stored', [0]],
  ['does not repeat a refused upload', ['refused'], 'failed', [0]],
  ['does not repeat an upload that is too large', ['too large'], 'failed', [0]],
  ['tries three times when the shop breaks down, with growing pauses', ['broken'], 'failed', [0, 2350, 6700]],
  ['waits for a broken connection', [...line(5), 'stored'], 'stored', [0, 2350, 6700, 11050, 15400, 19750]],
  ['repeats an upload whose answer was lost', ['unreachable', 'late', 'stored'], 'stored', [0, 2350, 6700]],
])('%s', async (_, answers, end, times) => {
  // The list is copied because the simulated shop removes answers from it.
  const { queue, sends, ends, progress } = setUp({ photo: [...answers] });
  queue.add(['photo']);
  await vi.runAllTimersAsync();
  expect(ends).toEqual({ photo: end });
  expect(sends).toEqual({ photo: times });
  expect(progress()).toEqual({ total: 1, finished: 1, failed: end === 'failed' ? 1 : 0 });
});

it('sends three photos at a time, and prepares at most six', async () => {
  const { queue, state, ends, log } = setUp();
  queue.add(photos(20));
  await vi.runAllTimersAsync();
  expect(state).toMatchObject({ most: 3, mostPrepared: 6, running: 0 });
  expect(Object.keys(ends)).toHaveLength(20);
  expect(log.at(-1)).toBe('20/20');
});

it('accepts a second batch while the first is uploading', async () => {
  const { queue, sends, log } = setUp({ 'photo 1': ['refused'] });
  queue.add(photos(4));
  await vi.advanceTimersByTimeAsync(50);
  queue.add(['late comer']);
  await vi.runAllTimersAsync();
  expect(Object.values(sends).every((times) => times.length === 1)).toBe(true);
  expect(log).toEqual(['1/5', '2/5', '3/5', '4/5', '5/5']);
});

it('uploads urgent photos before others that have been waiting longer', async () => {
  const { queue, sends } = setUp();
  queue.add(photos(20));
  await vi.advanceTimersByTimeAsync(50);
  // Photos 0 to 5 already fill the six places. The first place that becomes free at 100 ms goes to
  // the urgent photo, but photos 3 to 5 are ready by then and are sent before it.
  queue.add(['urgent 0']);
  await vi.runAllTimersAsync();
  // Only those that are already prepared go first.
  expect(sends['urgent 0']).toEqual([200]);
});

it('drops photos that the shop does not have yet, and continues with the others', async () => {
  const { queue, sends, ends, progress } = setUp({ 'photo 0': ['refused'] });
  queue.add(photos(9));
  await vi.advanceTimersByTimeAsync(150);
  const gone = queue.drop((photo) => photo !== 'photo 8');
  expect(gone).toEqual(['photo 0', 'photo 3', 'photo 4', 'photo 5', 'photo 6', 'photo 7']);
  await vi.runAllTimersAsync();
  expect(sends).not.toHaveProperty('photo 6');
  // Photos 3 to 5 were being sent when they were dropped. The simulated shop ignores the abort
  // signal and still answers, but the queue discards these answers without a report.
  expect(ends).toEqual({ 'photo 0': 'failed', 'photo 1': 'stored', 'photo 2': 'stored', 'photo 8': 'stored' });
  expect(progress()).toEqual({ total: 3, finished: 3, failed: 0 });
});

it('counts the progress of each owner, and starts anew once all its photos are done', async () => {
  const { queue, progress } = setUp({ 'album 1': ['refused'] });
  queue.add(['album 0', 'album 1', 'book 0', 'book 1']);
  await vi.advanceTimersByTimeAsync(150);
  expect(queue.progress.get('album')).toEqual({ total: 2, finished: 2, failed: 1 });
  queue.add(['album 2']);
  // The album had nothing left to upload, so its old results are cleared. The book still has a
  // photo underway and keeps its counts.
  expect(queue.progress.get('album')).toEqual({ total: 1, finished: 0, failed: 0 });
  expect(queue.progress.get('book')).toEqual({ total: 2, finished: 1, failed: 0 });
  expect(progress()).toEqual({ total: 3, finished: 1, failed: 0 });
});

it('waits while nobody is signed in, and loses nothing', async () => {
  const { queue, state, ends, sends } = setUp();
  state.mayStart = () => false;
  queue.add(photos(2));
  await vi.runAllTimersAsync();
  expect(sends).toEqual({});
  state.mayStart = () => true;
  // The queue doesn't notice by itself that `mayStart` has changed, and no timer is running that
  // would wake it.
  queue.wake();
  await vi.runAllTimersAsync();
  expect(ends).toEqual({ 'photo 0': 'stored', 'photo 1': 'stored' });
});

it('keeps the photos of a customer who signed out, without delaying others', async () => {
  const anna = Array.from({ length: 9 }, (_, index) => `anna ${index}`);
  const { queue, state, ends } = setUp(Object.fromEntries(anna.map((photo) => [photo, ['refused']])));
  queue.add(anna);
  await vi.advanceTimersByTimeAsync(50);
  // Three of these photos are being sent now. Their refusals arrive while `mayStart` is false, so
  // they become ready again instead of failing, and none of the nine takes up a place that the
  // other customer needs.
  state.mayStart = (photo) => !photo.startsWith('anna');
  queue.add(['ben 0']);
  await vi.runAllTimersAsync();
  expect(ends).toEqual({ 'ben 0': 'stored' });
  expect(queue.unsettled).toHaveLength(9);
});

it('sends failed photos again on request, also those of an earlier batch', async () => {
  const { queue, ends, progress } = setUp({ 'photo 0': ['refused', 'stored'], 'photo 9': ['refused', 'stored'] });
  queue.add(['photo 0']);
  await vi.runAllTimersAsync();
  queue.add(['photo 9']);
  await vi.runAllTimersAsync();
  // The second batch has moved the first failure out of the counts, but the queue keeps it for
  // `retry`.
  expect(progress()).toEqual({ total: 1, finished: 1, failed: 1 });
  queue.retry(() => true);
  await vi.runAllTimersAsync();
  expect(ends).toEqual({ 'photo 0': 'stored', 'photo 9': 'stored' });
  expect(progress()).toEqual({ total: 2, finished: 2, failed: 0 });
});

it('counts photos together that are read more slowly than they are sent', async () => {
  const { queue, progress } = setUp();
  for (const [count, isMore] of [
    [2, false],
    [6, false],
    [1, true],
  ] as const) {
    queue.add(photos(count), isMore);
    await vi.runAllTimersAsync();
  }
  // The second batch starts a new count because the first is done. The third joins it: 6 + 1 = 7.
  expect(progress()).toMatchObject({ finished: 7, total: 7 });
});
