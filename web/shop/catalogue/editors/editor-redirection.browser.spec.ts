import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { NgbConfig } from '@ng-bootstrap/ng-bootstrap';
import { provideTranslateService } from '@ngx-translate/core';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Toasts } from '#web/core/toasts';
import { testPhoto } from '#web/document/testing';
import { KeptPhotos } from '#web/photos/kept-photos';
import { EditorRedirectionService } from './editor-redirection-service';

const offered = (availableEditors: object) => ({ success: true, data: { availableEditors, Preview: 'PHOTOBOOK' } });
const shop = {
  getAvailableEditor: vi.fn(),
  getOtp: vi.fn(async () => ({ success: true, otp: 'once' })),
  saveCurrentProjectName: vi.fn(async () => ({ success: true })),
  setAlbumImage: vi.fn(async () => ({ success: true })),
};
/**
 * No photos are kept by default, so a new project is opened without being saved first.
 */
const kept = { photos: vi.fn(() => [] as unknown[]), destination: { set: vi.fn() }, fitInProject: async () => true };
const session = { ensureSession: vi.fn(async () => ({ success: true })), user: () => undefined };
const navigate = vi.fn(async () => true);
const error = vi.fn();

beforeEach(() => {
  // Clears the recorded calls but keeps the implementations. A value set with `mockResolvedValue`
  // or `mockReturnValue` therefore lasts into later tests until it is replaced.
  vi.clearAllMocks();
  // The service passes no width, so the editors are chosen by this global. At 1440 neither the
  // easy editor nor the rules for phones come into play.
  vi.stubGlobal('innerWidth', 1440);
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideRouter(['pro', 'lite'].map((word) => ({ path: `${word}/:productCode/:projectId`, children: [] }))),
      provideTranslateService(),
      { provide: DataService, useValue: shop },
      { provide: UserSessionService, useValue: session },
      { provide: Toasts, useValue: { error } },
      { provide: KeptPhotos, useValue: kept },
    ],
  });
  // Only `navigate` is replaced. `navigateByUrl` still works, and a test below uses it to leave
  // the page.
  TestBed.inject(Router).navigate = navigate as never;
  // Without animation a closed dialog is gone at once, so the cards can be counted right after the
  // outcome.
  TestBed.inject(NgbConfig).animation = false;
});

afterEach(() => vi.unstubAllGlobals());

const open = () => TestBed.inject(EditorRedirectionService).openEditor({ productCode: 'PB' });
const cards = () => [...document.querySelectorAll<HTMLElement>('app-option-editor-modal section')];

it('lets the customer choose one of the available editors', async () => {
  shop.getAvailableEditor.mockResolvedValue(offered({ 'VIREO-PRO': true, 'VIREO-INSTANT': true, 'VIREO-LITE': true }));
  const outcome = open();
  // Three editors are available, but the simple one has no route here, which leaves the instant
  // and the pro editor.
  await expect.poll(() => cards().length).toBe(2);
  // A second press doesn't ask twice.
  expect(await open()).toBe('cancelled');
  // The cards follow the order of the editors, instant before pro, so the second one opens `/pro`.
  cards()[1]!.querySelector('button')!.click();
  expect(await outcome).toBe('opened');
  expect(navigate).toHaveBeenCalledExactlyOnceWith(['/pro', 'PB', expect.any(String)], {
    queryParams: { sessionId: 'once' },
  });
  expect(cards()).toHaveLength(0);
});

it('opens nothing once the customer has gone to another page, but what is chosen there', async () => {
  let answer!: (reply: unknown) => void;
  // Holds back the first answer, so that the first request is still waiting when the page changes.
  // The second request then gets the answer set below.
  shop.getAvailableEditor.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const outcome = open();
  await TestBed.inject(Router).navigateByUrl('/pro/OTHER/project');
  shop.getAvailableEditor.mockResolvedValue(offered({ 'VIREO-PRO': true }));
  // The first request no longer counts as waiting after the navigation, so it doesn't block this
  // one.
  expect(await open()).toBe('opened');
  answer(offered({ 'VIREO-PRO': true }));
  expect(await outcome).toBe('cancelled');
  expect(navigate).toHaveBeenCalledOnce();
});

it('starts a new project with the photos from the library, and leaves existing projects alone', async () => {
  shop.getAvailableEditor.mockResolvedValue(offered({ 'VIREO-PRO': true }));
  kept.photos.mockReturnValue([testPhoto('b'), testPhoto('a')]);
  const editors = TestBed.inject(EditorRedirectionService);
  // An album code marks an existing project, so the kept photos are neither saved into it nor
  // assigned to it.
  await editors.openEditor({ productCode: 'PB', albumCode: 'old' });
  expect(shop.saveCurrentProjectName).not.toHaveBeenCalled();
  await editors.openEditor({ productCode: 'PB' });
  expect(shop.saveCurrentProjectName).toHaveBeenCalledWith(
    expect.objectContaining({ projectImages: 'b,a', albumName: expect.stringMatching(/^\d\d.\d\d.\d{4}$/) as string }),
  );
  expect(kept.destination.set).toHaveBeenCalledExactlyOnceWith(expect.any(String));
  // Restores the default, because the clearing before each test would leave the two photos in
  // place.
  kept.photos.mockReturnValue([]);
});

// The simple editor is available in the first case but has no route, so no choice remains. A
// missing session is reported only when the chosen editor is about to open.
it.each([
  ['no editor', offered({ 'VIREO-LITE': true }), true, 'web.editor_unavailable_subtitle'],
  ['a refusal of the shop', { success: false, message: 'Nein' }, true, 'Nein'],
  ['no session', offered({ 'VIREO-PRO': true }), false, 'web.shop_silent'],
])('says why no editor opens: %s', async (_, reply, success, message) => {
  shop.getAvailableEditor.mockResolvedValue(reply);
  session.ensureSession.mockResolvedValue({ success });
  expect(await open()).toBe('refused');
  expect(error).toHaveBeenCalledExactlyOnceWith(message);
  expect(navigate).not.toHaveBeenCalled();
});
