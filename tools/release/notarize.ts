/*
 * Sends a signed macOS app to Apple's notary service, with credentials taken from environment
 * variables. Builds for other platforms and for the App Store return early with a log line.
 * Missing credentials or a failed submission reject the promise, so the packaging tool learns of
 * them.
 */
import { notarize } from '@electron/notarize';

interface SignedProgram {
  electronPlatformName: string;
  appOutDir: string;
  packager: { appInfo: { productFilename: string } };
}

/** Has Apple notarize the program. The packaging tool calls this after signing and before it creates the installer. */
export default async function notarizing({ electronPlatformName, appOutDir, packager }: SignedProgram): Promise<void> {
  if (electronPlatformName !== 'darwin') return console.log('Notarization skipped: not a macOS build');
  const { BUILD_TARGET, appleId, appleIdPassword, teamId, appBundleId } = process.env;
  // This comes before the check of the credentials, because plans for the store set BUILD_TARGET
  // but none of the Apple variables.
  if (BUILD_TARGET?.toLowerCase() === 'mas') {
    return console.log('Notarization skipped: MAS builds are notarized through App Store submission');
  }
  if (!appleId || !appleIdPassword || !teamId || !appBundleId) {
    throw new Error(
      'Missing required notarization environment variables (appleId, appleIdPassword, teamId, appBundleId)',
    );
  }
  const { productFilename } = packager.appInfo;
  console.log('Notarization Start');
  try {
    await notarize({ appPath: `${appOutDir}/${productFilename}.app`, appleId, appleIdPassword, teamId });
    console.log(`Notarization completed successfully for ${productFilename}`);
  } catch (error) {
    console.error('Notarization failed:', error);
    // Logging alone would let the hook end as if it had succeeded.
    throw error;
  }
}
