import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { isSameCustomer } from '#web/api/session/user-info';
import type { SessionEnd } from '#web/api/session/user-session-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { DOORS } from '#web/core/doors';
import { hasWorkAtRisk } from '#web/core/leaving';
import { SessionEndDialog } from './session-end-dialog';

/** After this time nobody is expected to answer, and open dialogs are closed, unless work would be lost. */
const patienceMs = 180_000;

/**
 * Tells the customer that the session has expired. Customers can continue where they were, and so can guests who are
 * designing or uploading. Otherwise the home page is opened.
 */
export async function askAfterSessionEnd(end: SessionEnd): Promise<void> {
  const customer = inject(UserSessionService);
  const router = inject(Router);
  const ask = inject(ASK);
  const doors = inject(DOORS);
  const modals = inject(NgbModal);
  const ended = customer.endedUser();

  /** Asks whether the customer wants to continue, and only then for the password. */
  const letBackIn = async (): Promise<void> => {
    const answer = await ask({
      title: 'web.session_timeout_password_popup_title',
      text: 'web.session_timeout_confirmation_text',
      buttons: [
        { answer: 'leave', text: 'web.session_timeout_confirmation_btn_cancel' },
        { answer: 'stay', text: 'web.session_timeout_confirmation_btn_ok' },
      ],
      // The customer may have signed in in another window.
      isOver: customer.isSignedIn,
    });
    if (customer.isSignedIn() || answer !== 'stay') return;
    if (customer.endedUser() && ended?.isPassword !== 'No') {
      const options = { centered: true, backdrop: 'static', keyboard: false, size: 'sm' } as const;
      await modals.open(SessionEndDialog, options).result.catch(() => undefined);
    } else await doors.signIn({ email: ended?.Email });
  };

  if (end === 'SessionOut') {
    const timer = setTimeout(() => hasWorkAtRisk() || modals.dismissAll(), patienceMs);
    await letBackIn().finally(() => clearTimeout(timer));
    if (customer.isSignedIn()) {
      // An open order, for example, shows the address of the customer who was here before.
      if (!isSameCustomer(ended, customer.user())) modals.dismissAll();
      return;
    }
  } else {
    await ask({
      title: 'web.session_expired_popup_btn_ok',
      text: 'web.session_expired_popup_text',
      buttons: [{ answer: 'ok', text: 'web.session_expired_popup_btn_ok' }],
    });
    // The shop may have been in trouble and accept the session again.
    await customer.resumeGuest();
    // A project that is open in an editor can only be saved and ordered with a session, if necessary that of a new
    // guest.
    const isEditing = !!router.routerState.snapshot.root.firstChild?.data['takesWindow'];
    if (isEditing || customer.isUploading()) {
      if (!customer.user()) await doors.signIn({ reason: 'editor' });
      if (!customer.user()) await customer.ensureSession();
    }
    if (customer.user()) return;
  }
  modals.dismissAll();
  customer.signOut();
  await router.navigateByUrl('/');
  if (end === 'nullOuth') await doors.signIn();
}
