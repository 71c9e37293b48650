import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import type { SessionEnd } from '#web/api/session/user-session-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { DOORS } from '#web/core/doors';
import { hasWorkAtRisk } from '#web/core/leaving';
import { SessionEndDialog } from './session-end-dialog';

/** After this time nobody is expected to answer: what the page shows is put away, unless work would be lost by that. */
const patienceMs = 180_000;

/**
 * Tells that the session ended by itself. A customer may go on where they were, and so may a guest who is at work; leaving
 * leads to the home page.
 */
export async function askAfterSessionEnd(end: SessionEnd): Promise<void> {
  const customer = inject(UserSessionService);
  const router = inject(Router);
  const ask = inject(ASK);
  const doors = inject(DOORS);
  const modals = inject(NgbModal);
  const ended = customer.endedUser();

  /** The password is asked for where the customer wants to go on. */
  const letBackIn = async (): Promise<void> => {
    const answer = await ask({
      title: 'web.session_timeout_password_popup_title',
      text: 'web.session_timeout_confirmation_text',
      buttons: [
        { answer: 'leave', text: 'web.session_timeout_confirmation_btn_cancel' },
        { answer: 'stay', text: 'web.session_timeout_confirmation_btn_ok' },
      ],
    });
    // Another window may have been quicker.
    if (customer.isSignedIn() || answer !== 'stay') return;
    if (customer.endedUser() && ended?.isPassword !== 'No') {
      const options = { centered: true, backdrop: 'static', keyboard: false, size: 'sm' } as const;
      await modals.open(SessionEndDialog, options).result.catch(() => undefined);
    } else await doors.signIn({ email: ended?.Email });
  };

  if (end === 'SessionOut') {
    const timer = setTimeout(() => hasWorkAtRisk() || modals.dismissAll(), patienceMs);
    await letBackIn().finally(() => clearTimeout(timer));
    if (customer.isSignedIn()) return;
  } else {
    await ask({
      title: 'web.session_expired_popup_btn_ok',
      text: 'web.session_expired_popup_text',
      buttons: [{ answer: 'ok', text: 'web.session_expired_popup_btn_ok' }],
    });
    // What is open in an editor is saved and ordered by whoever comes next, if need be another guest.
    const isEditing = !!router.routerState.snapshot.root.firstChild?.data['takesWindow'];
    if (isEditing || customer.isUploading()) {
      if (!customer.user()) await doors.signIn({ reason: 'editor' });
      if (!customer.user()) await customer.ensureSession();
    }
    if (customer.user()) return;
  }
  customer.signOut();
  await router.navigateByUrl('/');
  if (end === 'nullOuth') await doors.signIn();
}
