/*
 * Checks which action the create button gets for a product in each place the customer can be.
 * Every row changes one part of a product that can be ordered and designed everywhere, so the
 * result depends on that part and the place.
 */
import { expect, it } from 'vitest';
import { createAction } from './create-action';

/**
 * Phones are off by default; rows about phones switch iOS on themselves.
 */
const clients = (Online: boolean, Offline: boolean) => ({ Online, Offline, iOS: false, Android: false });
const made = { status: 'Yes', isRenderable: 'Yes', availableClients: clients(true, true) } as const;

// The expected action comes first, to make the test names readable. With only Offline set, the
// program opens the editor, a browser leads to the program and a phone to a computer.
it.each([
  ['editor', 'a product to design', made, 'program'],
  ['cart', 'nothing to design', { ...made, isRenderable: 'No' }, 'program'],
  ['none', 'discontinued', { ...made, status: 'Notavailable' }, 'program'],
  ['website', 'only for the website', { ...made, availableClients: clients(true, false) }, 'program'],
  ['editor', 'only for the program, inside it', { ...made, availableClients: clients(false, true) }, 'program'],
  ['program', 'only for the program, in a browser', { ...made, availableClients: clients(false, true) }, 'browser'],
  [
    'editor',
    'only for phones, on a phone',
    { ...made, availableClients: { ...clients(false, true), iOS: true } },
    'phone',
  ],
  ['phone', 'only for phones', { ...made, availableClients: { ...clients(false, false), iOS: true } }, 'program'],
  ['computer', 'for the program, on a phone', { ...made, availableClients: clients(false, true) }, 'phone'],
  ['none', 'nowhere', { ...made, availableClients: clients(false, false) }, 'browser'],
] as const)('the create button leads to %s: %s', (expected, _, detail, place) =>
  expect(createAction(detail, place)).toBe(expected),
);
