/*
 * Checks which photos survive changes between smaller and larger layouts, reading the slots as a
 * string with a dash for an empty one.
 */
import { expect, it } from 'vitest';
import type { Layout } from '#web/document/layout/layout-index';
import type { PhotoRecord } from '#web/document/photo-record';
import { SlotPhotos } from './slot-photos';

it('brings photos back that had no slot in another layout, except those that were put elsewhere', () => {
  const layout = (photoCount: number) => ({ photoCount }) as Layout;
  const photos = ['a', 'b', 'c', 'd'].map((Image) => ({ Image }) as PhotoRecord);
  const choice = new SlotPhotos(layout(4), photos);
  const shown = () =>
    choice
      .now()
      .photos.map((photo) => photo?.Image ?? '-')
      .join('');
  choice.useLayout(layout(2));
  expect([shown(), choice.withoutSlot().length]).toEqual(['ab', 2]);
  choice.useLayout(layout(4));
  expect([shown(), choice.withoutSlot().length]).toEqual(['abcd', 0]);
  choice.useLayout(layout(1));
  // Photo c replaces a, which no list holds any longer. Only b and d still lack a slot, so four
  // slots then receive c, b, d and nothing.
  choice.put(photos[2], 0);
  choice.useLayout(layout(4));
  expect(shown()).toBe('cbd-');
});
