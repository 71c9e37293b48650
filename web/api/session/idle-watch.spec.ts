/*
 * Checks when activity ends a session, renews the stored time or changes nothing.
 */
import { expect, it } from 'vitest';
import { activityAt } from './idle-watch';

const now = Date.parse('2026-06-01T12:00:00Z');

// The first two gaps are 366 and 364 days, on either side of the limit of 365.
it.each([
  ['a year ago: the session is over', '2025-05-31T12:00:00Z', 'session-over'],
  ['almost a year ago, as the computer slept', '2025-06-02T12:00:00Z', 'stamp'],
  ['a moment ago', '2026-06-01T11:59:50Z', 'nothing'],
  ['in the future, as the clock was set back', '2026-06-01T13:00:00Z', 'stamp'],
  ['no time stored', null, 'stamp'],
  ['an unreadable time', 'yesterday', 'stamp'],
])('interprets the last activity: %s', (_, lastActivity, expected) =>
  expect(activityAt(now, lastActivity)).toBe(expected),
);
