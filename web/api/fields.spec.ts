/*
 * Feeds values as the shop may send them to the field readers and compares the converted results,
 * including the defaults for missing ones.
 */
import { expect, it } from 'vitest';
import { listOf, maybe, oneOf, record, text, usually } from './fields';
import { address } from './records/account';

it('fills in a field that an older address lacks', () => {
  const saved = { ID: 7, FirstName: 'Oma', Company: null, IsDefaultBilling: '1', more: 'kept' };
  expect(listOf(address).read([saved])).toEqual([
    expect.objectContaining({ ID: '7', Company: '', Phone: '', gender: 'Neutral', IsDefaultBilling: 1, more: 'kept' }),
  ]);
});

// An empty text has no entries. Numbered keys are read in order and gaps are closed, so the entry
// with key 2 gets index 1.
it.each([
  ['reads an empty list that comes as a text', listOf(text), '', []],
  ['reads a list with numbered entries', listOf(text), { 0: 'a', 2: 'b' }, ['a', 'b']],
  ['keeps an unknown value', oneOf('Active', 'Inactive'), 'Archived', 'Archived'],
  ['fills in the usual value', usually, undefined, 'Yes'],
  ['leaves out a missing optional field', record({ name: text, note: maybe(text) }), { note: null }, { name: '' }],
])('%s', (_, field, came, read) => expect(field.read(came)).toEqual(read));
