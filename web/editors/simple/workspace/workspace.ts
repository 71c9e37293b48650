import { computed, DestroyRef, effect, inject, Injectable, resource, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { retryWhenBack } from '#web/api/mend-when-back';
import type { KeptTab } from '#web/api/session/kept-tabs';
import { SessionStore } from '#web/api/session/session-store';
import { type Identity, isSameCustomer } from '#web/api/session/user-info';
import { EnvironmentConfig } from '#web/core/edition/environment';
import type { OpenRequest } from '#web/editors/shared/opening';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { Pictures } from '#web/photos/pictures/pictures';
import type { Format } from '../copies/format-dialog';

/** A project that is open in a tab. */
export interface WorkspaceTab {
  /** Code of the project's album. A project is never open in two tabs. */
  readonly albumCode: string;
  readonly request: OpenRequest;
  /** The tab as it was stored in the last session. The project itself opens when the tab is first shown. */
  readonly kept?: KeptTab;
}

/** The projects that are open in tabs. Hidden tabs keep everything except the drawn page. */
@Injectable()
export class Workspace {
  private readonly store = inject(SessionStore);
  private readonly open = signal<readonly WorkspaceTab[]>([]);
  readonly tabs = this.open.asReadonly();
  readonly active = signal('');
  /**
   * The sessions of the tabs by album code. Each editor registers its session, so that the tab strip knows names and
   * unsaved changes.
   */
  private readonly known = signal<ReadonlyMap<string, ProjectSession>>(new Map());
  readonly sessions = computed(() => this.open().flatMap(({ albumCode }) => this.known().get(albumCode) ?? []));
  /** Shared by all tabs, because several projects often use the same photos. */
  readonly pictures = new Pictures(EnvironmentConfig);
  private readonly shop = inject(DataService);
  /** The photo print formats of the shop. They load only after the first page is visible. */
  readonly printFormats = resource({
    params: () => this.sessions().some(({ view }) => view.hasShown()) || undefined,
    loader: async (): Promise<readonly Format[]> => {
      const reply = await this.shop.getAlternateProducts({ productCode: '', preview: 'PRINT' });
      if (!reply.success || !Array.isArray(reply.data)) return [];
      return reply.data.map((each) => ({ productCode: each.oemProductCode, name: each.online_title }));
    },
    defaultValue: [],
  });
  /** The customer who owns the tabs. */
  private owner?: Identity;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.pictures.dispose());
    retryWhenBack(
      () => !this.printFormats.isLoading() && !this.printFormats.value().length,
      () => this.printFormats.reload(),
    );
    this.restoreTabs();
    effect(() => {
      this.restoreTabs();
      // Projects have no name yet if the customer leaves while they are being opened.
      this.keep(this.open().flatMap((tab) => (this.named(tab).name ? this.named(tab) : [])));
    });
  }

  /** Restores the tabs of the last session as soon as the customer is known. */
  private restoreTabs(): void {
    if (this.owner) return;
    const user = this.store.user();
    if (!user || user.userType === 'Guest') return;
    this.owner = user;
    const there = new Set(this.open().map(({ albumCode }) => albumCode));
    const kept = this.store
      .openProjects()
      .filter(({ albumCode }) => !there.has(albumCode))
      .map((tab) => ({ albumCode: tab.albumCode, request: requestOf(tab), kept: tab }));
    if (kept.length) this.open.update((tabs) => [...kept, ...tabs]);
  }

  /** Shows a tab that is already open. Returns false if there is none. */
  proceed(): boolean {
    this.restoreTabs();
    const last = this.open().at(-1);
    if (last && !this.active()) this.active.set(last.albumCode);
    return !!last;
  }

  /** Opens a project in a new tab, or shows its existing tab. */
  show(request: OpenRequest): void {
    const { albumCode } = request;
    if (!this.open().some((tab) => tab.albumCode === albumCode))
      this.open.update((tabs) => [...tabs, { albumCode, request }]);
    this.active.set(albumCode);
  }

  /** Closes a tab and shows the next one. The caller has already asked about unsaved changes. */
  close(albumCode: string): void {
    const place = this.open().findIndex((tab) => tab.albumCode === albumCode);
    this.open.update((tabs) => tabs.filter((tab) => tab.albumCode !== albumCode));
    if (this.active() === albumCode) this.active.set((this.open()[place] ?? this.open().at(-1))?.albumCode ?? '');
    this.known.update((sessions) => new Map([...sessions].filter(([code]) => code !== albumCode)));
  }

  /** Closes the tab of a session, even if its project never loaded. */
  closeTabOf(session: ProjectSession): void {
    for (const [albumCode, known] of this.known()) if (known === session) this.close(albumCode);
  }

  /** Forgets the stored tabs when the customer deliberately leaves the editor. */
  forget(): void {
    this.keep([]);
  }

  /** Describes a tab by its open project, or by what was stored if the project isn't open yet. */
  named({ albumCode, request, kept }: WorkspaceTab): KeptTab {
    const session = this.known().get(albumCode);
    const isOpen = session?.state() === 'open';
    return {
      albumCode,
      // The project may have been converted to another product.
      productCode: (isOpen && session.product().productCode) || request.productCode,
      name: (isOpen && session.projectName()) || kept?.name || '',
      product: (isOpen && session.product().name) || kept?.product || '',
      copies: request.choice?.copies,
    };
  }

  sessionOf(albumCode: string): ProjectSession | undefined {
    return this.known().get(albumCode);
  }

  register(albumCode: string, session: ProjectSession): void {
    this.known.update((sessions) => new Map(sessions).set(albumCode, session));
  }

  /** Stores the tabs, but only for their owner: another customer's tabs must not be overwritten. */
  private keep(tabs: readonly KeptTab[]): void {
    if (this.owner && isSameCustomer(this.owner, this.store.user())) this.store.keepOpenProjects(tabs);
  }
}

const requestOf = ({ productCode, albumCode, copies }: KeptTab): OpenRequest => ({
  productCode,
  albumCode,
  choice: { copies },
});
