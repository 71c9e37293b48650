import type { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { filter, firstValueFrom } from 'rxjs';

/** Resolves once no dialog is open any more: questions come one after the other. */
export async function withoutDialogs(modals: NgbModal): Promise<void> {
  if (modals.hasOpenModals()) await firstValueFrom(modals.activeInstances.pipe(filter((dialogs) => !dialogs.length)));
}
