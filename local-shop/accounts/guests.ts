/*
 * Starts a visit without an account: adds a user of kind Guest, opens a session for it and returns
 * that session's token as both userAuth and sessionId.
 */
import type { Area } from '../area';
import { openSession } from './sessions';

/** Visitors who begin without an account. */
export const guests: Area = {
  'user/getguestsession': {
    token: 'default',
    handle({ oemCode }, shop) {
      const { id } = shop.database.run(
        "insert into users (oemCode, kind, created) values (?, 'Guest', ?)",
        oemCode,
        shop.now().toISOString(),
      );
      const userAuth = openSession(shop, String(id));
      return { userAuth, userType: 'Guest', userNumber: String(id), sessionId: userAuth };
    },
  },
};
