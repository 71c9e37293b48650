/*
 * Derives what is displayed for one print from the `print` input and the visible format. The page
 * names its photo, the session supplies the record of that photo, and address, loss and quality
 * follow from the record. These values are all computed, so a replaced page or a changed record
 * updates them without further calls. Actions go to the session through shared functions, and the
 * card keeps no copy of the print.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PagePicture } from '#web/canvas/page-picture';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { canBeSeen, isLost, photoSize } from '#web/document/photo-record';
import { zoomOf } from '#web/document/placement/placement';
import { ratePrint } from '#web/document/placement/print-size';
import { mostPrints, photoOf } from '#web/document/prints/prints';
import type { Page } from '#web/document/project';
import { startDrag } from '#web/editors/shared/photos/dragging';
import { setCopies } from '#web/editors/shared/prints/copies';
import { CopiesField } from '#web/editors/shared/prints/copies-field';
import { ProjectSession } from '#web/editors/shared/project-session';
import { photoSource, pictureAddress } from '#web/photos/pictures/addresses';
import { PrintFormats } from './print-formats';
import { mayCopyToAll } from './print-questions';
import { cropPrint, removePrint } from './print-tools';
import { viewOfPrint } from './print-view';

/** Aspect ratio of the area in which a print is shown. */
export const place = { width: 5, height: 4 };

/** Shows how a photo will be printed, and its number of copies. */
@Component({
  selector: 'app-print-card',
  imports: [CopiesField, Hint, Icon, PagePicture, TranslatePipe],
  templateUrl: './print-card.html',
  styleUrl: './print-card.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PrintCard {
  readonly print = input.required<Page>();
  protected readonly session = inject(ProjectSession);
  protected readonly formats = inject(PrintFormats);
  protected readonly startDrag = startDrag;
  /**
   * Needs a visible format. Being computed, it isn't evaluated before something reads it.
   */
  private readonly product = computed(() => this.formats.shown()!.product);

  protected readonly photo = computed(() => photoOf(this.print()));
  /**
   * Undefined if the page has no photo or the session doesn't know its name, which the values
   * below have to allow for.
   */
  protected readonly record = computed(() => {
    const name = this.photo()?.currentImageName;
    return name ? this.session.photos.photo(name) : undefined;
  });
  /**
   * A page without a quantity counts as one copy.
   */
  protected readonly copies = computed(() => this.print().quantity ?? 1);
  /**
   * The bleed of the page goes before that of the product, even if it is 0.
   */
  protected readonly view = computed(() =>
    viewOfPrint(this.print(), this.photo(), this.print().bleed ?? this.product().bleed, place),
  );
  protected readonly address = computed(() => {
    const photo = this.record();
    return photo && canBeSeen(photo) ? pictureAddress(photoSource(photo), 300, EnvironmentConfig) : '';
  });
  /** Whether the photo failed to reach the shop. */
  protected readonly isLost = computed(() => isLost(this.record()));
  /** Zooming in leaves fewer pixels for the print. */
  protected readonly quality = computed(() => {
    const [photo, record] = [this.photo(), this.record()];
    // Without a pixel width there is nothing to rate, so the print counts as good until the record
    // has one.
    if (!photo || !record?.width) return 'good';
    const { width, height } = photoSize(record);
    // A photo of 3000 × 2000 pixels at zoom 2 is rated as 1500 × 1000.
    const near = zoomOf(photo);
    return ratePrint({ width: width / near, height: height / near }, this.product());
  });
  /**
   * Compares the count of the whole visible format, not of this print. With a limit of 100 it
   * becomes true at exactly 100.
   */
  protected readonly isFull = computed(() => this.formats.count() >= mostPrints(this.product()));

  protected readonly crop = (): Promise<void> => cropPrint(this.session, this.print());
  /**
   * `removePrint` finds the page by identity, so it needs the object from the project. A copy with
   * the same id would remove nothing.
   */
  protected readonly remove = (): void => removePrint(this.session, this.print());

  protected set(copies: number): void {
    void setCopies(this.session, [this.print()], copies, this.product());
  }

  protected async copyToAll(): Promise<void> {
    const { session } = this;
    // Copies go to the visible format only; prints in other formats keep their quantity.
    if (await mayCopyToAll(session, this.copies()))
      await setCopies(session, this.formats.prints(), this.copies(), this.product());
  }
}
