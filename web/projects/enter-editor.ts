import type { UserSessionService } from '#web/api/session/user-session-service';

/**
 * Makes sure that an editor has a session: that of the code in its address, else that of the current user, else a new
 * guest session. Resolves to whether there is one.
 */
export async function enterEditor(customer: UserSessionService, code?: string): Promise<boolean> {
  // The pages of the shop store the code that they have received for their own session.
  const isUnknown = code && code !== customer.user()?.SSO_ID && code !== localStorage.getItem('sso_id');
  // An expired code doesn't affect the session of the current user.
  if (isUnknown && (await customer.takeOver(code)).success) return true;
  // A customer whose session has expired is being asked for the password, and shouldn't become a guest.
  if (customer.sessionEnd() === 'SessionOut') return false;
  return customer.user() !== null || (await customer.ensureSession()).success;
}
