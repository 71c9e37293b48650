/*
 * Draws a layout as boxes placed in percent, so the thumbnail scales to whatever width it gets.
 * The layout first yields the visible rectangle in its own units, which sets the aspect ratio of
 * the host and is the frame that every element is measured against. Photos are then matched to the
 * image elements by size, and whatever reaches beyond the rectangle is clipped by the host.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { matchPhotos } from '#web/document/layout/fill-slots';
import type { Layout } from '#web/document/layout/layout-index';
import type { PhotoRecord } from '#web/document/photo-record';
import type { Box, Size } from '#web/document/project';
import { PhotoThumb } from '#web/photos/library/photo-thumb';

/** A photo to show in a layout, with its uncropped size. */
export interface PreviewPhoto extends Size {
  /**
   * Passed to the photo thumb, while the inherited width and height serve to match the photo to a
   * place.
   */
  readonly record: PhotoRecord;
  /** Whether the layout shows the photo uncropped. */
  readonly isWhole?: boolean;
}

/**
 * A thumbnail of a layout: the trimmed page with the places for photos, texts and months. The page's photos are shown
 * in the places that they would take. For a cover, it shows only the half that the layout is for.
 */
@Component({
  selector: 'app-layout',
  imports: [PhotoThumb],
  template: `
    @for (slot of slots(); track $index) {
      <i
        [class]="slot.type"
        [style.left.%]="slot.left"
        [style.top.%]="slot.top"
        [style.width.%]="slot.width"
        [style.height.%]="slot.height"
        [style.rotate.deg]="slot.angle"
      >
        @if (slot.photo) {
          <app-photo-thumb [photo]="slot.photo.record" [size]="100" [class.is-whole]="slot.photo.isWhole" />
        }
      </i>
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      overflow: hidden;
      background: #fff;
    }
    i {
      position: absolute;
      background: var(--slot, #c6c6c6);
      transition: background-color var(--dur-1);
    }
    app-photo-thumb {
      position: absolute;
      inset: 0;
      aspect-ratio: auto;
    }
    .text {
      background: linear-gradient(#a3a3a3 0 0) center / 70% 2px no-repeat;
      outline: 1px dashed #c6c6c6;
    }
    .Grid {
      background: repeating-linear-gradient(90deg, #b9cbb4 0 4px, transparent 4px 6px);
    }
  `,
  host: { '[style.aspect-ratio]': 'page().width / page().height' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LayoutThumbnail {
  readonly layout = input.required<Layout>();
  /**
   * The matching returns positions in this list. Without photos, the places stay plain boxes.
   */
  readonly photos = input<readonly PreviewPhoto[]>([]);

  protected readonly page = computed<Box>(() => {
    const { layoutType, page } = this.layout();
    const { w, h, b, s } = page;
    // Either sign is enough: a positive `s`, or a cover type that names its side.
    const isHalf = s > 0 || /^(hardcover|softcover)-(front|back)$/.test(layoutType);
    // Checked first, so a layout that runs across gets its double width even if it also counts as
    // a half.
    if (this.layout().isAcross) return { left: b, top: b, width: 2 * w, height: h };
    // A page narrower than it is high is taken as a single side already and isn't halved.
    if (!isHalf || w < h) return { left: b, top: b, width: w, height: h };
    // `s` lies between the halves and isn't part of `w`. With w = 40, b = 0.3 and s = 1, the front
    // starts at 0.3 + 20 + 1 = 21.3 and is 20 wide; any other type starts at 0.3.
    return { left: layoutType.endsWith('-front') ? b + w / 2 + s : b, top: b, width: w / 2, height: h };
  });

  protected readonly slots = computed(() => {
    const { left, top, width, height } = this.page();
    const { elements } = this.layout();
    const places = elements.filter(({ type }) => type === 'image');
    const matched = matchPhotos(
      places.map(({ w, h }) => ({ width: w, height: h })),
      this.photos(),
    );
    // Keyed by the element object itself, so the lookup below finds nothing for texts and months.
    // A place without a match reads index -1, which gives undefined and thus no photo.
    const photos = new Map(places.map((place, index) => [place, this.photos()[matched[index] ?? -1]]));
    return elements.map((element) => ({
      type: element.type,
      photo: photos.get(element),
      angle: Number(element.r) || 0,
      left: ((element.x - left) / width) * 100,
      top: ((element.y - top) / height) * 100,
      width: (element.w / width) * 100,
      height: (element.h / height) * 100,
    }));
  });
}
