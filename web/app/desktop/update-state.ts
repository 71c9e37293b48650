import type { UpdateCheckResult, UpdateDownloadRequest, UpdateProgress } from '#host/bridge-contract';
import type { TextValues } from '#web/core/language/fill';

/** How far an update is, as the customer sees it. */
export type UpdateState =
  /** The shop doesn't support the installed version any more. */
  | { step: 'outdated' }
  | { step: 'checking' }
  | { step: 'current'; version: string }
  | { step: 'available'; version: string }
  | { step: 'downloading'; progress?: UpdateProgress }
  | { step: 'downloaded'; version: string }
  | { step: 'failed' };

/** What the host is asked to do. */
export const updateRequests = {
  background: { startDownlaod: false },
  mandatory: { startDownlaod: true, forceDownload: true },
  check: { startDownlaod: true, forceDownload: false, userInitiatedUpdateCheck: true },
  download: {
    startDownlaod: true,
    forceDownload: false,
    userInitiatedUpdateCheck: true,
    userClickedStartDownload: true,
  },
  install: { startDownlaod: true, forceDownload: false, userInitiatedUpdateCheck: true, installNow: true },
} satisfies Record<string, UpdateDownloadRequest>;

export type UpdateAction = keyof typeof updateRequests | 'close';

/** A text of the shop's table and the words that stand in for it. */
export type UpdateText = readonly [key: string, otherwise: string];

export interface UpdateView {
  title: UpdateText;
  message: UpdateText;
  /** A second line, under the message. */
  detail?: UpdateText;
  values?: TextValues;
  /** Whole number from 0 to 100. */
  percent?: number;
  button?: { text: UpdateText; does: UpdateAction };
  isBusy?: boolean;
}

const restarting = 'The application will restart automatically, please do not close the application.';

/** What the dialog shows of a state. A mandatory update only offers the way forward. */
export function viewOf(state: UpdateState, isMandatory: boolean): UpdateView {
  switch (state.step) {
    case 'outdated':
      return {
        title: ['desktop_mandatory_update_title', 'Update Available'],
        message: [
          'desktop_mandatory_update_message',
          'You are using an older version of the application which is not supported now. Please update to the latest version.',
        ],
        button: { text: ['desktop_mandatory_update_button', 'Download & Update Now'], does: 'mandatory' },
      };
    case 'checking':
      return {
        title: ['desktop_update_usercheck_title', 'Checking for Update...'],
        message: ['desktop_update_usercheck_message', 'Please wait...'],
        isBusy: true,
      };
    case 'current':
      return {
        title: ['desktop_update_notAvailable_title', 'No Update Available'],
        message: ['desktop_update_notAvailable_message', 'you are already on latest version %v'],
        values: { v: state.version },
        button: { text: ['desktop_update_notAvailable_button', 'OK'], does: 'close' },
      };
    case 'available':
      return {
        title: ['desktop_update_available_title', 'v%v'],
        message: ['desktop_update_available_message', 'The latest version is Available.'],
        values: { v: state.version },
        button: { text: ['desktop_update_available_download_button', 'Download Now'], does: 'download' },
      };
    case 'downloading': {
      const { progress } = state;
      return {
        title: ['desktop_mandatory_update_downloading_title', 'Downloading Update'],
        message: ['desktop_mandatory_update_downloading_message', 'Downloaded'],
        ...(progress && {
          detail: ['desktop_mandatory_update_progress', '%d - %e of %f '],
          values: { x: progress.percent, e: progress.transferred, f: progress.total, d: progress.speed },
        }),
        percent: Math.floor(Number(progress?.percent ?? 0)),
        isBusy: true,
      };
    }
    case 'downloaded':
      return isMandatory
        ? {
            title: ['desktop_mandatory_update_downloadingComplete_title', 'v%v Downloaded'],
            message: ['desktop_mandatory_update_downloadingComplete_message', restarting],
            values: { v: state.version },
          }
        : {
            title: ['desktop_userCheck_update_downloadingComplete_title', 'v%v Downloaded'],
            message: ['desktop_userCheck_update_downloadingComplete_message', restarting],
            values: { v: state.version },
            button: {
              text: ['desktop_userCheck_update_downloadingComplete_installButton', 'Install Now'],
              does: 'install',
            },
          };
    case 'failed':
      return {
        title: ['desktop_mandatory_update_downloadingFailed_title', 'Update Failed'],
        message: [
          'desktop_mandatory_update_downloadingFailed_message',
          'Error while downloading update,please try again later.',
        ],
        button: {
          text: ['desktop_mandatory_update_downloadingFailed_button', 'Try Again'],
          does: isMandatory ? 'mandatory' : 'check',
        },
      };
  }
}

/** What the host's answer to a check means; nothing when it says nothing new. */
export function stateOfCheck(result: UpdateCheckResult): UpdateState | undefined {
  const version = result.versionInfo?.version ?? result.updateInfo?.version;
  // Before a download the host looks for it once more.
  if (result.isDownloading || (result.UserClickedStartDownload && result.isUpdateAvailable))
    return { step: 'downloading' };
  if (!result.updateInfo || !version) return undefined;
  return { step: result.isUpdateAvailable ? 'available' : 'current', version };
}
