import type { DataService } from '../data-service';
import type { UserInfo } from './user-info';

type Shop = Pick<DataService, 'checkValidEmailOnly'>;

/** Whether an e-mail address has an account, be it a blocked one. Undefined where the shop doesn't say. */
export async function hasAccount(shop: Shop, email: string): Promise<boolean | undefined> {
  const reply = await shop.checkValidEmailOnly({ email });
  return reply.success || (reply.errorCode ? reply.errorCode !== 4 : undefined);
}

/** Whether an e-mail address has the account of somebody else. Only asked for customers who haven't proved their own. */
export async function isOthersAccount(shop: Shop, user: UserInfo | null, email: string): Promise<boolean | undefined> {
  return user && user.userType !== 'Normal' && user.Email !== email ? hasAccount(shop, email) : false;
}
