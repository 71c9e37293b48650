import { Injectable, signal } from '@angular/core';
import type { StoredSession } from '#host/bridge-contract';
import { type KeptTab, readKeptTabs, writeKeptTabs } from './kept-tabs';
import { readUserInfo, type UserInfo } from './user-info';

/** When the customer last did something, as text of a date. */
export const activityKey = 'ng2Idle.lastactivity.doneat';

/** The projects that the customer has open side by side. */
const openProjectsKey = 'openProjects';

/**
 * The one writer of `userInfo`. The desktop host keeps a copy beyond the end of the program, and other windows hear of
 * each change.
 */
@Injectable({ providedIn: 'root' })
export class SessionStore {
  private readonly current = signal(readUserInfo());
  readonly user = this.current.asReadonly();
  /** How often the shop refused a user something: it may have forgotten the session. */
  readonly refusals = signal(0);
  private hostIsTold = Promise.resolve();

  constructor() {
    // A key of null means that another window has cleared everything.
    addEventListener('storage', ({ key }) => {
      if (key === 'userInfo' || key === null) this.latest();
    });
  }

  /** Who is there by now, also if another window has just begun or ended the session. */
  latest(): UserInfo | null {
    this.current.set(readUserInfo());
    return this.current();
  }

  set(user: UserInfo | null): void {
    if (user) localStorage.setItem('userInfo', JSON.stringify(user));
    else localStorage.removeItem('userInfo');
    this.current.set(user);
    this.tellHost();
  }

  /** What this customer had open side by side when the program ended. */
  openProjects(): readonly KeptTab[] {
    return readKeptTabs(localStorage.getItem(openProjectsKey), this.user()?.Email ?? '');
  }

  keepOpenProjects(tabs: readonly KeptTab[]): void {
    const text = writeKeptTabs(tabs, this.user()?.Email ?? '');
    if (text === localStorage.getItem(openProjectsKey)) return;
    localStorage.setItem(openProjectsKey, text);
    this.tellHost();
  }

  /** A project that the customer no longer has isn't opened again with the others. */
  forgetOpenProject(albumCode: string): void {
    const tabs = this.openProjects();
    if (tabs.some((tab) => tab.albumCode === albumCode))
      this.keepOpenProjects(tabs.filter((tab) => tab.albumCode !== albumCode));
  }

  /** Keeps the session in the host, or has it forgotten there; one after the other, so that the last one counts. */
  tellHost(): void {
    const { desktopBridge } = window;
    if (!desktopBridge) return;
    const userInfo = localStorage.getItem('userInfo');
    const session: StoredSession | null = userInfo
      ? {
          userInfo,
          lastActivity: localStorage.getItem(activityKey),
          openProjects: localStorage.getItem(openProjectsKey),
          orderNo: localStorage.getItem('orderNo'),
          paymentType: localStorage.getItem('paymentType'),
        }
      : null;
    this.hostIsTold = this.hostIsTold
      .then(() => (session ? desktopBridge.saveUserInfo(JSON.stringify(session)) : desktopBridge.clearUserInfo()))
      .catch((error: unknown) => console.warn('The session could not be kept for the next start.', error));
  }
}
