import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, test } from 'vitest';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Editor } from '#web/canvas/editor';
import { proPolicy } from '#web/canvas/policy';
import { testContext, testProject } from '#web/document/testing';
import { KeptPhotos } from '#web/photos/kept-photos';
import { PhotoStore } from '#web/photos/photo-store';
import { UploadService } from '#web/photos/upload/upload-service';
import type { Arrival } from '../editor-kind';
import { ProjectSession } from '../project-session';
import { testSession } from '../testing';
import { PhotoIntake } from './photo-intake';
import { ProjectPhotos } from './project-photos';

/** More files than are read at once. */
async function photoFiles(count: number): Promise<readonly File[]> {
  const canvas = new OffscreenCanvas(30, 20);
  // Called for its effect only: some browsers refuse to convert a canvas that never had a context.
  canvas.getContext('2d');
  const photo = await canvas.convertToBlob({ type: 'image/jpeg' });
  return Array.from({ length: count }, (_, index) => new File([photo], `${index}.jpg`, { type: 'image/jpeg' }));
}

test('adds photos once that are chosen again while they are being read, and continues once for all', async () => {
  // Collects the number of photos in each call of `onPhotosAdded`, so its length tells how often
  // the intake continued.
  const followed: number[] = [];
  const context = testContext('PHOTOBOOK', { albumCode: 'book' });
  const editor = new Editor(context, proPolicy);
  editor.open(testProject(context.product, [], []));
  TestBed.configureTestingModule({
    providers: [
      PhotoIntake,
      ProjectPhotos,
      { provide: DataService, useValue: {} },
      { provide: UserSessionService, useValue: { user: () => null, uploadingStatus: () => {} } },
      { provide: KeptPhotos, useValue: { destination: () => undefined } },
      {
        provide: ProjectSession,
        useFactory: () =>
          testSession({
            editor,
            context: editor.context,
            product: signal(context.product),
            albumCode: signal('book'),
            photos: new PhotoStore(editor.project),
            uploads: TestBed.inject(UploadService),
            isUploading: () => true,
            toasts: { info: () => {} },
            modals: { hasOpenModals: () => false },
            kind: {
              // `knowsPhotosByTime` is left out, so the intake can't compare photos by their data
              // and has to recognise the `File` objects themselves.
              onPhotosAdded: (_: unknown, { chosen }: Arrival) => followed.push(chosen.length),
            },
          }),
      },
    ],
  });
  const intake = TestBed.inject(PhotoIntake);
  const files = await photoFiles(40);
  // Both calls start before any file is read, so neither can filter out the 30 shared files at the
  // beginning. They have to be noticed during reading, and only the call that ends last may
  // continue.
  await Promise.all([intake.take(files.slice(0, 30)), intake.take(files)]);
  // Stops the service directly. `stopUpload` of the intake would also take the photos out of the
  // project.
  TestBed.inject(UploadService).stop('book');
  expect(editor.project().photos).toHaveLength(40);
  // Continuing after each selection would give two entries instead of a single 40.
  expect(followed).toEqual([40]);
});
