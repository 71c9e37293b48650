import { inject, Injector, runInInjectionContext } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { UserSessionService } from '#web/api/session/user-session-service';
import type { SignInOutcome, SignInRequest } from '#web/core/doors';
import { showUploadInProgress } from '#web/photos/upload/upload-progress';
import { offerMigration } from '../migration/offer-migration';
import { ForgotPasswordDialog, type ForgottenPassword } from '../password/forgot-password-dialog';
import { SignInDialog } from './sign-in-dialog';

/**
 * Lets a customer sign in, register or continue as a guest. Not during an upload, because the photos belong to the
 * customer who sent them.
 */
export async function openSignIn(request: SignInRequest = {}): Promise<SignInOutcome> {
  const modals = inject(NgbModal);
  const injector = inject(Injector);
  const customer = inject(UserSessionService);
  if (await customer.mustWait()) {
    showUploadInProgress(modals);
    return 'closed';
  }
  const options = { centered: true, backdrop: 'static', keyboard: false } as const;
  for (;;) {
    const signIn = modals.open(SignInDialog, {
      ...options,
      windowClass: 'loginPopup',
      ariaLabelledBy: 'sign-in-title',
    });
    (signIn.componentInstance as SignInDialog).request.set(request);
    const answer = (await signIn.result.catch(() => 'closed')) as SignInOutcome | ForgottenPassword;
    if (answer === 'signed-in') runInInjectionContext(injector, () => void offerMigration());
    if (typeof answer === 'string') return answer;

    // However the dialog for a forgotten password is closed, the customer returns to signing in.
    const forgot = modals.open(ForgotPasswordDialog, options);
    const { forgotten, email } = forgot.componentInstance as ForgotPasswordDialog;
    forgotten.set(answer);
    await forgot.result.catch(() => undefined);
    // The customer may have followed the link in the e-mail while this dialog was open.
    if (customer.isSignedIn()) return 'signed-in';
    request = { ...request, email: email() };
  }
}
