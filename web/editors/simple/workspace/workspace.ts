import { computed, Injectable, signal } from '@angular/core';
import type { OpenRequest } from '#web/editors/shared/opening';
import type { SimpleSession } from '../tab/simple-session';

/** A project that is open in a tab. */
export interface WorkspaceTab {
  /** Of the project, which is never open twice. */
  readonly albumCode: string;
  readonly request: OpenRequest;
}

/** The projects that are open side by side. Those not on the screen keep everything but their page. */
@Injectable()
export class Workspace {
  private readonly open = signal<readonly WorkspaceTab[]>([]);
  readonly tabs = this.open.asReadonly();
  readonly active = signal('');
  /** Each tab's screen tells its session here, so that the strip above knows names and unsaved work. */
  private readonly known = signal<ReadonlyMap<string, SimpleSession>>(new Map());
  readonly sessions = computed(() => this.open().flatMap(({ albumCode }) => this.known().get(albumCode) ?? []));

  /** Opens a project in a tab of its own, or shows the tab that it has. */
  show(request: OpenRequest): void {
    const { albumCode } = request;
    if (!this.open().some((tab) => tab.albumCode === albumCode))
      this.open.update((tabs) => [...tabs, { albumCode, request }]);
    this.active.set(albumCode);
  }

  /** Takes a tab away, whose neighbour comes to the front. Whoever calls has asked about unsaved work. */
  close(albumCode: string): void {
    const place = this.open().findIndex((tab) => tab.albumCode === albumCode);
    this.open.update((tabs) => tabs.filter((tab) => tab.albumCode !== albumCode));
    if (this.active() === albumCode) this.active.set((this.open()[place] ?? this.open().at(-1))?.albumCode ?? '');
    this.known.update((sessions) => new Map([...sessions].filter(([code]) => code !== albumCode)));
  }

  sessionOf(albumCode: string): SimpleSession | undefined {
    return this.known().get(albumCode);
  }

  register(albumCode: string, session: SimpleSession): void {
    this.known.update((sessions) => new Map(sessions).set(albumCode, session));
  }
}
