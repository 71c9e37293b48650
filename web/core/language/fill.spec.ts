/*
 * Checks that `fill` works in a single pass, so an inserted "%d" stays, and that placeholders
 * without a value remain.
 */
import { expect, it } from 'vitest';
import { fill } from './fill';

it.each([
  ['%d photos (%e used)', { d: 3, e: 0 }, '3 photos (0 used)'],
  ['Hello {{value1}} and {{ value2 }}', { value1: 'A', value2: '%d' }, 'Hello A and %d'],
  ['100%, %d left', {}, '100%, %d left'],
])('fills in the values of "%s"', (text, values, expected) => expect(fill(text, values)).toBe(expected));
