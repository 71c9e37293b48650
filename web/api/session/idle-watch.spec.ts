import { expect, it } from 'vitest';
import { activityAt } from './idle-watch';

const now = Date.parse('2026-06-01T12:00:00Z');

it.each([
  ['a year away: the session is over', '2025-05-31T12:00:00Z', 'session-over'],
  ['the computer slept for months', '2025-06-02T12:00:00Z', 'stamp'],
  ['a moment ago', '2026-06-01T11:59:50Z', 'nothing'],
  ['the clock was put back', '2026-06-01T13:00:00Z', 'stamp'],
  ['no time yet', null, 'stamp'],
  ['a time that nobody can read', 'yesterday', 'stamp'],
])('reads the last activity: %s', (_, lastActivity, expected) => expect(activityAt(now, lastActivity)).toBe(expected));
