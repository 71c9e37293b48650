import { CdkDrag, type CdkDragDrop, CdkDropList, CdkDropListGroup } from '@angular/cdk/drag-drop';
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogTitle } from '#web/core/controls/dialog-title';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import type { PhotoRecord } from '#web/document/photo-record';
import { productKind } from '#web/document/product-traits';
import { LeftOutPhotos } from '#web/editors/shared/auto-design/left-out-photos';
import { turnLeft } from '#web/editors/shared/auto-design/turn-left';
import { beginWizard, type CoverSide, type SortKey } from '#web/editors/shared/auto-design/wizard-state';
import { moves } from '#web/editors/shared/pages/page-commands';
import { ProjectSession } from '#web/editors/shared/project-session';
import { PrintedField } from '#web/editors/shared/texts/printed-field';
import { PhotoThumb } from '#web/photos/library/photo-thumb';
import { PhotoViewer } from '#web/photos/library/photo-viewer';
import { between } from '#web/photos/library/selection';
import { Chapters, type PhotoChapter } from './chapters';

/**
 * Puts photos in the order in which the product will show them. For books, the customer can also create chapters and
 * choose the cover and the number of pages. Closes with a `BookDesign`, with 'back' to choose other photos, or with
 * 'by-itself' to design everything automatically.
 */
@Component({
  selector: 'app-photo-order',
  imports: [
    LeftOutPhotos,
    CdkDrag,
    CdkDropList,
    CdkDropListGroup,
    DialogTitle,
    Hint,
    IconButton,
    Icon,
    NgbDropdownModule,
    NgTemplateOutlet,
    PhotoThumb,
    PhotoViewer,
    PrintedField,
    TranslatePipe,
  ],
  templateUrl: './photo-order.html',
  styleUrl: './photo-order.css',
  host: { class: 'calm', '[class.is-book]': 'isBook', '(keydown.escape)': 'escape($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoOrder {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  protected readonly state = beginWizard(this.session);
  /** Only books have chapters and a page count to choose. A calendar has one page per month. */
  protected readonly isBook = productKind(this.session.product().preview) === 'BOOK';
  protected readonly chapters = new Chapters(this.state.photos, this.session.wish().chapters);
  protected readonly inChapters = signal(!!this.session.wish().chapters);
  protected readonly modes: readonly { key: SortKey; text: string }[] = [
    { key: 'imageDate', text: 'lite.editor_sorting_photos.tab_by_date' },
    { key: 'imageName', text: 'lite.editor_sorting_photos.tab_by_name' },
  ];

  protected readonly ways = moves;
  /** Index of the photo that is shown large. */
  protected readonly viewed = signal<number | undefined>(undefined);
  /** New position of a moved photo, for screen readers. */
  protected readonly moved = signal('');
  /** The selected photos, which are moved, rotated or removed together. */
  protected readonly picked = signal<ReadonlySet<string>>(new Set());
  /** The last selected photo, from which Shift extends the selection. */
  private last?: string;
  /** Index of the chosen page count among the available ones. */
  protected readonly choice = computed(() =>
    this.state.choices().findIndex(({ count }) => count === this.state.pageCount()),
  );
  protected readonly pages = computed(() => this.state.choices()[this.choice()]?.shown);

  protected readonly turn = (photos: readonly PhotoRecord[]) =>
    turnLeft(this.session, photos, (photo) => this.state.refresh(photo));
  protected readonly pickedPhotos = (): readonly PhotoRecord[] =>
    this.state.photos().filter(({ Image }) => this.picked().has(Image));

  protected sort(key: SortKey): void {
    const isSame = !this.inChapters() && this.state.sortKey() === key;
    this.inChapters.set(false);
    this.state.sort(key, isSame && !this.state.isDescending());
  }

  protected drop({ previousIndex, currentIndex }: CdkDragDrop<unknown>): void {
    this.state.move(previousIndex, currentIndex, this.picked());
  }

  protected isOn(side: CoverSide, { Image }: PhotoRecord): boolean {
    return this.state.onCover(side).some((photo) => photo.Image === Image);
  }

  protected view({ Image }: PhotoRecord): void {
    this.viewed.set(this.state.photos().findIndex((photo) => photo.Image === Image));
  }

  /**
   * Whether a photo can move to a position. Photos without a chapter can't, because they keep the order of all photos.
   */
  protected readonly mayStep = (to: number, chapter?: PhotoChapter): boolean =>
    chapter?.id !== '' && to >= 0 && to < (chapter?.photos ?? this.state.photos()).length;

  protected step({ Image, imageName }: PhotoRecord, place: number, by: 1 | -1, chapter?: PhotoChapter): void {
    if (chapter) this.chapters.move([Image], chapter.id, place + by);
    else this.state.move(place, place + by);
    this.moved.set(`${imageName}: ${place + by + 1} / ${(chapter?.photos ?? this.state.photos()).length}`);
  }

  protected stepPages(step: 1 | -1): void {
    const next = this.state.choices()[this.choice() + step];
    if (next) this.state.choosePages(next.count);
  }

  protected pick({ Image }: PhotoRecord, { shiftKey }: MouseEvent): void {
    const shown = this.inChapters() ? this.chapters.all().flatMap(({ photos }) => photos) : this.state.photos();
    const further = shiftKey ? between(shown, this.last, Image) : [];
    this.last = Image;
    this.picked.update((picked) => {
      const next = new Set(picked);
      if (!next.delete(Image) || further.length) next.add(Image);
      for (const photo of further) next.add(photo.Image);
      return next;
    });
  }

  protected async remove(photos: readonly PhotoRecord[]): Promise<void> {
    const answer = await this.session.ask({
      title: 'lite.editor_sorting_photos.ask_remove',
      text: 'lite.editor_sorting_photos.ask_remove_text',
      values: { value1: photos.length },
      buttons: [
        { answer: 'no', text: 'cancel' },
        { answer: 'remove', text: 'lite.editor_sorting_photos.remove' },
      ],
    });
    if (answer !== 'remove') return;
    this.state.remove(...photos);
    this.unpick();
  }

  /** Dragging a selected photo moves all selected photos. */
  protected dropInChapter({ item, container, currentIndex }: CdkDragDrop<string, string, string>): void {
    const picked = this.picked();
    this.chapters.move(picked.has(item.data) ? [...picked] : [item.data], container.data, currentIndex);
    this.unpick();
  }

  protected moveTo(id: string): void {
    this.chapters.move([...this.picked()], id);
    this.unpick();
  }

  /** Escape closes an open menu first, and clears the selection only after that. */
  protected escape({ target }: Event): void {
    if (!(target as Element).closest('.more')) this.unpick();
  }

  protected readonly unpick = (): void => this.picked.set(new Set());

  /** Returns to the library to choose other photos. */
  protected goBack(): void {
    this.keepChapters();
    this.modal.close('back');
  }

  protected proceed(): void {
    if (!this.session.layouts().all.length) return this.session.toasts.info('ie_layout_loading_notification');
    // The book gets the cover that the customer sees here, although chapters change the choice of photos.
    const { frontCover, backCover } = this.state.design;
    this.keepChapters();
    const { design } = this.state;
    this.modal.close({ ...design, frontCover, backCover, chapters: design.chapters ?? [] });
  }

  protected designByItself(): void {
    this.keepChapters();
    this.modal.close('by-itself');
  }

  private keepChapters(): void {
    this.state.arrange(this.inChapters() ? this.chapters.made() : undefined);
  }
}
