import { Injectable, signal } from '@angular/core';
import type { StoredSession } from '#host/bridge-contract';
import { type KeptTab, readKeptTabs, writeKeptTabs } from './kept-tabs';
import { readUserInfo, type UserInfo } from './user-info';

/** Storage key for the time of the customer's last activity. */
export const activityKey = 'ng2Idle.lastactivity.doneat';

/** Storage key for the projects that the customer has open side by side. */
const openProjectsKey = 'openProjects';

/** The only code that writes `userInfo`. Notifies other windows. The desktop host keeps a copy for the next start. */
@Injectable({ providedIn: 'root' })
export class SessionStore {
  private readonly current = signal(readUserInfo());
  readonly user = this.current.asReadonly();
  /** Counts the requests that the shop refused a user, because it may have forgotten the session. */
  readonly refusals = signal(0);
  private hostIsTold = Promise.resolve();

  constructor() {
    // A key of null means that another window has cleared everything.
    addEventListener('storage', ({ key }) => {
      if (key === 'userInfo' || key === null) this.latest();
    });
  }

  /** The current user, even if another window has just started or ended the session. */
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

  /** The projects that this customer had open side by side when the program ended. */
  openProjects(): readonly KeptTab[] {
    return readKeptTabs(localStorage.getItem(openProjectsKey), this.user());
  }

  keepOpenProjects(tabs: readonly KeptTab[]): void {
    const text = writeKeptTabs(tabs, this.user());
    if (text === localStorage.getItem(openProjectsKey)) return;
    localStorage.setItem(openProjectsKey, text);
    this.tellHost();
  }

  /** Called for a project that the customer no longer has, so that it isn't opened again with the others. */
  forgetOpenProject(albumCode: string): void {
    const tabs = this.openProjects();
    if (tabs.some((tab) => tab.albumCode === albumCode))
      this.keepOpenProjects(tabs.filter((tab) => tab.albumCode !== albumCode));
  }

  /** Stores or deletes the session in the host. Calls run one after the other, so that the last one counts. */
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
