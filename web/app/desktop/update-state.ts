/*
 * Describes an update as a state with one `step`, and translates in both directions:
 * `stateOfCheck` turns an answer of the host into a state, and `viewOf` turns a state into the
 * content of the dialog. A button names an action, and `updateRequests` holds what
 * `DesktopUpdates` sends to the host for it. The functions keep nothing themselves; the current
 * state lives in `DesktopUpdates`.
 */
import type { UpdateCheckResult, UpdateDownloadRequest, UpdateProgress } from '#host/bridge-contract';
import type { TextValues } from '#web/core/language/fill';

/** The state of an update, as shown to the customer. */
export type UpdateState =
  /** The shop doesn't support the installed version any more. */
  | { step: 'outdated' }
  | { step: 'checking' }
  | { step: 'current'; version: string }
  | { step: 'available'; version: string }
  | { step: 'downloading'; progress?: UpdateProgress }
  | { step: 'downloaded'; version: string }
  | { step: 'failed' };

/** Requests to the host, by action. */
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

/**
 * `close` has no request, because it only dismisses the dialog. It must be handled before
 * `updateRequests` is read.
 */
export type UpdateAction = keyof typeof updateRequests | 'close';

/**
 * Title, message, detail and button text are keys of translations, not finished texts.
 */
export interface UpdateView {
  title: string;
  message: string;
  /** A second line, under the message. */
  detail?: string;
  values?: TextValues;
  /** Whole number from 0 to 100. */
  percent?: number;
  button?: { text: string; does: UpdateAction };
  isBusy?: boolean;
}

/** The content of the dialog for a state. A mandatory update only offers the next step. */
export function viewOf(state: UpdateState, isMandatory: boolean): UpdateView {
  // There is no default case, so with strict checks the compiler complains when a new step is
  // added without a view.
  switch (state.step) {
    case 'outdated':
      return {
        title: 'web.desktop_mandatory_update_title',
        message: 'web.desktop_mandatory_update_message',
        button: { text: 'web.desktop_mandatory_update_button', does: 'mandatory' },
      };
    case 'checking':
      return {
        title: 'web.desktop_update_usercheck_title',
        message: 'web.desktop_update_usercheck_message',
        isBusy: true,
      };
    case 'current':
      return {
        title: 'web.desktop_update_notAvailable_title',
        message: 'web.desktop_update_notAvailable_message',
        values: { v: state.version },
        button: { text: 'web.desktop_update_notAvailable_button', does: 'close' },
      };
    case 'available':
      return {
        title: 'web.desktop_update_available_title',
        message: 'web.desktop_update_available_message',
        values: { v: state.version },
        button: { text: 'web.desktop_update_available_download_button', does: 'download' },
      };
    // Until the host reports progress, there is no detail line and the bar stands at 0. Rounding
    // down turns 99.9 into 99, so the bar isn't full before the download is.
    case 'downloading': {
      const { progress } = state;
      return {
        title: 'web.desktop_mandatory_update_downloading_title',
        message: 'web.desktop_mandatory_update_downloading_message',
        ...(progress && {
          detail: 'web.desktop_mandatory_update_progress',
          values: { x: progress.percent, e: progress.transferred, f: progress.total, d: progress.speed },
        }),
        percent: Math.floor(Number(progress?.percent ?? 0)),
        isBusy: true,
      };
    }
    // A mandatory update has no button here, so the customer can't choose when to install it.
    // Otherwise the button sends the `install` request.
    case 'downloaded':
      return isMandatory
        ? {
            title: 'web.desktop_mandatory_update_downloadingComplete_title',
            message: 'web.desktop_mandatory_update_downloadingComplete_message',
            values: { v: state.version },
          }
        : {
            title: 'web.desktop_userCheck_update_downloadingComplete_title',
            message: 'web.desktop_userCheck_update_downloadingComplete_message',
            values: { v: state.version },
            button: {
              text: 'web.desktop_userCheck_update_downloadingComplete_installButton',
              does: 'install',
            },
          };
    // Trying again keeps the kind of update: `mandatory` goes straight back to downloading, while
    // `check` starts again with the step `checking`.
    case 'failed':
      return {
        title: 'web.desktop_mandatory_update_downloadingFailed_title',
        message: 'web.desktop_mandatory_update_downloadingFailed_message',
        button: {
          text: 'web.desktop_mandatory_update_downloadingFailed_button',
          does: isMandatory ? 'mandatory' : 'check',
        },
      };
  }
}

/** The state after the host's answer to a check. Undefined if the state doesn't change. */
export function stateOfCheck(result: UpdateCheckResult): UpdateState | undefined {
  // Downloading is tested first, because such an answer may also say that an update is available,
  // which would put the dialog back to offering the download.
  const version = result.versionInfo?.version ?? result.updateInfo?.version;
  // The host checks for the update again before it starts the download.
  if (result.isDownloading || (result.UserClickedStartDownload && result.isUpdateAvailable))
    return { step: 'downloading' };
  // Without update information or a version there is nothing to show, and the caller keeps its
  // current state.
  if (!result.updateInfo || !version) return undefined;
  // With version 2.1.0, for example, the step is `available` if the host reports an update, and
  // otherwise `current` with the same number.
  return { step: result.isUpdateAvailable ? 'available' : 'current', version };
}
