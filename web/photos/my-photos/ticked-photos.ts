import { computed, inject, Injectable } from '@angular/core';
import { ASK } from '#web/core/ask';
import { Toasts } from '#web/core/toasts';
import type { PhotoRecord } from '#web/document/photo-record';
import { KeptPhotos } from '../kept-photos';
import { LibraryStore } from '../library/library-store';
import { selectionOf } from '../library/selection';
import { inUsualOrder } from './photo-order';

/** The photos that the customer has ticked, and what happens to them when the view changes. */
@Injectable()
export class TickedPhotos {
  private readonly store = inject(LibraryStore);
  private readonly kept = inject(KeptPhotos);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);

  /** In the order of the album that is shown, or else by date: customers tick photos in any order. */
  readonly photos = computed((): readonly PhotoRecord[] => {
    const selected = this.store.selected();
    if (this.store.isTimeline()) return inUsualOrder([...selected.values()]);
    return [
      ...selectionOf([
        ...(this.store.groups()[0]?.photos ?? []).filter(({ Image }) => selected.has(Image)),
        ...selected.values(),
      ]).values(),
    ];
  });
  /**
   * Photos to which an action applies: the ticked ones, or all in the view of photos that are set aside if none are
   * ticked.
   */
  readonly targets = computed(() =>
    this.store.view().kind === 'selected' && !this.photos().length ? this.kept.photos() : this.photos(),
  );

  /** Returns the ticked photos that aren't set aside. */
  readonly loose = (): readonly PhotoRecord[] => this.photos().filter(({ Image }) => !this.kept.selected().has(Image));

  /**
   * Asks whether to set the ticked photos aside, because ticks are lost with the view. Returns false if the customer
   * cancels.
   */
  async mayUntick(photos: readonly PhotoRecord[] = this.loose()): Promise<boolean> {
    if (!photos.length) return true;
    const answer = await this.ask({
      title: 'web.myphotos_move_to_permanent_title',
      text: 'web.myphotos_move_to_permanent_message',
      buttons: [
        { answer: 'drop', text: 'web.myphotos_move_to_permanent_cancel' },
        { answer: 'keep', text: 'web.myphotos_move_to_permanent_ok' },
      ],
    });
    if (answer === 'keep') this.kept.keep(photos);
    return !!answer;
  }

  keep(): void {
    const added = this.loose();
    this.kept.keep(added);
    this.store.untickAll();
    this.toasts.info('web.myphotos_top_sec_view_selected_photos_added', { d: added.length });
  }

  async clear(): Promise<void> {
    const answer = await this.ask({
      title: 'web.myphotos_clear_selction_popup_title',
      text: 'web.myphotos_clear_selction_popup_label',
      buttons: [
        { answer: 'no', text: 'web.myphotos_clear_selection_popup_no_btn' },
        { answer: 'clear', text: 'web.myphotos_clear_selection_popup_yes_btn' },
      ],
    });
    if (answer === 'clear') this.store.untickAll();
  }
}
