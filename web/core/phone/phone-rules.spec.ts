/*
 * Examples for the rules of the phone app: photo access, picked files, the way back, the payment
 * browser and file types. The functions take plain values, so no phone or shell is needed here.
 */
import { expect, it } from 'vitest';
import { backStep, browserOptions, choosesPhotos, pickedFile, leftBy, parentPage, photoAccess } from './phone-rules';
import type { PermissionState } from './phone-shell';

// One usable permission is enough, even beside a denied one. An empty list counts as refused.
it.each<[PermissionState[], string]>([
  [['limited'], 'allowed'],
  [['denied', 'granted'], 'allowed'],
  [['denied', 'prompt-with-rationale'], 'askable'],
  [['denied', 'denied'], 'refused'],
  [[], 'refused'],
])('photo permissions %j: %s', (states, access) => expect(photoAccess(states)).toBe(access));

it.each(['aGk=', 'data:image/png;base64,aGk='])('decodes the picked image %s', async (data) => {
  const file = pickedFile({ name: 'a.png', type: 'image/png', data });
  expect([file.name, file.type, await file.text()]).toEqual(['a.png', 'image/png', 'hi']);
});

// Having a history isn't enough to go to the previous page: after `/app/mycart` or
// `/app/warenkorb` the step leads up instead.
it.each<[string, boolean, string | undefined, string]>([
  ['/', true, '/app/konto', 'exit'],
  ['/app/konto', true, '/app/fotos', 'previous'],
  ['/app/konto', true, '/app/mycart', 'up'],
  ['/app/warenkorb/danke/12', true, '/app/warenkorb?redirectResult=x', 'up'],
  ['/app/konto', false, '/app/fotos', 'up'],
])('back from %s (history: %s, before: %s): %s', (route, canGoBack, previous, step) =>
  expect(backStep(route, canGoBack, previous)).toBe(step),
);

it.each([
  ['/app/warenkorb/danke/12?x=/1', '/app/warenkorb/danke'],
  ['/app/konto', '/'],
  ['/pro/PB/5', '/'],
])('the page above %s is %s', (route, above) => expect(parentPage(route)).toBe(above));

// Without a key, `key && …` is undefined, so the row expects that nothing was left. A bare
// `isMigratedFromOld` counts as "true".
it.each<[string, string | undefined, string?]>([
  ['https://pay.example/?redirectResult=x', 'MOBILEAPP_REDIRECTURL', 'https://pay.example/?redirectResult=x'],
  ['https://pay.example/?isMigratedFromOld=false', 'isMigratedFromOld', 'false'],
  ['https://www.old.example/?isMigratedFromOld', 'isMigratedFromOld', 'true'],
  ['https://www.old.example/', undefined],
  ['no address', undefined],
])('reads the result of the payment browser at %s: %s', (address, key, value) =>
  expect(leftBy(address)).toEqual(key && { key, value }),
);

it.each([
  ['https://transfer.old.example/step', undefined],
  ['https://www.old.example/', { key: 'isMigratedFromOld', value: 'true' }],
])('reads the result of an account transfer at %s: %o', (address, left) => expect(leftBy(address, true)).toEqual(left));

// The "&" within the value must become "%26", or the provider would read "1&2" as two fields. The
// title falls back to the address.
it('encodes a payment form for the provider', () => {
  const sent = browserOptions({ url: 'https://pay.example', method: 'POST', data: { a: '1&2' } });
  expect(sent).toMatchObject({ title: 'https://pay.example', body: 'a=1%262', toolbar: 'compact' });
});

// A single type that isn't a photo, such as ".pdf", keeps the gallery closed, and so does an empty
// list.
it.each([
  ['.jpg,.jpeg,.heic,.heif', true],
  ['image/*', true],
  ['.jpg,.png,.cr2', true],
  ['.jpg,.jpeg,.png,.pdf', false],
  ['', false],
])('opens the gallery for the file types %s: %s', (accept, expected) => expect(choosesPhotos(accept)).toBe(expected));
