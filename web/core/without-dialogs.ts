import type { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { filter, firstValueFrom } from 'rxjs';

/**
 * Resolves once no dialog is open any more. Questions come one after the other: what follows from the last answer is asked
 * first, and of several who wait each waits for those before.
 */
export async function withoutDialogs(modals: NgbModal): Promise<void> {
  do {
    if (modals.hasOpenModals()) await firstValueFrom(modals.activeInstances.pipe(filter((dialogs) => !dialogs.length)));
    await new Promise((resolve) => setTimeout(resolve));
  } while (modals.hasOpenModals());
}
