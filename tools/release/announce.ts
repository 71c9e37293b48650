/*
 * Builds the message about a new installer and posts it to the shop's address. The caller creates
 * the notification first and passes it on, and learns from a boolean whether it was accepted.
 * Failures while sending or reading the reply are logged and returned as false, not thrown.
 */
import type { EditionConfig } from '#editions/edition-config';
import type { Platform } from './targets';

/** Tells the shop about a new installer, which its download button then offers. */
export const releaseNotification = (config: EditionConfig, platform: Platform, deviceUrl: string) => ({
  application: 'IPHONE_APP',
  data: {
    deviceType: platform === 'mac' ? 'DesktopApp-Mac' : 'DesktopApp-Win',
    OEM: config.oemCode,
    appVersion: config.version,
    langCode: config.language,
    deviceUrl,
    type: 'upload',
    isMandatory: true,
  },
});

export type ReleaseNotification = ReturnType<typeof releaseNotification>;

/** Returns whether the shop accepted the notification. If not, the installer stays uploaded. */
export async function notifyBackend(
  { url, shopKeys }: EditionConfig,
  notification: ReleaseNotification,
): Promise<boolean> {
  const installer = notification.data.deviceUrl.split('/').at(-1);
  const address = `${url}/service/app/device/manageapp`;
  console.log('📡 Sending payload:', notification);
  console.log(`📡 API URL: ${address}`);
  try {
    const reply = await fetch(address, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: shopKeys.visitor },
      body: JSON.stringify(notification),
      signal: AbortSignal.timeout(60_000),
    });
    const text = await reply.text();
    if (!reply.ok) throw new Error(`${reply.status} ${text}`);
    // A successful status isn't enough: a JSON object with `success` set to false is a refusal as
    // well. Other replies, such as plain text, count as accepted. An object that can't be parsed
    // ends in the `catch` below.
    if (/^\s*\{/.test(text) && JSON.parse(text).success === false) throw new Error(text);
    console.log(`✅ Backend notified successfully for ${installer}`);
    console.log(`📄 API Response: ${text}`);
    return true;
  } catch (error) {
    console.error(`❌ Failed to notify backend for ${installer}: ${(error as Error).message}`);
    return false;
  }
}
