import { ChangeDetectionStrategy, Component, effect, inject, input, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { Counts } from '#web/api/session/counts';
import { UserSessionService } from '#web/api/session/user-session-service';
import { DOORS } from '#web/core/doors';
import { appWindow } from '#web/core/phone/app-window';
import { SideMenu } from './menu/side-menu';
import { offerPassword } from './password/set-password-dialog';

/** The frame of the account pages, with side menu and title. Only for customers who are signed in. */
@Component({
  selector: 'app-account-page',
  imports: [TranslatePipe, SideMenu],
  template: `
    @if (hasMenu()) {
      <app-user-dashboard />
    }
    <section>
      <h1 class="mb-4">{{ heading() | translate }}</h1>
      <ng-content />
    </section>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: clamp(15.25rem, 18vw, 17rem) minmax(0, 1fr);
      gap: clamp(1.5rem, 4vw, 5rem);
      padding-block: clamp(1.5rem, 3vw, 3rem) 5rem;
      align-items: start;
    }
    :host(.is-alone) {
      grid-template-columns: minmax(0, 1fr);
    }
  `,
  host: { class: 'wrap stack', '[class.is-alone]': '!hasMenu()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountPage {
  readonly heading = input.required<string>();
  readonly hasMenu = input(true);
  private readonly customer = inject(UserSessionService);
  private readonly router = inject(Router);
  private readonly doors = inject(DOORS);
  private readonly modals = inject(NgbModal);

  constructor() {
    const counts = inject(Counts);
    // True while a customer is being asked to continue an expired session.
    let wasHere = this.customer.sessionEnd() !== null;
    effect(() => {
      const { customer } = this;
      const isHere = customer.token() !== null;
      // An expired session can be continued on this page.
      if (customer.sessionEnd()) return;
      untracked(() => {
        if (isHere) void counts.getPerUserCountsCached();
        if (isHere && !wasHere) offerPassword(this.modals, this.customer.user());
        // The customer has signed out in this or another window, or has followed a link without being signed in.
        if (!isHere) void (wasHere ? this.router.navigateByUrl('/') : this.askToSignIn());
      });
      wasHere = isHere;
    });
  }

  private async askToSignIn(): Promise<void> {
    const here = location.hash;
    const outcome = await this.doors.signIn({ reason: 'account' });
    // Going back closes the dialog, too, but already leads to another page.
    if (outcome !== 'closed' || location.hash !== here) return;
    const closeApp = appWindow();
    if (closeApp) closeApp('cancel');
    else await this.router.navigateByUrl('/');
  }
}
