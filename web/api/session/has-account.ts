import type { DataService } from '../data-service';
import type { UserInfo } from './user-info';

type Shop = Pick<DataService, 'checkValidEmailOnly'>;

/** Whether an email address has an account, even a blocked one. Undefined if the shop doesn't answer. */
export async function hasAccount(shop: Shop, email: string): Promise<boolean | undefined> {
  const reply = await shop.checkValidEmailOnly({ email });
  return reply.success || (reply.errorCode ? reply.errorCode !== 4 : undefined);
}

/** Whether an email address belongs to somebody else's account. Only checked until customers have confirmed theirs. */
export async function isOthersAccount(shop: Shop, user: UserInfo | null, email: string): Promise<boolean | undefined> {
  return user && user.userType !== 'Normal' && user.Email !== email ? hasAccount(shop, email) : false;
}
