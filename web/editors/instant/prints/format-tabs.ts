/*
 * Lets the customer open, remove and fill the formats of a print order. Which formats exist and
 * which one is visible is kept in `PrintFormats`; the functions of `print-tools` change the
 * project. The only state held here is the tab marked during a drag: `over` sets the mark, `left`
 * and `dropped` clear it.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { PriceService } from '#web/api/price-service';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { hasLeft } from '#web/core/has-left';
import { draggedTile, isTile } from '#web/editors/shared/photos/dragging';
import { ProjectPhotos } from '#web/editors/shared/photos/project-photos';
import { ProjectSession } from '#web/editors/shared/project-session';
import { TabStrip } from '#web/editors/shared/tab-strip';
import { type PrintFormat, PrintFormats } from './print-formats';
import type { FormatPrice } from './print-prices';
import { mayDropFormat } from './print-questions';
import { addPhotos, dropFormat, moveToFormat, openFormat } from './print-tools';

/** The formats of a print order. Photos and prints can be dropped on them. */
@Component({
  selector: 'nav[app-format-tabs]',
  imports: [IconButton, Icon, NgbDropdownModule, TabStrip, TranslatePipe],
  templateUrl: './format-tabs.html',
  styles: `
    .is-target {
      outline: 2px dashed var(--select);
      outline-offset: -4px;
    }
  `,
  host: { class: 'ed-tabs' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormatTabs {
  /** Price of each format by product code. */
  readonly costs = input.required<ReadonlyMap<string, FormatPrice>>();
  protected readonly session = inject(ProjectSession);
  protected readonly formats = inject(PrintFormats);
  private readonly photos = inject(ProjectPhotos);
  protected readonly prices = inject(PriceService);
  /**
   * Product code of the tab that a dragged tile is over, or empty if there is none.
   */
  protected readonly target = signal('');
  protected readonly others = computed(() => {
    const open = new Set(this.formats.all().map(({ productCode }) => productCode));
    // Leaves only what can still be added. If A has no group, B and C are in "Large" and A is
    // open, the result is the single group "Large" with B and C.
    const left = this.formats.offered().filter(({ productCode }) => !open.has(productCode));
    // Formats without a group come first. Below a group's heading they would seem to belong to it.
    const groups = [...new Set(left.map(({ group }) => group))].toSorted();
    return groups.map((name) => ({ name, formats: left.filter(({ group }) => group === name) }));
  });

  protected readonly open = (productCode: string): Promise<void> => openFormat(this.session, productCode);

  protected async drop(format: PrintFormat): Promise<void> {
    // The question doesn't name the format, so its prints are made visible before it appears.
    this.formats.show(format.productCode);
    if (await mayDropFormat(this.session)) dropFormat(this.session, format.productCode);
  }

  protected over(event: DragEvent, { productCode }: PrintFormat): void {
    if (!isTile(event)) return;
    // Browsers refuse a drop unless the drag event is cancelled. Drags that `isTile` turns down
    // keep the default behaviour.
    event.preventDefault();
    this.target.set(productCode);
  }

  protected left(event: DragEvent): void {
    if (hasLeft(event)) this.target.set('');
  }

  protected dropped(event: DragEvent, format: PrintFormat): void {
    // A drop isn't followed by a leave event, so the mark has to go here, even if the tile turns
    // out to be unusable.
    this.target.set('');
    const tile = draggedTile(event);
    if (!tile) return;
    event.preventDefault();
    // Otherwise the area below the tabs would also handle the drop and print the photo in the visible format.
    event.stopPropagation();
    // `prints` holds only the visible format, so this must run before `show` switches to the
    // target.
    const print = tile.kind === 'print' && this.formats.prints().find(({ id }) => id === tile.id);
    if (print) return moveToFormat(this.session, print, format);
    const photo = this.session.photos.photo(tile.id);
    const photos = photo ? this.photos.withTicked(photo) : [];
    // `addPhotos` adds to whichever format is visible when it is called, so the order of these two
    // steps matters.
    this.formats.show(format.productCode);
    if (photo) void addPhotos(this.session, photos);
  }
}
