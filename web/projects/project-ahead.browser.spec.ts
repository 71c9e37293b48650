/*
 * Checks that ProjectAhead hands out the request started by begin only once, so that a second take
 * for the same address asks the shop again.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ProjectAhead } from './project-ahead';

it('loads a reopened project again, as it may have been saved since', async () => {
  const shop = new Proxy({}, { get: () => async () => ({ success: false }) });
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      { provide: DataService, useValue: shop },
      { provide: UserSessionService, useValue: { user: () => ({}), sessionEnd: () => null } },
    ],
  });
  const ahead = TestBed.inject(ProjectAhead);
  const address = { productCode: 'BOOK', albumCode: 'A' };
  ahead.begin(address);
  // Compares the promises themselves, not their answers: the first take returns the stored one and
  // forgets it.
  expect(ahead.take(address)).not.toBe(ahead.take(address));
});
