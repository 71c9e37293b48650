import { urlScheme } from '#editions/editions';
import type { DataService } from '#web/api/data-service';
import { edition, EnvironmentConfig } from '#web/core/edition/environment';

/** Address at which the desktop program answers if it is running on this computer. */
const programAddress = 'http://127.0.0.1:45875/ping';
const patience = 2000;

/** Opens the desktop program from a browser. If it doesn't open, downloads the shop's installer. */
export async function openProgram(shop: DataService): Promise<void> {
  const scheme = urlScheme(edition, EnvironmentConfig.environmentType === edition.stageEnvironmentType);
  const [isRunning, hasLeft] = await Promise.all([isProgramRunning(scheme), opensProgram(`${scheme}://`)]);
  if (isRunning || hasLeft) return;
  const deviceType = /mac/i.test(navigator.userAgent) ? 'DesktopApp-Mac' : 'DesktopApp-Win';
  const reply = await shop.getLatestAppDownload({ deviceType });
  if (reply.success && /^https?:\/\//.test(reply.data.deviceUrl)) location.assign(reply.data.deviceUrl);
}

/** Whether the program of this edition is running. That of another edition may answer at the same address. */
async function isProgramRunning(scheme: string): Promise<boolean> {
  try {
    const reply = await fetch(programAddress, { signal: AbortSignal.timeout(patience) });
    return ((await reply.json()) as { protocol?: string }).protocol === scheme;
  } catch {
    return false;
  }
}

/** Whether the system opens a program for the link: the page then loses the focus or is covered. */
function opensProgram(link: string): Promise<boolean> {
  return new Promise((resolve) => {
    const watch = new AbortController();
    const end = (hasLeft: boolean): void => {
      watch.abort();
      resolve(hasLeft);
    };
    addEventListener('blur', () => end(true), watch);
    document.addEventListener('visibilitychange', () => end(true), watch);
    setTimeout(end, patience, false);
    location.assign(link);
  });
}
