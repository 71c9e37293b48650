import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { LayoutThumbnail } from '#web/canvas/layout-thumbnail';
import { PagePicture } from '#web/canvas/page-picture';
import { textSize } from '#web/canvas/texts/text-layout';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { holdWork } from '#web/core/leaving';
import { withPage } from '#web/document/changes';
import { arrangementOn } from '#web/document/layout/automatic/planning/calm-page';
import { changeLayout } from '#web/document/layout/change-layout';
import type { Layout } from '#web/document/layout/layout-index';
import { wornLayout } from '#web/document/layout/mirror-images';
import { contentOf, hasLockedPhoto, type Place } from '#web/document/layout/page-side';
import { sortImageObjects } from '#web/document/layout/reading-order';
import { getLayoutType } from '#web/document/layout/sides';
import type { PhotoRecord } from '#web/document/photo-record';
import { productKind } from '#web/document/product-traits';
import type { Page } from '#web/document/project';
import { mostPlaces, openPlace } from '#web/editors/shared/layouts/layout-tools';
import { ProjectSession } from '#web/editors/shared/project-session';
import { PhotoThumb } from '#web/photos/library/photo-thumb';
import { Segments } from '../assistant/segments';
import { SlotPhotos } from './slot-photos';

/** Changes the layout of the open side and lets the customer put each photo into a slot. */
export async function openLayoutDialog(session: ProjectSession): Promise<void> {
  const { editor, toasts } = session;
  editor.settle();
  const place = openPlace(session);
  if (!place) return toasts.info('toaster.select_canvas');
  const chosen = await session.dialog<SlotPhotos>(LayoutDialog, { size: 'xl', scrollable: true, keyboard: false });
  const changed = chosen && laidOut(place, chosen);
  if (changed) editor.change('layout_change', (project) => withPage(project, place.page.id, () => changed));
}

/** Returns the page with the chosen layout and photos on its side. */
function laidOut(place: Place, chosen: SlotPhotos): Page | undefined {
  const { layout, photos } = chosen.now();
  const { photos: placed } = contentOf(place);
  // Photos that were already on the side keep their look. If a photo is now there twice, only its first copy does.
  const known = new Map(placed.map((photo) => [photo.currentImageName, photo]));
  const take = (record: PhotoRecord) => {
    const photo = known.get(record.Image);
    known.delete(record.Image);
    return photo ?? record;
  };
  return changeLayout(place, layout, { chosen: photos.map((photo) => photo && take(photo)), measure: textSize })?.page;
}

