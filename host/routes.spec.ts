/*
 * Checks the host's address functions by calling them directly with plain values. Each table row
 * holds the input and the expected result, and undefined stands for an address that is refused or
 * doesn't apply. The rows share no state, so their order doesn't matter.
 */
import { describe, expect, it } from 'vitest';
import { paymentReturn } from './payment-return';
import { leadsOutside, linkAmong, routeAddress, windowAddress } from './routes';

/**
 * Has no slash at the end, because `paymentReturn` compares it with a URL's origin and
 * `leadsOutside` adds the slash itself.
 */
const app = 'http://127.0.0.1:4000';

describe('addresses', () => {
  it.each([
    [undefined, '/'],
    ['cart', '/cart'],
    ['#cart', '/cart'],
    ['/#/cart', '/cart'],
    ['/cart', '/cart'],
  ])('the route %s is loaded as %s', (route, expected) => expect(routeAddress(app, route)).toBe(`${app}/#${expected}`));

  it.each([
    ['https://shop.example/a', 'https://shop.example/a'],
    ['cart', `${app}/#/cart`],
    ['httpless', `${app}/#/httpless`],
    ['file:///etc/passwd', undefined],
    [' FILE:///etc/passwd', undefined],
    ['https://', undefined],
  ])('finds the address of a new window for %s', (wanted, expected) =>
    expect(windowAddress(app, wanted)).toBe(expected),
  );

  // The result is decoded to "a+b&c" and encoded again, otherwise the "&" would cut it short. An
  // empty edition code matches no edition and falls back to "warenkorb".
  it.each([
    ['NRA-FR', 'https://pay.example/x?redirectResult=a%2Bb%26c', '/app/panier?redirectResult=a%2Bb%26c'],
    ['QY-AT', 'https://pay.example/?y=1&redirectResult=z', '/app/warenkorb?redirectResult=z'],
    ['', 'https://pay.example/?redirectResult=z', '/app/warenkorb?redirectResult=z'],
    ['NRA-FR', `${app}/?redirectResult=z`, undefined],
    ['NRA-FR', 'https://pay.example/?to=redirectResult', undefined],
  ])('recognises a return from payment: edition "%s", address %s', (edition, target, route) =>
    expect(paymentReturn(target, app, edition)).toBe(route && `${app}/#${route}`),
  );

  it.each([
    ['https://parcel.example/4711', true],
    ['mailto:hallo@example.com', true],
    [`${app}/#/app/fotos`, false],
    ['file:///etc/passwd', false],
    ['vlkde://open', false],
  ])('%s leads outside: %s', (url, isOutside) => expect(leadsOutside(url, app)).toBe(isOutside));

  it.each([
    [['--flag', 'vlkde://open', 'vlkde://second'], 'vlkde://open'],
    [['nrauk://open', 'vlkdestage://open', 'see vlkde://x'], undefined],
  ])('finds the link of its own edition among %j', (args, link) => expect(linkAmong(args, 'vlkde')).toBe(link));
});
