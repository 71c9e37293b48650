import { CdkDrag, CdkDropList, type CdkDragDrop } from '@angular/cdk/drag-drop';
import { CdkScrollable } from '@angular/cdk/scrolling';
import { ChangeDetectionStrategy, Component, inject, resource, signal } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { PriceService } from '#web/api/price-service';
import { DialogTitle } from '#web/core/controls/dialog-title';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import type { ProductInfo } from '#web/document/context';
import type { PhotoRecord } from '#web/document/photo-record';
import { customerPageCount } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import { PhotoThumb } from '#web/photos/library/photo-thumb';
import { PhotoViewer } from '#web/photos/library/photo-viewer';
import { isUnnamed } from '../default-name';
import { projectPrice } from '../project-price';
import { ProjectSession } from '../project-session';
import { shortestProduct } from '../settings/change-product';
import { LeftOutPhotos } from './left-out-photos';
import { turnLeft } from './turn-left';
import { beginWizard, type CoverSide, type SortKey } from './wizard-state';

/**
 * Prepares an automatic book or calendar: its photos and their order, the cover, and the number of pages. Closes with a
 * `BookDesign`, or with another product if the customer prefers that.
 */
@Component({
  selector: 'app-autodesign',
  imports: [
    CdkDrag,
    CdkDropList,
    CdkScrollable,
    DialogTitle,
    Hint,
    IconButton,
    LeftOutPhotos,
    Icon,
    NgbDropdownModule,
    PhotoThumb,
    PhotoViewer,
    TranslatePipe,
  ],
  templateUrl: './design-wizard.html',
  styleUrl: './design-wizard.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DesignWizard {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  protected readonly state = beginWizard(this.session);
  /**
   * Only books have a choice of page counts. A calendar has one page for each month, so the customer only chooses its
   * front and the order of photos.
   */
  protected readonly isBook = productKind(this.session.product().preview) === 'BOOK';
  /** Name of a new calendar. A book is named after its title, which the customer is asked for later. */
  protected readonly name = signal(!this.isBook && isUnnamed(this.session) ? this.session.projectName() : undefined);
  protected readonly customerPageCount = customerPageCount;
  protected readonly prices = inject(PriceService);
  protected readonly price = projectPrice(this.session, () => this.state.pageCount());
  protected readonly sortKeys: readonly { key: SortKey; text: string }[] = [
    { key: 'imageDate', text: 'autoDesign.sort_date' },
    { key: 'imageName', text: 'autoDesign.sort_name' },
    { key: 'manual', text: 'autoDesign.sort_manual' },
  ];
  /** Index of the photo that is shown enlarged. */
  protected readonly viewed = signal<number | undefined>(undefined);

  /** A product with fewer pages, if the photos don't fill this book. */
  protected readonly shorter = resource({
    params: () =>
      this.isBook && !this.state.isOrdering() && this.state.blankPages() ? this.session.product() : undefined,
    loader: ({ params }) => shortestProduct(this.session, params.minPage),
  }).value;

  /** Uses the dialog only to reorder these photos, without designing a book. */
  beginOrdering(photos: readonly PhotoRecord[]): void {
    this.state.beginOrdering(photos);
  }

  protected drop({ previousIndex, currentIndex }: CdkDragDrop<unknown>): void {
    this.state.move(previousIndex, currentIndex);
  }

  protected async addPhotoToCover(side: CoverSide, photo: PhotoRecord): Promise<void> {
    if (this.state.isFull(side)) {
      await this.session.ask({
        title: 'autoDesign.max_photo_to_cover_warning',
        buttons: [{ answer: 'ok', text: 'autoDesign.max_photo_to_cover_warning_ok' }],
        size: 'sm',
      });
      return;
    }
    if (this.state.isOnCover(photo)) {
      const answer = await this.session.ask({
        title: 'autoDesign.image_already_added_popup_title',
        text: 'autoDesign.image_already_added_popup_message',
        buttons: [
          { answer: 'no', text: 'autoDesign.image_already_added_popup_cta_no' },
          { answer: 'yes', text: 'autoDesign.image_already_added_popup_cta_yes' },
        ],
        size: 'sm',
      });
      if (answer !== 'yes') return;
    }
    this.state.addToCover(side, photo);
  }

  protected take(otherProduct: ProductInfo): void {
    this.modal.close({ otherProduct });
  }

  protected readonly turn = (photo: PhotoRecord) => turnLeft(this.session, [photo], (each) => this.state.refresh(each));

  protected remove(photo: PhotoRecord): void {
    if (this.state.isOrdering() && this.session.photos.uses().has(photo.Image))
      return this.session.toasts.info('delete_left_image_in_use');
    this.state.remove(photo);
  }

  protected createAutoDesign(): void {
    if (!this.state.isOrdering() && !this.session.layouts().all.length)
      return this.session.toasts.info('ie_layout_loading_notification');
    const name = this.name()?.trim();
    if (name && !this.state.isOrdering()) this.session.projectName.set(name);
    this.modal.close(this.state.design);
  }
}
