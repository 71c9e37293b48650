import type { Shop, User } from '../area';
import { type Account, updateAccount } from './account';
import { endKeys } from './codes';
import { endSessions } from './sessions';

/**
 * Gives an account to the customer who has proved that its email address is theirs. Until then, anyone could have
 * registered with the address, so everything that opens the account ends. Only a customer who is signed in to the
 * account, or who knows its password, keeps the password and the sessions.
 */
export function proveAddress(
  shop: Shop,
  account: Account,
  { user, knowsPassword = false }: { user?: User; knowsPassword?: boolean } = {},
): void {
  if (account.kind === 'Normal') return;
  const id = String(account.id);
  const hasRegistered = knowsPassword || user?.id === id;
  updateAccount(shop, id, {
    kind: 'Normal',
    status: 'Active',
    ...(!hasRegistered && { password: '' }),
  });
  endKeys(shop, id);
  if (!hasRegistered) endSessions(shop, id);
}