@Component({
  selector: 'app-layout-dialog',
  imports: [IconButton, DialogHeader, Hint, LayoutThumbnail, Icon, PagePicture, PhotoThumb, Segments, TranslatePipe],
  templateUrl: './layout-dialog.html',
  styleUrl: './layout-dialog.css',
  // Escape closes the dialog only if there are no changes to lose.
  host: { '(keydown.escape)': 'state?.canUndo() || modal.dismiss()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class LayoutDialog {
  protected readonly modal = inject(NgbActiveModal);
  protected readonly session = inject(ProjectSession);
  protected readonly place = openPlace(this.session)!;
  private readonly type = getLayoutType(this.place.project, this.place.page, this.place.side, this.place.product);
  private readonly index = this.session.layouts();
  /** The arrangement of the side's photos. It may be a mirror image of a layout, or none of the shop's layouts. */
  private readonly own = wornLayout(this.place, this.index) ?? this.ownArrangement();

  protected readonly photos = this.session.photos.of(this.session.editor.project());
  protected readonly state = this.begin();
  protected readonly counts = this.index
    .photoCounts(this.type)
    .filter((count) => count > 0 && count <= mostPlaces(this.session, this.place));
  protected readonly count = computed(() => this.state?.now().layout.photoCount ?? 1);
  protected readonly layouts = computed(() => this.withPhotos(this.count()));
  protected readonly used = computed(() => new Set(this.state?.now().photos.map((photo) => photo?.Image)));
  protected readonly canContinue = computed(() => this.state?.now().photos.some((photo) => !!photo));
  protected readonly emptyCount = computed(() => this.state?.now().photos.filter((photo) => !photo).length);
  /** Position and size of the slots in percent of the layout's page. */
  protected readonly slots = computed(() => {
    const { elements, page } = this.state!.now().layout;
    const images = elements.filter(({ type }) => type === 'image');
    const [left, right] = [Math.min(page.b, ...images.map(({ x }) => x)), Math.max(...images.map(({ x, w }) => x + w))];
    const across = Math.max(page.w, right - left);
    return images.map(({ x, y, w, h }) => ({
      left: (100 * (x - left)) / across,
      top: (100 * (y - page.b)) / page.h,
      width: (100 * w) / across,
      height: (100 * h) / page.h,
    }));
  });
  protected readonly tabs = ['photo', 'preview_cta'] as const;
  protected readonly tab = signal<(typeof this.tabs)[number]>('photo');
  /** The page with the current choice. */
  protected readonly preview = computed(() => this.state && laidOut(this.place, this.state));
  private dragged = -1;

  constructor() {
    holdWork('choice', () => !!this.state?.canUndo());
  }

  /**
   * Starts with the page's own layout and its photos in their current slots. If the number of photos no longer fits
   * that layout, fills another layout in reading order.
   */
  private begin(): SlotPhotos | undefined {
    const { own, place, session } = this;
    const { photos, emptyHolders } = contentOf(place);
    const isOwn = own?.photoCount === photos.length + emptyHolders.length;
    const layout: Layout | undefined = isOwn ? own : this.withPhotos(photos.length || 1)[0];
    if (!layout) return undefined;
    const holders = sortImageObjects(isOwn ? [...photos, ...emptyHolders] : photos);
    return new SlotPhotos(
      layout,
      Array.from({ length: layout.photoCount }, (_, slot) =>
        session.photos.photo(holders[slot]?.currentImageName ?? ''),
      ),
    );
  }

  /** Cards, mugs and wall pictures may be designed without one of the shop's layouts. */
  private ownArrangement(): Layout | undefined {
    const { place } = this;
    const { photos, emptyHolders } = contentOf(place);
    const holders = sortImageObjects([...photos, ...emptyHolders]);
    const isFree = productKind(place.product.preview) === 'INPAGE' && !hasLockedPhoto(place);
    return isFree && holders.length ? arrangementOn(place, holders) : undefined;
  }

  /** The shop's layouts for this number of photos, after the side's own arrangement if it isn't one of them. */
  private withPhotos(count: number): readonly Layout[] {
    const { index, own, type } = this;
    const offered = index.withPhotos(type, count);
    return own?.photoCount === count && !offered.includes(own) ? [own, ...offered] : offered;
  }

  protected useCount(count: number): void {
    const [first] = this.withPhotos(count);
    if (first) this.state!.useLayout(first);
  }

  /** Puts a photo into the active slot. Asks before it replaces another photo. */
  protected async put(photo: PhotoRecord): Promise<void> {
    const state = this.state!;
    const slot = state.active();
    const there = state.now().photos[slot];
    if (there && there.Image !== photo.Image) {
      const answer = await this.session.ask({
        title: 'lite.editor_manual_layout.replace_confirm',
        values: { value1: slot + 1 },
        buttons: [
          { answer: 'no', text: 'lite.editor_manual_layout.btn_cancel' },
          { answer: 'replace', text: 'lite.editor_manual_layout.btn_replace' },
        ],
        size: 'sm',
      });
      if (answer !== 'replace') return;
    }
    state.put(photo, slot);
  }

  protected take(event: DragEvent, slot: number): void {
    this.dragged = slot;
    event.dataTransfer?.setData('text/plain', String(slot + 1));
  }

  protected drop(event: DragEvent, slot: number): void {
    event.preventDefault();
    if (this.dragged >= 0) this.state!.swap(this.dragged, slot);
    this.dragged = -1;
  }
}
