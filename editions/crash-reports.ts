import type { OutsideServices } from './outside-services';

/** Parts of a crash report that could identify the customer or the computer. */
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

/**
 * Options for the crash reporter. Reports say which code failed and how, but nothing about the customer or their work.
 */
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
    // Thrown values that aren't errors would otherwise be sent with all their content.
    Object.assign(event, { _metadata: {} });
    event.setUser();
    for (const error of event.errors) {
      // An error message may contain private data, such as the name of a project. The place in the code is enough to
      // identify the error.
      error.errorMessage = '';
      for (const frame of error.stacktrace) {
        frame.file = fileName(frame.file);
        delete frame.code;
      }
    }
  },
});

const fileName = (path: string): string => path.replace(/[?#].*/, '').replace(/.*[/\\]/, '');
