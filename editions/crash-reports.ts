import type { OutsideServices } from './outside-services';

/** What a report holds that may tell of the customer, or of the computer. */
interface CrashEvent {
  request: object;
  device: object;
  breadcrumbs: unknown[];
  context?: string;
  errors: { errorMessage?: string; stacktrace: { file: string; code?: object }[] }[];
  setUser(): void;
}

interface Reporter {
  oemCode: string;
  version: string;
  appType: 'host' | 'page';
}

/** How the crash reporter is started. It tells which code failed, and how; never where the customer was or with what. */
export const crashReporterOptions = (
  { address, key }: NonNullable<OutsideServices['crashReports']>,
  { oemCode, version, appType }: Reporter,
) => ({
  apiKey: key,
  endpoints: { notify: address, sessions: address },
  appType,
  appVersion: version,
  releaseStage: oemCode,
  autoTrackSessions: false,
  enabledBreadcrumbTypes: [],
  logger: null,
  onError(event: CrashEvent): void {
    event.request = {};
    event.device = {};
    event.context = undefined;
    // Whatever was thrown that is no error would be sent whole.
    Object.assign(event, { _metadata: {} });
    event.setUser();
    for (const error of event.errors) {
      // A message may name anything, such as a customer's project. The place in the code tells which one it was.
      error.errorMessage = '';
      for (const frame of error.stacktrace) {
        frame.file = fileName(frame.file);
        delete frame.code;
      }
    }
  },
});

const fileName = (path: string): string => path.replace(/[?#].*/, '').replace(/.*[/\\]/, '');
