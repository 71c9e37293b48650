/*
 * Each row lays a few fields over a desktop browser on Linux and passes the merged device to
 * getPlatformForPayload, so the real navigator and screen play no part.
 */
import { expect, it } from 'vitest';
import { type Device, getPlatformForPayload } from './platform';

const browser: Device = {
  isDesktopProgram: false,
  userAgent: 'Mozilla/5.0 (X11; Linux x86_64)',
  touchPoints: 0,
  screen: [1920, 1080],
  innerWidth: 1280,
};
/**
 * In a browser, a width of 500 would give WebMobile.
 */
const program = { isDesktopProgram: true, innerWidth: 500 };
/**
 * The shorter side, 768, is just enough for a tablet. With 1367 as the longer side, one over the
 * limit, innerWidth decides instead.
 */
const tablet = { userAgent: 'Mozilla/5.0 (iPad)', screen: [1024, 768] as const };

it.each<[string, Partial<Device>, string | undefined]>([
  ['program on macOS, in any width', { ...program, userAgent: 'Macintosh; Intel Mac OS X' }, 'DesktopMac'],
  ['program on an unknown system', { ...program, userAgent: 'Haiku' }, undefined],
  ['tablet', tablet, 'WebTab'],
  ['tablet with a screen like a computer', { ...tablet, screen: [1367, 1024] }, 'WebDesktop'],
  ['Android with touch', { userAgent: 'Android 14', touchPoints: 5, screen: [800, 1280] }, 'WebTab'],
  ['narrow window', { innerWidth: 767 }, 'WebMobile'],
  ['window that is just wide enough', { innerWidth: 768 }, 'WebDesktop'],
])('names the platform: %s', (_, device, expected) =>
  expect(getPlatformForPayload({ ...browser, ...device })).toBe(expected),
);
