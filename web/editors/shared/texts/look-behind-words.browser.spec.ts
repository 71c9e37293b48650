/*
 * One test runs the effect on a real Editor and PhotoStore that hold a black photo and a grey
 * caption, then makes the photo fill the page. It follows the caption's colour through the
 * recolouring, one undo and one redo.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, test } from 'vitest';
import { Editor } from '#web/canvas/editor';
import { proPolicy } from '#web/canvas/policy';
import type { Text } from '#web/document/project';
import { testContext, testHolder, testPhoto, testProject, testText } from '#web/document/testing';
import { PhotoStore } from '#web/photos/photo-store';
import { setFitToPageImage } from '../photos/photo-tools';
import { testSession } from '../testing';
import { lookBehindWords } from './look-behind-words';

test('makes a caption readable on a dark photo that now fills its page, until that is undone', async () => {
  const night = document.createElement('canvas');
  // A canvas context fills with opaque black unless told otherwise, so this gives a dark picture.
  night.getContext('2d')!.fillRect(0, 0, night.width, night.height);
  const photos = new PhotoStore();
  photos.put(testPhoto('PHOTO_1', { localUrl: night.toDataURL() }));
  const context = { ...testContext('WALLCALENDAR'), photo: (image: string) => photos.photo(image) };
  const editor = new Editor(context, proPolicy);
  const photo = testHolder({ currentImageName: 'PHOTO_1', imageWidth: 6, imageHeight: 4 });
  editor.open(testProject(context.product, [photo, testText('Waffeln', { top: 12, fill: '#333333' })]));
  editor.selection.set([photo.elementId]);
  const session = testSession({
    editor,
    photos,
    context: editor.context,
    product: signal(context.product),
    pictures: { address: ({ localUrl }: { localUrl: string }) => localUrl },
  });
  session.view.hasShown.set(true);
  TestBed.runInInjectionContext(() => lookBehindWords(session));
  // This first run stores the project as the former state. Without it the next run would have
  // nothing to compare with, and the caption would keep its colour.
  TestBed.tick();
  const colour = () => (editor.project().pages[0]!.objects.at(-1) as Text).fill;

  setFitToPageImage(session);
  TestBed.tick();
  // The photo is analysed asynchronously, so the colour has to be polled.
  await expect.poll(colour).toBe('#ffffff');
  editor.history.undo();
  // A single undo must restore the grey, so the recolouring can't be a history step of its own.
  expect(colour()).toBe('#333333');
  editor.history.redo();
  expect(colour()).toBe('#ffffff');
});
