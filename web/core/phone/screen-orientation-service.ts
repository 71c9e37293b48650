import { Injectable } from '@angular/core';

const lockedPageKey = 'PAGECODE';

/** Keeps one page of the program upright on a phone. */
@Injectable({ providedIn: 'root' })
export class ScreenOrientationService {
  async detectAndSetOrientation(pageCode: string): Promise<void> {
    if (!window.phoneShell) return;
    if (localStorage.getItem(lockedPageKey) === pageCode) {
      await window.phoneShell.lockOrientation('portrait-primary');
    } else {
      localStorage.removeItem(lockedPageKey);
      await window.phoneShell.unlockOrientation();
    }
  }
}
