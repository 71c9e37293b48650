import type { UserSessionService } from '#web/api/session/user-session-service';

/**
 * Sees to it that an editor has somebody's session: the one behind the code in its address, else that of whoever is
 * signed in, else a new guest's. Answers whether there is one.
 */
export async function enterEditor(customer: UserSessionService, code?: string): Promise<boolean> {
  // The shop's pages keep the code that they have got for their own session.
  const isNews = code && code !== customer.user()?.SSO_ID && code !== localStorage.getItem('sso_id');
  // A code that no longer holds says nothing about who is signed in here.
  if (isNews && (await customer.takeOver(code)).success) return true;
  return customer.user() !== null || (await customer.ensureSession()).success;
}
