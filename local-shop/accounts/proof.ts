import type { Shop, User } from '../area';
import { type Account, updateAccount } from './account';
import { endSessions } from './sessions';

/**
 * Gives an account to the customer who has proved that its email address is theirs. Until then, anyone could have
 * registered with the address, so the password and all sessions are removed unless that customer is signed in to the
 * account. Accounts that had to be confirmed before the first sign-in can't have been used yet.
 */
export function proveAddress(shop: Shop, account: Account, user: User | undefined): void {
  const isStranger = account.kind === 'Nonverified' && account.status === 'Active' && user?.id !== String(account.id);
  updateAccount(shop, account.id, { kind: 'Normal', status: 'Active', ...(isStranger && { password: '' }) });
  if (isStranger) endSessions(shop, String(account.id));
}
