/*
 * Checks how `sendPhotos` sorts photos into accepted and missing ones, and how many requests that
 * takes.
 */
import { expect, it, vi } from 'vitest';
import { refusal } from '#web/api/reply';
import type { PhotoRecord } from '#web/document/photo-record';
import { testPhoto } from '#web/document/testing';
import { sendPhotos } from './send-photos';

/**
 * Names of one letter let a plain string stand for a set of photos in the table below.
 */
const photos = Array.from('abcdefghijklmnopqrst', (Image) => testPhoto(Image));
const names = (some: readonly PhotoRecord[]) => some.map(({ Image }) => Image).join('');

it.each([
  ['sends all photos at once', '', 'abcdefghijklmnopqrst', '', undefined, 1],
  ['leaves out those that the shop no longer has', 'cq', 'abdefghijklmnoprst', 'cq', undefined, 17],
  ['gives up if the photos are not the reason', names(photos), '', '', 'refused', 23],
])('%s', async (_, refused, done, gone, problem, most) => {
  const send = vi.fn(async (some: readonly PhotoRecord[]) =>
    some.some(({ Image }) => refused.includes(Image)) ? refusal('refused') : ({ success: true, message: '' } as const),
  );
  const sent = await sendPhotos(photos, send);
  expect([names(sent.done), names(sent.gone), sent.problem?.reason]).toEqual([done, gone, problem]);
  // Halving around c and q takes exactly 17 requests. If everything is refused, the tenth single
  // photo fails at request 20, which ends the attempt.
  expect(send.mock.calls.length).toBeLessThanOrEqual(most);
});
