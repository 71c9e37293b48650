import { Injectable, signal } from '@angular/core';
import { keepValue, keptValue, tellHost } from '#web/core/kept-values';
import { type KeptTab, readKeptTabs, writeKeptTabs } from './kept-tabs';
import { readUserInfo, type UserInfo } from './user-info';

/** The only code that writes `userInfo`. Notifies other windows. The desktop host keeps a copy for the next start. */
@Injectable({ providedIn: 'root' })
export class SessionStore {
  private readonly current = signal(readUserInfo());
  readonly user = this.current.asReadonly();
  /** Counts the requests that the shop refused a user, because it may have forgotten the session. */
  readonly refusals = signal(0);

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
    tellHost();
  }

  /** The projects that this customer had open side by side when the program ended. */
  openProjects(): readonly KeptTab[] {
    return readKeptTabs(keptValue('openProjects'), this.user());
  }

  keepOpenProjects(tabs: readonly KeptTab[]): void {
    keepValue('openProjects', writeKeptTabs(tabs, this.user()));
  }

  /** Called for a project that the customer no longer has, so that it isn't opened again with the others. */
  forgetOpenProject(albumCode: string): void {
    const tabs = this.openProjects();
    if (tabs.some((tab) => tab.albumCode === albumCode))
      this.keepOpenProjects(tabs.filter((tab) => tab.albumCode !== albumCode));
  }
}
