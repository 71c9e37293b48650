/*
 * Feeds replies, nested as the service sends them, to the caption parser and compares the title
 * alone; undefined means that the whole reply was rejected.
 */
import { expect, it } from 'vitest';
import { parseCaption } from './captions';

const answer = (text: unknown) => ({ candidates: [{ content: { parts: [{ text }] } }] });
const caption = (title: unknown, body: unknown = 'Am Strand.') => JSON.stringify({ title, body });

// Seven words exceed the limit of six and are rejoined with single spaces; two words keep their
// inner spacing.
it.each([
  ['inside a code block', answer('```JSON\n' + caption('Ferien') + '\n```'), 'Ferien'],
  [
    'shortened, with single spaces',
    answer(caption('one two  three four five six seven')),
    'one two three four five six',
  ],
  ['with its spaces, if it is short enough', answer(caption(' one  two ')), 'one  two'],
  ['no body', answer(caption('Ferien', ' ')), undefined],
  ['a number', answer(caption(7)), undefined],
  ['no object', answer('null'), undefined],
  ['no JSON', answer('Ferien'), undefined],
  ['refused', { error: 'quota' }, undefined],
])('reads captions: %s', (_, reply, title) => expect(parseCaption(reply)?.title).toBe(title));
