import type { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { filter, firstValueFrom } from 'rxjs';

/** Resolves once no dialog is open. Questions that follow from the last answer come first, and callers take turns. */
export async function withoutDialogs(modals: NgbModal): Promise<void> {
  do {
    if (modals.hasOpenModals()) await firstValueFrom(modals.activeInstances.pipe(filter((dialogs) => !dialogs.length)));
    await new Promise((resolve) => setTimeout(resolve));
  } while (modals.hasOpenModals());
}
