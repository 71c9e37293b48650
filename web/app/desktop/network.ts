import { ChangeDetectionStrategy, Component, inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal, type NgbModalRef } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { hasWorkAtRisk } from '#web/core/leaving';

/** Delay after a connection is restored, because it may drop again at once. */
const settleMs = 300;

/** Covers the page while there is no network, so that nobody does work that would be lost. */
@Injectable({ providedIn: 'root' })
export class NetworkService {
  private readonly modals = inject(NgbModal);
  private readonly router = inject(Router);
  private dialog?: NgbModalRef;
  private isWatching = false;

  initialize(): void {
    if (this.isWatching) return;
    this.isWatching = true;
    addEventListener('offline', () => this.show());
    addEventListener('online', () => setTimeout(() => this.hide(), settleMs));
    if (!navigator.onLine) this.show();
  }

  private show(): void {
    this.dialog ??= this.modals.open(NoNetworkDialog, {
      centered: true,
      backdrop: 'static',
      keyboard: false,
      // A phone's back button doesn't close the dialog either.
      beforeDismiss: () => false,
    });
  }

  private hide(): void {
    if (!navigator.onLine || !this.dialog) return;
    // Content of the home page may have failed to load. An upload in the background must not be interrupted, though.
    if (this.router.url === '/' && !hasWorkAtRisk()) location.reload();
    this.dialog.close();
    this.dialog = undefined;
  }
}

@Component({
  selector: 'app-network-detection-modal',
  imports: [Icon, TranslatePipe],
  template: `
    <div class="modal-body text-center p-5">
      <lib-icon name="wifi-off" class="fs-1 text-secondary" />
      <h1 class="h3 mt-3">{{ 'web.network_status_title' | translate }}</h1>
      <p class="mb-0">{{ 'web.network_status_message' | translate }}</p>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class NoNetworkDialog {}
