import type { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { filter, firstValueFrom } from 'rxjs';

/** Resolves once no dialog is open any more: questions come one after the other, also those that come at this moment. */
export async function withoutDialogs(modals: NgbModal): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve));
  if (modals.hasOpenModals()) await firstValueFrom(modals.activeInstances.pipe(filter((dialogs) => !dialogs.length)));
}
