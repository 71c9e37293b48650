import { effect, inject, Injectable, type Signal, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import { KeptPhotos } from '../kept-photos';
import { surplusPhotos } from '../library/doubles';
import { LibraryStore } from '../library/library-store';
import { TickedPhotos } from './ticked-photos';

/** Shows only the photos that exist more than once, as long as the page's address contains "only=doubles". */
@Injectable()
export class DoublesView {
  private readonly store = inject(LibraryStore);
  private readonly ticked = inject(TickedPhotos);
  private readonly kept = inject(KeptPhotos);
  private readonly router = inject(Router);
  private readonly toasts = inject(Toasts);
  private only: Signal<string | undefined> = signal(undefined);
  readonly isSearching = signal(false);

  /** Starts following the address. Stops when the calling component is destroyed. */
  follow(only: Signal<string | undefined>): void {
    this.only = only;
    effect(() => {
      const isWanted = only() === 'doubles' && this.store.isTimeline() && this.store.state() === 'there';
      untracked(() => (isWanted ? void this.show() : this.store.onlyDoubles.set(false)));
    });
    let hadSome = false;
    effect(() => {
      if (only() !== 'doubles') hadSome = false;
      if (!this.store.onlyDoubles()) return;
      if (this.store.shown().length) hadSome = true;
      else untracked(() => void this.end(hadSome));
    });
  }

  async toggle(): Promise<void> {
    const { onlyDoubles } = this.store;
    // The address already asks for duplicates, but the list was reloaded since.
    if (!onlyDoubles() && this.only()) return this.show();
    await this.ask(onlyDoubles() ? null : 'doubles');
  }

  /**
   * Ticks all but one of each set of duplicates. Those in albums or set aside stay, because they would be missing there.
   */
  async tickSurplus(): Promise<void> {
    const inAlbums = await this.store.imagesInAlbums();
    if (!inAlbums) return this.toasts.error(noAnswer());
    const mustStay = new Set([...inAlbums, ...this.kept.selected().keys()]);
    this.store.tick(
      this.store.groups().flatMap(({ photos }) => surplusPhotos(photos ?? [], mustStay)),
      true,
    );
  }

  private ask(only: 'doubles' | null, replaceUrl = false): Promise<boolean> {
    return this.router.navigate([], { queryParams: { only }, queryParamsHandling: 'merge', replaceUrl });
  }

  /** Duplicates can only be found once all photos are loaded. */
  private async show(): Promise<void> {
    const view = this.store.view();
    this.isSearching.set(true);
    await this.store.loadAll();
    this.isSearching.set(false);
    if (this.store.view() !== view || !this.only()) return;
    // Ticked photos that are no longer shown would be deleted together with the duplicates.
    const left = this.ticked.loose();
    this.store.untickAll();
    this.store.onlyDoubles.set(true);
    await this.ticked.mayUntick(left);
  }

  /**
   * Ends the search when there are no duplicates. A search by import day continues by date taken, because only there
   * photos of different imports share a group. Customers who have just deleted duplicates aren't told that there are
   * none.
   */
  private async end(hadSome: boolean): Promise<void> {
    this.store.onlyDoubles.set(false);
    // The customer may be on the way to another list.
    if (this.router.currentNavigation()) return;
    if (this.store.view().kind === 'imported')
      return void this.router.navigate([], { queryParams: { view: 'taken', only: 'doubles' }, replaceUrl: true });
    if (!hadSome) this.toasts.info('web.myphotos_no_duplicates');
    await this.ask(null, true);
  }
}
