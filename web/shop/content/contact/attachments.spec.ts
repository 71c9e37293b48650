/*
 * Runs `attach` over a table of files already attached and files newly chosen, and compares how
 * many remain and which problem is reported.
 */
import { describe, expect, it } from 'vitest';
import { attach } from './attachments';

describe('attachments of a message', () => {
  const file = (name: string, size = 1) => ({ name, size }) as File;
  // Two such files make 8 MiB, above the limit of 6 MiB, while one alone fits: hence one file is
  // kept.
  const large = 4 * 1024 * 1024;

  it.each([
    ['refuses four files at once', [], [file('1.jpg'), file('2.jpg'), file('3.jpg'), file('4.jpg')], 0, 'too_many'],
    [
      'takes only as many as there are places',
      [file('1.jpg'), file('2.jpg')],
      [file('3.jpg'), file('4.jpg')],
      2,
      'too_many',
    ],
    ['refuses files that are too large together', [], [file('1.jpg', large), file('2.jpg', large)], 1, 'too_large'],
    ['refuses another file type', [], [file('Scan.PDF'), file('photo.heic')], 1, 'wrong_type'],
  ])('%s', (_, attached, chosen, count, problem) => {
    const result = attach(attached, chosen);
    expect([result.files.length, result.problem]).toEqual([count, problem]);
  });
});
