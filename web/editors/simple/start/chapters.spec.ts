/*
 * Checks which chapters and photos `Chapters` hands on.
 */
import { signal } from '@angular/core';
import { expect, it } from 'vitest';
import { testPhoto } from '#web/document/testing';
import { Chapters } from './chapters';

it('lists only the photos that the customer has put into chapters, so that later ones join the others', () => {
  const chapters = new Chapters(signal(['PHOTO_1', 'PHOTO_2', 'PHOTO_3'].map((image) => testPhoto(image))));
  chapters.add();
  const { id } = chapters.all()[0]!;
  chapters.rename(id, 'Norwegen ');
  chapters.move(['PHOTO_2'], id);
  // The title has lost its trailing space. `PHOTO_1` and `PHOTO_3` are in the group with the empty
  // id, which `made` leaves out.
  expect(chapters.made()).toEqual([{ title: 'Norwegen', images: ['PHOTO_2'] }]);
});
