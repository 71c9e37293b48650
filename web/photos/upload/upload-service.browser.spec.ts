/*
 * Checks with a stubbed shop and session that the upload service reports an album as busy while
 * its files are being read, and no longer afterwards.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { UploadService } from './upload-service';

it('marks an album as busy as soon as files are chosen for it', async () => {
  TestBed.configureTestingModule({
    providers: [
      { provide: DataService, useValue: {} },
      { provide: UserSessionService, useValue: { user: () => null, uploadingStatus: () => {} } },
    ],
  });
  const uploads = TestBed.inject(UploadService);
  // Not awaited yet, because the album must be busy before the first file is read. The text isn't
  // a picture, so the file is returned as unreadable.
  const taken = uploads.take([new File(['no photo'], 'a.jpg', { type: 'image/jpeg' })], { albumCode: 'book' });
  expect([uploads.isAnyBusy(), uploads.isBusyWith('book'), uploads.isBusyWith('other')]).toEqual([true, true, false]);
  expect(await taken).toHaveLength(1);
  expect(uploads.isAnyBusy()).toBe(false);
});
