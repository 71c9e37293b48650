import { app, BrowserWindow } from 'electron';
import electronUpdater from 'electron-updater';
import type { UpdateClient } from '../desktop';

/** Creates an update client for Electron's updater, which uses the feed set in the installer. */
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
      // Closes the windows before the installer runs, because the installer doesn't ask about unsaved changes. A window
      // with such changes may stay open.
      app.prependOnceListener('window-all-closed', () => autoUpdater.quitAndInstall());
      for (const window of windows) window.close();
    },
  };
}
