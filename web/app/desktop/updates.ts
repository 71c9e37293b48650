import { inject, Injectable, signal } from '@angular/core';
import { NgbModal, type NgbModalRef } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { SHOP_TEXTS } from '#web/core/language/texts';
import { getPlatformForPayload } from '#web/core/platform';
import { Toasts } from '#web/core/toasts';
import { withoutDialogs } from '#web/core/without-dialogs';
import { Leaving } from '../leave-guard';
import { UpdateDialog } from './update-dialog';
import { stateOfCheck, type UpdateAction, updateRequests, type UpdateState } from './update-state';

/** How long the dialog announces the restart. The host installs the update after the same time. */
const restartMs = 3000;

/** Asks the shop whether this version is still supported, and guides the customer through an update. */
@Injectable({ providedIn: 'root' })
export class DesktopUpdates {
  private readonly shop = inject(DataService);
  private readonly modals = inject(NgbModal);
  private readonly texts = inject(SHOP_TEXTS);
  private readonly toasts = inject(Toasts);
  private readonly leaving = inject(Leaving);
  private readonly bridge = window.desktopBridge!;
  private dialog?: NgbModalRef;
  private readonly state = signal<UpdateState>({ step: 'checking' });

  constructor() {
    const { bridge, state } = this;
    bridge.onUpdateProgress((progress) => state.set({ step: 'downloading', progress }));
    bridge.onUpdateError(() => state.set({ step: 'failed' }));
    bridge.onCheckForUpdates((result) => state.update((current) => stateOfCheck(result) ?? current));
    bridge.onUpdateComplete(({ version, UserInitiatedUpdate }) => {
      state.set({ step: 'downloaded', version });
      if (!UserInitiatedUpdate) setTimeout(() => this.dialog?.close(), restartMs);
      else if (!this.dialog) void this.offerAgain(version);
    });
  }

  /** Asks when to install the update if the customer closed the dialog to continue working during the download. */
  private async offerAgain(version: string): Promise<void> {
    await withoutDialogs(this.modals);
    this.open({ step: 'downloaded', version }, false);
  }

  async checkAppInstalledVersion(isAskedFor = false): Promise<void> {
    await this.texts;
    const appVersion = await this.bridge.getAppVersion();
    const reply = await this.shop.getLatesApptVersion({ deviceType: getPlatformForPayload() ?? '', appVersion });
    if (!reply.success) {
      if (isAskedFor) this.toasts.error(problemOf(reply));
      return;
    }
    if (reply.data) {
      if (isAskedFor) {
        // The dialog replaces all others, which may hold unsaved work.
        if (!(await this.leaving.mayLeave(null, true))) return;
        this.open({ step: 'checking' }, false);
      }
      this.bridge.startUpdateDownload(isAskedFor ? updateRequests.check : updateRequests.background);
    } else if (!isAskedFor) {
      this.open({ step: 'outdated' }, true);
    }
  }

  private act(does: UpdateAction): void {
    if (does === 'close') return this.dialog?.dismiss();
    this.state.set(does === 'check' ? { step: 'checking' } : { step: 'downloading' });
    this.bridge.startUpdateDownload(updateRequests[does]);
  }

  private open(state: UpdateState, isMandatory: boolean): void {
    if (!isMandatory) this.modals.dismissAll();
    this.state.set(state);
    const dialog = this.modals.open(UpdateDialog, {
      centered: true,
      backdrop: isMandatory ? 'static' : true,
      keyboard: !isMandatory,
      // Navigation closes dialogs, but must not close this one, because this version is no longer supported.
      beforeDismiss: () => !isMandatory,
      modalDialogClass: isMandatory ? 'mandatory-modal' : 'user-initiated-modal',
    });
    (dialog.componentInstance as UpdateDialog).update.set({
      state: this.state,
      isMandatory,
      act: (does) => this.act(does),
    });
    this.dialog = dialog;
    const forget = () => {
      if (this.dialog === dialog) this.dialog = undefined;
    };
    dialog.result.then(forget, forget);
  }
}
