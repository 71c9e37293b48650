import { computed, DestroyRef, effect, inject, Injectable, resource, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { mendWhenBack } from '#web/api/mend-when-back';
import type { KeptTab } from '#web/api/session/kept-tabs';
import { SessionStore } from '#web/api/session/session-store';
import { EnvironmentConfig } from '#web/core/edition/environment';
import type { OpenRequest } from '#web/editors/shared/opening';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { Pictures } from '#web/photos/pictures/pictures';
import type { Format } from '../copies/format-dialog';

/** A project that is open in a tab. */
export interface WorkspaceTab {
  /** Of the project, which is never open twice. */
  readonly albumCode: string;
  readonly request: OpenRequest;
  /** What it was called when the program ended. It is opened when it is first looked at. */
  readonly kept?: KeptTab;
}

/** The projects that are open side by side. Those not on the screen keep everything but their page. */
@Injectable()
export class Workspace {
  private readonly store = inject(SessionStore);
  private readonly open = signal<readonly WorkspaceTab[]>([]);
  readonly tabs = this.open.asReadonly();
  readonly active = signal('');
  /** Each tab's screen tells its session here, so that the strip above knows names and unsaved work. */
  private readonly known = signal<ReadonlyMap<string, ProjectSession>>(new Map());
  readonly sessions = computed(() => this.open().flatMap(({ albumCode }) => this.known().get(albumCode) ?? []));
  /** The pictures of all projects: the photos of several are often the same. */
  readonly pictures = new Pictures(EnvironmentConfig);
  private readonly shop = inject(DataService);
  /** The formats of photo prints that the shop has. Nothing is asked for before the first page is there. */
  readonly printFormats = resource({
    params: () => this.sessions().some(({ hasShown }) => hasShown()) || undefined,
    loader: async (): Promise<readonly Format[]> => {
      const reply = await this.shop.getAlternateProducts({ productCode: '', preview: 'PRINT' });
      if (!reply.success || !Array.isArray(reply.data)) return [];
      return reply.data.map((each) => ({ productCode: each.oemProductCode, name: each.online_title }));
    },
    defaultValue: [],
  });
  /** The customer whose tabs these are. */
  private owner?: string;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.pictures.dispose());
    mendWhenBack(
      () => !this.printFormats.isLoading() && !this.printFormats.value().length,
      () => this.printFormats.reload(),
    );
    this.bringBack();
    effect(() => {
      this.bringBack();
      this.keep(this.open().map((tab) => this.named(tab)));
    });
  }

  /** What the customer had open when the program ended, as soon as it is known who they are. */
  private bringBack(): void {
    if (this.owner) return;
    this.owner = this.store.user()?.Email;
    if (!this.owner) return;
    const there = new Set(this.open().map(({ albumCode }) => albumCode));
    const kept = this.store
      .openProjects()
      .filter(({ albumCode }) => !there.has(albumCode))
      .map((tab) => ({ albumCode: tab.albumCode, request: requestOf(tab), kept: tab }));
    if (kept.length) this.open.update((tabs) => [...kept, ...tabs]);
  }

  /** Shows what is open already; answers whether there is anything. */
  goOn(): boolean {
    this.bringBack();
    const last = this.open().at(-1);
    if (last && !this.active()) this.active.set(last.albumCode);
    return !!last;
  }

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

  /** The tab that shows the project of a session, which may not have come. */
  closeTabOf(session: ProjectSession): void {
    for (const [albumCode, known] of this.known()) if (known === session) this.close(albumCode);
  }

  /** Forgets all tabs: whoever leaves by the way out has done with them. */
  forget(): void {
    this.keep([]);
  }

  /** How the tab is called: by its project, or as it was kept. */
  named({ albumCode, request, kept }: WorkspaceTab): KeptTab {
    const session = this.known().get(albumCode);
    const isOpen = session?.state() === 'open';
    return {
      albumCode,
      // The project may have become another product.
      productCode: (isOpen && session.product().productCode) || request.productCode,
      name: (isOpen && session.projectName()) || kept?.name || '',
      product: (isOpen && session.product().name) || kept?.product || '',
    };
  }

  sessionOf(albumCode: string): ProjectSession | undefined {
    return this.known().get(albumCode);
  }

  register(albumCode: string, session: ProjectSession): void {
    this.known.update((sessions) => new Map(sessions).set(albumCode, session));
  }

  /** Keeps the tabs for their owner alone: what somebody else had open isn't overwritten. */
  private keep(tabs: readonly KeptTab[]): void {
    if (this.owner && this.store.user()?.Email === this.owner) this.store.keepOpenProjects(tabs);
  }
}

const requestOf = ({ productCode, albumCode }: KeptTab): OpenRequest => ({ productCode, albumCode });
