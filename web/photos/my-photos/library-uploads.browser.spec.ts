/*
 * Checks that failed photos stay with their own customer when two customers take turns in one
 * window. The real LibraryUploads runs against a fake session, whose signals the test changes, and
 * a fake upload service that reports one failed photo per call.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Toasts } from '#web/core/toasts';
import type { PhotoRecord } from '#web/document/photo-record';
import { PhotoLibrary } from '../library/photo-library';
import { UploadService } from '../upload/upload-service';
import { LibraryUploads } from './library-uploads';

it("shows a customer's photos that failed to nobody else, and again when the customer comes back", async () => {
  sessionStorage.clear();
  const owner = signal<{ userId: string } | null>({ userId: 'karl' });
  const turn = signal(0);
  const signIn = (userId: string) => {
    owner.set(null);
    // The new turn gives the signed-out window a fresh code, which felix takes over, while karl
    // later gets his earlier one back.
    turn.update((count) => count + 1);
    TestBed.tick();
    owner.set({ userId });
    TestBed.tick();
  };
  const ensureSession = async () => ({ success: true });
  type Taken = (photos: readonly PhotoRecord[]) => void;
  const take = async (_: unknown, { albumCode }: { albumCode: string }, arrived: Taken) => {
    // The photo has to be failed, since forget() would remove a finished one when the turn
    // changes.
    arrived([{ Image: `PHOTO_${owner()!.userId}`, albumCode, upload: 'failed' } as PhotoRecord]);
    return [];
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: DataService, useValue: {} },
      { provide: PhotoLibrary, useValue: {} },
      { provide: Toasts, useValue: {} },
      { provide: UserSessionService, useValue: { owner, turn, ensureSession } },
      { provide: UploadService, useValue: { take, follow: () => {}, isBusyWith: () => false } },
    ],
  });
  const uploads = TestBed.inject(LibraryUploads);
  const names = () => uploads.photos().map(({ Image }) => Image);
  const upload = () => uploads.take([new File(['x'], 'a.jpg')]);
  // Runs the effects while karl is signed in, which notes his code under his name.
  TestBed.tick();
  await upload();
  expect(names()).toEqual(['PHOTO_karl']);
  signIn('felix');
  expect(names()).toEqual([]);
  await upload();
  signIn('karl');
  expect(names()).toEqual(['PHOTO_karl']);
});
