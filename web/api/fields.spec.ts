import { expect, it } from 'vitest';
import { listOf, maybe, oneOf, record, text, usually } from './fields';
import { address } from './records/account';

it('an address that was saved before a field came has that field, too', () => {
  const saved = { ID: 7, FirstName: 'Oma', Company: null, IsDefaultBilling: '1', more: 'kept' };
  expect(listOf(address).read([saved])).toEqual([
    expect.objectContaining({ ID: '7', Company: '', Phone: '', gender: 'Neutral', IsDefaultBilling: 1, more: 'kept' }),
  ]);
});

it.each([
  ['a list without entries comes as a text', listOf(text), '', []],
  ['a list whose entries have numbers', listOf(text), { 0: 'a', 2: 'b' }, ['a', 'b']],
  ['a word that is new stays', oneOf('Active', 'Inactive'), 'Archived', 'Archived'],
  ['what is usually so', usually, undefined, 'Yes'],
  ['what may be missing stays missing', record({ name: text, note: maybe(text) }), { note: null }, { name: '' }],
])('%s', (_, field, came, read) => expect(field.read(came)).toEqual(read));
