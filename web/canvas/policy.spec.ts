/*
 * Runs the same check once for each of four policies: on a photo book, the spine text can be
 * selected, but neither moved nor resized.
 */
import { expect, it } from 'vitest';
import { SPINE_TEXT } from '#web/document/project';
import { testText } from '#web/document/testing';
import { easyPolicy, instantPolicy, proPolicy, simplePolicy } from './policy';

it.each(Object.entries({ easyPolicy, instantPolicy, proPolicy, simplePolicy }))(
  'keeps the spine text in place: %s',
  (_, policy) => {
    const text = { ...testText('Norwegen'), name: SPINE_TEXT };
    expect(policy.handling(text, { preview: 'PHOTOBOOK' })).toMatchObject({ select: true, move: false, resize: false });
  },
);
