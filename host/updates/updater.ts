import type { UpdateDownloadRequest } from '../bridge-contract';
import type { DesktopWindow, DownloadState, OfferedUpdate, Question, UpdateClient } from '../desktop';
import { formatBytes } from './format-bytes';

const day = 24 * 60 * 60 * 1000;

export interface UpdaterContext {
  client: UpdateClient;
  /** Store builds are updated by their store. */
  isStoreBuild: boolean;
  send: DesktopWindow['send'];
  ask: (question: Question) => Promise<number>;
  /** Deletes a download that may be damaged. */
  clearCache(): void;
  /** Whether the customer is paying, possibly on a bank's page. */
  isPaying: () => Promise<boolean>;
}

/** Pause before the customer is asked again whether to install an update, if they are paying now. */
const paymentPauseMs = 5 * 60_000;
/** Highest number of these pauses, because an abandoned payment may count as open. */
const mostPauses = 12;

interface DownloadedFile {
  readonly version: string;
  readonly downloadedFile?: string;
}

/**
 * Updates the program, either automatically once a day or when the page's update dialog asks for it. The page's last
 * request decides whether the page or a native dialog reports a finished download.
 */
export class Updater {
  private pageFollows = false;
  private userAsked = false;
  private isDownloading = false;
  /** The last downloaded update, which isn't downloaded again. */
  private downloaded?: DownloadedFile;
  /** Whether the customer has been asked about an update since the last daily check. */
  private wasAsked = false;
  private daily?: NodeJS.Timeout;
  private texts: { message?: string; later?: string; install?: string; title?: string } = {};

  constructor(private readonly context: UpdaterContext) {}

  setTexts(texts: typeof this.texts): void {
    this.texts = texts;
  }

  async request(request: UpdateDownloadRequest): Promise<void> {
    const { client, send } = this.context;
    this.pageFollows = request.startDownlaod === true;
    this.userAsked = request.userInitiatedUpdateCheck === true;
    if (request.installNow) return client.install();
    if (!this.pageFollows) return this.initializeAutoUpdater();
    if (this.isDownloading) {
      return send('onCheckForUpdates', { isDownloading: true, downloadingMsg: 'Downloading in progress...' });
    }
    if (request.forceDownload) this.context.clearCache();

    let offer: OfferedUpdate | null;
    try {
      offer = await client.check();
    } catch (error) {
      return send('onUpdateError', `Error while checking updates: ${messageOf(error)} `);
    }
    if (!offer || (request.forceDownload && !offer.isNewer)) return send('onUpdateError', 'No update available');
    if (this.userAsked && !request.forceDownload) {
      const { version, isNewer } = offer;
      send('onCheckForUpdates', {
        updateInfo: { version },
        versionInfo: { version },
        isUpdateAvailable: isNewer,
        ForceDownload: false,
        UserInitiatedUpdate: true,
        UserClickedStartDownload: request.userClickedStartDownload === true,
        isDownloading: this.isDownloading,
      });
      if (!request.userClickedStartDownload || !isNewer) return;
    }
    try {
      await this.download();
    } catch (error) {
      send('onUpdateError', `Error while Downloading Update: ${messageOf(error)}`);
    }
  }

  /** Looks for an update now and every day from now on. */
  async initializeAutoUpdater(): Promise<void> {
    if (this.context.isStoreBuild) return;
    this.daily ??= setInterval(() => {
      this.wasAsked = false;
      void this.updateInBackground();
    }, day).unref();
    await this.updateInBackground();
  }

  stop(): void {
    clearInterval(this.daily);
  }

  private async updateInBackground(): Promise<void> {
    if (this.isDownloading || this.wasAsked) return;
    // The dialog that made an earlier request may have been closed since.
    this.pageFollows = this.userAsked = false;
    try {
      const offer = await this.context.client.check();
      if (!offer?.isNewer) return;
      if (offer.version === this.downloaded?.version) await this.offerInstallation(this.downloaded);
      else await this.download();
    } catch (error) {
      // Only logs the error, because the customer didn't ask for this check.
      console.warn(`Update error: ${messageOf(error)}`);
    }
  }

  private async download(): Promise<void> {
    if (this.isDownloading) return;
    this.isDownloading = true;
    const update = await this.context.client
      .download((state) => {
        if (this.pageFollows) this.context.send('onUpdateProgress', progressOf(state));
      })
      .finally(() => (this.isDownloading = false));
    this.downloaded = update;
    await this.offerInstallation(update);
  }

  private async offerInstallation(update: DownloadedFile): Promise<void> {
    const { client, send, ask, isPaying } = this.context;
    if (this.pageFollows) {
      send('onUpdateComplete', { ...update, UPDATEDOWNLOADED: true, UserInitiatedUpdate: this.userAsked });
      // Leaves time for the page's message that the program is about to restart.
      if (!this.userAsked) setTimeout(() => client.install(), 3000);
      return;
    }
    this.wasAsked = true;
    for (let pauses = 0; pauses < mostPauses && (await isPaying()); pauses++)
      await new Promise((resolve) => setTimeout(resolve, paymentPauseMs).unref());
    const { message, later, install, title } = this.texts;
    const answer = await ask({
      kind: 'info',
      title: title ?? 'Install Update',
      message: message ?? 'The update has been downloaded. Would you like to install it now.?',
      buttons: [later ?? 'Later', install ?? 'Install Now'],
      cancelButton: 0,
    });
    if (answer === 1) client.install();
  }
}

const progressOf = (state: DownloadState) => ({
  percent: state.percent.toFixed(1),
  transferred: formatBytes(state.transferredBytes),
  total: formatBytes(state.totalBytes),
  speed: `${formatBytes(state.bytesPerSecond)}/s`,
});

const messageOf = (error: unknown): string => (error instanceof Error ? error.message : String(error));
