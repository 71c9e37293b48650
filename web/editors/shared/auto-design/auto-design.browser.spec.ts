import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import type { Wish } from '#web/document/layout/automatic/choosing/choose';
import { newProject } from '#web/document/new-project';
import { testContext, testPhoto } from '#web/document/testing';
import { testSession } from '../testing';
import { bookOf } from './auto-design';
import { DesignMemory } from './design-memory';
import { beginWizard } from './wizard-state';

it('leaves a photo that the customer has removed out of every design until it is taken back', async () => {
  const context = testContext('PHOTOBOOK');
  const photos = ['PHOTO1', 'PHOTO2', 'PHOTO3'].map((image) => testPhoto(image, { analysis: { phash: image } }));
  const placed = signal<ReadonlyMap<string, number>>(new Map());
  const memory = new DesignMemory();
  const session = testSession({
    context: () => context,
    editor: { project: () => newProject(context) },
    get: () => memory,
    layouts: () => undefined,
    pageCount: () => 24,
    photos: { of: () => photos, uses: placed, updateAll: () => undefined },
    product: () => context.product,
    wish: signal<Wish>({}),
  });
  const openWizard = () => TestBed.runInInjectionContext(() => beginWizard(session));
  const designed = async () => (await bookOf(session))!.photos.map(({ Image }) => Image);

  openWizard().remove(photos[0]!, photos[1]!);
  expect(openWizard().photos()).toEqual([photos[2]]);
  expect(await designed()).toEqual(['PHOTO3']);
  openWizard().takeBack([photos[0]!]);
  expect(await designed()).toEqual(['PHOTO1', 'PHOTO3']);
  // The customer has put the other photo on a page by hand.
  placed.set(new Map([['PHOTO2', 1]]));
  openWizard();
  expect(await designed()).toEqual(['PHOTO1', 'PHOTO2', 'PHOTO3']);
});
