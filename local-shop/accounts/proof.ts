import type { Shop, User } from '../area';
import { type Account, change } from './account';
import { endSessions } from './sessions';

/**
 * Makes an account that of whoever has shown that they read its mails. Until now anybody may have used the account with
 * it: unless they are the one who comes, their password and sessions end. Who had to confirm the address before the
 * first sign-in has used nothing yet.
 */
export function proveAddress(shop: Shop, account: Account, user: User | undefined): void {
  const isStranger = account.kind === 'Nonverified' && account.status === 'Active' && user?.id !== String(account.id);
  change(shop, account.id, { kind: 'Normal', status: 'Active', ...(isStranger && { password: '' }) });
  if (isStranger) endSessions(shop, String(account.id));
}
