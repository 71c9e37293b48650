/*
 * Checks that `withoutData` puts an ellipsis in place of addresses, file paths, quoted content,
 * order numbers and mail addresses, even where a path contains spaces or a quotation a line break,
 * but keeps the remaining words.
 */
import { expect, it } from 'vitest';
import { withoutData } from './crash-reports';

it.each([
  ['Payment is not open', 'Payment is not open'],
  ['GET https://shop.example/a?token=x failed', 'GET … failed'],
  ['ENOENT: /home/clara/Bilder/oma.jpg', 'ENOENT: …'],
  ["ENOENT: no such file, open '/home/clara/Urlaub mit Clara.jpg'", 'ENOENT: no such file, open …'],
  ['Cannot read C:\\Clara Muster\\Oma Erna.jpeg now', 'Cannot read … now'],
  [`Unexpected token 'H', "Hello\nClara"... is not valid JSON`, 'Unexpected token …... is not valid JSON'],
  ['order 2026108 of clara@example.com', 'order … of …'],
])('of "%s" is reported "%s"', (message, told) => expect(withoutData(message)).toBe(told));
