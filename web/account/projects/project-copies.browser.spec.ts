/*
 * Checks that ProjectCopies opens at most one name dialog for two overlapping requests, and none
 * once the customer has left the page. The test holds back the product reply, so both requests
 * start and the page can change while the first is still being prepared. The stubbed dialog closes
 * as if cancelled, so no copy is made and no editor opens.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, it, vi } from 'vitest';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { DOORS } from '#web/core/doors';
import { type CopySource, ProjectCopies } from './project-copies';

it.each([
  ['only once, however often the customer asks for a copy', '/projects', 1],
  ['not on another page', '/other', 0],
])('asks for the name of a copy %s', async (_, page, expected) => {
  let answer!: (reply: unknown) => void;
  const products = new Promise((resolve) => (answer = resolve));
  // The rejected promise is created only when the dialog opens, where `openNameDialog` catches it.
  // Created earlier, it would stay unhandled in the case without a dialog.
  const openDialog = vi.fn(() => ({ componentInstance: { question: { set: vi.fn() } }, result: Promise.reject() }));
  // Below 576 pixels, `copy` would refuse before preparing anything.
  vi.stubGlobal('innerWidth', 1440);
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideRouter(['projects', 'other'].map((path) => ({ path, children: [] }))),
      provideTranslateService(),
      { provide: DataService, useValue: { getProductsByConversionGroup: () => products } },
      { provide: UserSessionService, useValue: { user: () => undefined } },
      { provide: DOORS, useValue: {} },
      { provide: NgbModal, useValue: { open: openDialog } },
    ],
  });
  const [copies, router] = [TestBed.inject(ProjectCopies), TestBed.inject(Router)];
  await router.navigateByUrl('/projects');
  const source = { albumCode: 'A', productCode: 'PB', name: 'Norway', productStatus: 'Yes' } as CopySource;
  const words = { title: '', label: '', cancel: '', ok: '' };
  // The first call sets `preparing` before it first waits, so the second returns at once.
  const copying = [copies.copy(source, words), copies.copy(source, words)];
  // Must come before the reply, because `copy` checks the page as soon as the products are there.
  await router.navigateByUrl(page);
  answer({ success: true, data: '' });
  await Promise.all(copying);
  expect(openDialog).toHaveBeenCalledTimes(expected);
  vi.unstubAllGlobals();
});
