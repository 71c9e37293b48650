import type { Json } from '#local-shop/fields';
import { ask } from '#local-shop/testing';
import type { Program } from './harness';

/** Signs a demo customer in without the dialog, for journeys that start at a later point. */
export async function signInAs(
  { shop, page }: Pick<Program, 'shop' | 'page'>,
  email = 'clara@example.com',
  edition = 'VLK-DE',
): Promise<string> {
  const asked = { email, password: 'Fotobuch1', OEM: edition, langCode: '', device: '' };
  const { auth, ...reply } = await ask(shop, 'auth/login', asked);
  const data = reply.data as Json;
  const token = String(auth);
  const user = JSON.stringify({ ...data, userId: data.userNumber, auth: token, userType: 'Normal', SSO_ID: '' });
  await page.evaluate(async (userInfo) => {
    // Stores the session in the host as well, because the host passes its session to every page that loads.
    await window.desktopBridge?.saveUserInfo(JSON.stringify({ userInfo, lastActivity: null }));
    localStorage.setItem('userInfo', userInfo);
    dispatchEvent(new StorageEvent('storage', { key: 'userInfo' }));
  }, user);
  return token;
}
