import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { ProfileStore } from '#web/api/session/profile-store';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { DOORS } from '#web/core/doors';
import { pageRoute } from '#web/core/edition/globals';
import { SetPasswordDialog } from '../password/set-password-dialog';
import type { MailLink } from './mail-link-names';

/** The query of the link's address. */
type Query = Readonly<Record<string, string>>;

/** The actions of the links in the shop's e-mails. */
export const mailLinks: Record<MailLink, (query: Query) => Promise<void>> = {
  'reset-password': resetPassword,
  'register-confirmation': confirmRegistration,
  'confirm-email': confirmNewEmail,
  'newsletter-confirmed': thankForNewsletter,
  'newsletter-left': endNewsletter,
};

export async function tellOpenedInProgram(): Promise<void> {
  await inject(ASK)({
    title: 'web.link_opened_in_program_title',
    text: 'web.link_opened_in_program',
    buttons: [{ answer: 'ok', text: 'web.email_verification_popup_cta_ok' }],
  });
}

function resetPassword({ key = '' }: Query): Promise<void> {
  return takePassword(key);
}

/** Lets the customer choose a password, or enter the known one if the shop requests it as a `confirmation`. */
async function takePassword(key: string, confirmation = ''): Promise<void> {
  const doors = inject(DOORS);
  const customer = inject(UserSessionService);
  const dialog = inject(NgbModal).open(SetPasswordDialog, { centered: true, backdrop: 'static', keyboard: false });
  const { key: ofLink, confirmation: request } = dialog.componentInstance as SetPasswordDialog;
  ofLink.set(key);
  request.set(confirmation);
  const answer = (await dialog.result.catch(() => 'closed')) as 'saved' | 'new-link' | 'closed';
  if (answer === 'new-link') {
    await doors.signIn();
    return;
  }
  if (answer === 'closed') return;
  // A new password ends the sessions that began with the old one.
  if (customer.isSignedIn()) await customer.checkSession();
  else if (!confirmation) await doors.signIn();
}

/**
 * The customer's token, which tells the shop that the account and the mailbox belong to the same person. Undefined if
 * the session has ended, because the link has to work anyway.
 */
async function acceptedToken(customer: UserSessionService): Promise<string | undefined> {
  await customer.checkSession();
  return customer.token() ?? undefined;
}

/** Code of the shop's reply if it can't know whether the account belongs to the customer who opens the link. */
const passwordNeeded = '6';

/** Confirms a registration. An expired link can be sent again. */
async function confirmRegistration({ key = '' }: Query): Promise<void> {
  const tell = resultDialog();
  const shop = inject(DataService);
  const customer = inject(UserSessionService);
  const profiles = inject(ProfileStore);
  const injector = inject(EnvironmentInjector);
  const reply = await shop.emailConfirmation({ key }, { token: await acceptedToken(customer) });
  if (!reply.success && reply.code === passwordNeeded)
    return runInInjectionContext(injector, () => takePassword(key, problemOf(reply)));
  if (reply.success) {
    if (customer.isSignedIn()) await profiles.load();
    await tell('web.email_confirmed');
    return;
  }
  let text = problemOf(reply);
  for (let canResend = reply.code === '5'; (await tell(text, canResend)) === 'resend';) {
    const sent = await shop.resendVerificationMail({ email: key });
    text = sent.success ? sent.message || 'web.registration_pop_up_thankyou_msg' : problemOf(sent);
    canResend = !sent.success;
  }
}

/** Reasons why a new e-mail address was refused, by the code of the reply. */
const refusals: Record<string, string> = {
  2: 'web.email_verify_popup_msg_user_not_exists',
  3: 'web.email_verify_popup_msg_link_expired',
  4: 'web.email_verify_popup_msg_email_already_registered',
  5: 'web.email_verify_popup_msg_account_deleted',
};

/** Confirms a customer's new e-mail address. */
async function confirmNewEmail({ code = '', status = '' }: Query): Promise<void> {
  const tell = resultDialog();
  const router = inject(Router);
  const profiles = inject(ProfileStore);
  const shop = inject(DataService);
  const customer = inject(UserSessionService);
  const injector = inject(EnvironmentInjector);
  const reply = await shop.setUpdateUserEmail({ code, status }, { token: await acceptedToken(customer) });
  if (!reply.success && reply.code === passwordNeeded)
    return runInInjectionContext(injector, () => takePassword(reply.key ?? '', problemOf(reply)));
  if (customer.isSignedIn()) await profiles.load();
  await tell(reply.success ? 'web.email_confirmed' : (refusals[reply.code ?? ''] ?? problemOf(reply)));
  // Customers can request a new link on the account page.
  if (!reply.success && reply.code === '3') await router.navigateByUrl(pageRoute('ACCOUNT_PREVIEW'));
}

/** Thanks the customer for subscribing to the newsletter, which the shop has already confirmed. */
async function thankForNewsletter(): Promise<void> {
  const ask = inject(ASK);
  const profiles = inject(ProfileStore);
  const { isSignedIn } = inject(UserSessionService);
  if (isSignedIn()) await profiles.load();
  await ask({
    title: 'web.newsletter_verification_popup_title',
    text: 'web.newsletter_verification_popup_message',
    buttons: [{ answer: 'ok', text: 'web.newsletter_verification_popup_cta_ok_txt' }],
  });
}

/** Ends a newsletter subscription. The link proves whose it is. */
async function endNewsletter(query: Query): Promise<void> {
  const ask = inject(ASK);
  const profiles = inject(ProfileStore);
  const { isSignedIn } = inject(UserSessionService);
  const reply = await inject(DataService).edmUnsubscribe(query);
  if (isSignedIn()) await profiles.load();
  await ask({
    title: 'web.newsletter_unsubscribe_popup_title',
    text: problemOf(reply),
    buttons: [{ answer: 'ok', text: 'web.newsletter_unsbuscribe_popup_cta_ok_txt' }],
  });
}

/** Returns a function that shows the result of a link and may offer to send it again. */
function resultDialog() {
  const ask = inject(ASK);
  return (text: string, canResend = false) =>
    ask({
      title: 'web.email_verify_popup_title',
      text,
      buttons: [
        canResend
          ? { answer: 'resend', text: 'web.email_verification_popup_cta_cancel' }
          : { answer: 'ok', text: 'web.email_verification_popup_cta_ok' },
      ],
    });
}
