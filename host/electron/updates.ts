import { app, BrowserWindow } from 'electron';
import electronUpdater from 'electron-updater';
import type { UpdateClient } from '../desktop';

/** The runtime's own updater, with the feed that the installer was built for. */
export function runtimeUpdates(): UpdateClient {
  const { autoUpdater } = electronUpdater;
  autoUpdater.autoDownload = false;
  let offered = '';
  return {
    async check() {
      const result = await autoUpdater.checkForUpdates();
      if (!result) return null;
      offered = result.updateInfo.version;
      return { version: offered, isNewer: result.isUpdateAvailable };
    },
    async download(progress) {
      const tell = (state: electronUpdater.ProgressInfo): void =>
        progress({
          percent: state.percent,
          transferredBytes: state.transferred,
          totalBytes: state.total,
          bytesPerSecond: state.bytesPerSecond,
        });
      autoUpdater.on('download-progress', tell);
      try {
        const [downloadedFile] = await autoUpdater.downloadUpdate();
        return { version: offered, downloadedFile };
      } finally {
        autoUpdater.off('download-progress', tell);
      }
    },
    install() {
      const windows = BrowserWindow.getAllWindows();
      // On macOS the program runs on without a window.
      if (!windows.length) return autoUpdater.quitAndInstall();
      // The installer starts without asking, so that the windows go first: one with unsaved work may stay.
      app.prependOnceListener('window-all-closed', () => autoUpdater.quitAndInstall());
      for (const window of windows) window.close();
    },
  };
}
