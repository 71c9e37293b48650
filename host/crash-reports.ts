import Bugsnag from '@bugsnag/node';
import { crashReporterOptions } from '#editions/crash-reports';
import type { OutsideServices } from '#editions/outside-services';

/** Reports all uncaught errors in the host. The returned function reports further errors. */
export function startReports(
  service: NonNullable<OutsideServices['crashReports']>,
  { oemCode, version }: { oemCode: string; version: string },
): (error: unknown) => Promise<void> {
  const client = Bugsnag.createClient({
    ...crashReporterOptions(service, { oemCode, version, appType: 'host' }),
    sendCode: false,
    // By default the reporter would end the program.
    onUncaughtException: (error) => console.error(error),
    onUnhandledRejection: (error) => console.error(error),
  });
  return (error) => new Promise((resolve) => client.notify(error as Error, undefined, () => resolve()));
}
