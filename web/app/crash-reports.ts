/*
 * Creates one Bugsnag client when the module loads, and passes on the errors that `isReported`
 * lets through.
 */
import Bugsnag from '@bugsnag/browser';
import { crashReporterOptions } from '#editions/crash-reports';
import { EnvironmentConfig, services } from '#web/core/edition/environment';
import { isReported } from './crash-rules';

/**
 * A shared promise, so reports made before the version is known wait for it. In a browser without
 * the bridge the version is empty.
 */
const client = (async () => {
  const version = (await window.desktopBridge?.getAppVersion()) ?? '';
  return Bugsnag.createClient({
    ...crashReporterOptions(services.crashReports!, { oemCode: EnvironmentConfig.oemCode, version, appType: 'page' }),
    autoDetectErrors: false,
    collectUserIp: false,
    generateAnonymousId: false,
    trackInlineScripts: false,
  });
})();

/** Reports an error that stopped a customer from designing or paying. */
export async function report(error: unknown, route: string): Promise<void> {
  if (error instanceof Error && isReported(error, route)) (await client).notify(error);
}
