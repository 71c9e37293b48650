/*
 * Lists the store's designs, narrowed first to the library or the customer's own and then, for
 * products with a cover, to cover or page designs. The lists are computed from signals, so a
 * saved, deleted or newly loaded design shows up without a refresh here. Applying, switching and
 * deleting are handed to functions that receive the session and the store.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { IdeaPageRecord } from '#web/api/records/themes';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { isForCover } from '#web/document/designs/read-design';
import { productKind } from '#web/document/product-traits';
import { LargeView, neighbour } from '../large-view';
import { LoadingNotice } from '../loading-notice';
import { startDrag } from '../photos/dragging';
import { ProjectSession } from '../project-session';
import { putDesign } from './apply-theme';
import { DesignPicture } from './design-picture';
import { DesignStore } from './design-store';
import { deleteDesign, switchDesign } from './own-designs';

/** Panel with designs for the open page, from the library and the customer's own. */
@Component({
  selector: 'app-designs-panel',
  imports: [LoadingNotice, DesignPicture, IconButton, LargeView, Icon, TranslatePipe],
  templateUrl: './designs-panel.html',
  styleUrl: './designs-panel.css',
  host: { class: 'ed-panel', role: 'complementary' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DesignsPanel {
  private readonly session = inject(ProjectSession);
  protected readonly store = inject(DesignStore);

  protected readonly isOwn = signal(false);
  protected readonly hasOwn = computed(() => this.store.own().length > 0);
  /**
   * Falls back to the library when the last own design is gone, even while isOwn is still true.
   */
  private readonly offered = computed(() => (this.isOwn() && this.hasOwn() ? this.store.own() : this.store.library()));
  /** Books and calendars have separate designs for their covers. */
  protected readonly hasCover = computed(
    () =>
      ['BOOK', 'CALENDAR'].includes(productKind(this.session.product().preview)) &&
      this.session.editor.project().pages[0]?.kind === 'cover',
  );
  /** Follows the open page until the customer chooses. */
  protected readonly isForCover = linkedSignal(() => this.session.editor.page()?.kind === 'cover');
  /**
   * Counts come from the list before it is split by kind, so both numbers stay the same whichever
   * kind is selected.
   */
  protected readonly kinds = computed(() =>
    [true, false].map((isCover) => ({
      isCover,
      text: isCover ? 'resources.cover_type_designs' : 'resources.page_type_designs',
      count: this.offered().filter((design) => isForCover(design) === isCover).length,
    })),
  );
  protected readonly designs = computed(() =>
    this.hasCover() ? this.offered().filter((design) => isForCover(design) === this.isForCover()) : this.offered(),
  );
  /**
   * Undefined when the page has no design, and also after a customer applies a design of their
   * own, because putDesign then clears the id.
   */
  protected readonly applied = computed(() => this.session.editor.page()?.idPageId);
  protected readonly preview = signal<IdeaPageRecord | undefined>(undefined);
  protected readonly folderOf = ({ parentPageId, pageId }: IdeaPageRecord): string => parentPageId || pageId;
  protected readonly startDrag = startDrag;

  /**
   * Moves within the filtered list, so the large view stays with the kind that is on show. Does
   * nothing while no preview is open.
   */
  protected step(by: 1 | -1): void {
    this.preview.update((design) => design && neighbour(this.designs(), design, by));
  }

  protected async apply(design: IdeaPageRecord): Promise<void> {
    // The preview stays open if the design was not applied, for example because the customer
    // declined the question about other pages.
    if (await putDesign(this.session, this.store, design)) this.preview.set(undefined);
  }

  constructor() {
    // Starts loading the designs that a signed-in customer has saved, which the store holds back
    // until now.
    this.store.isChoosing.set(true);
  }

  /** Saves the open page as a design. The designs of designers belong to a theme. */
  protected async save(): Promise<void> {
    if (this.store.isDesigner() && !this.store.themeId()) return this.session.toasts.info('toaster.no_theme_selected');
    const { SaveDesignDialog } = await import('./save-design-dialog');
    // Compared by identity below: the computed list returns the same array until something it
    // depends on changes, so closing the dialog without saving leaves the tab as it was.
    const before = this.store.own();
    await this.session.dialog(SaveDesignDialog);
    if (this.store.own() !== before) this.isOwn.set(true);
  }

  protected switch(design: IdeaPageRecord): void {
    void switchDesign(this.session, this.store, design);
  }

  protected remove(design: IdeaPageRecord): void {
    void deleteDesign(this.session, this.store, design);
  }
}
