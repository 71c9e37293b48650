import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { Layout } from '#web/document/layout/layout-index';
import type { Box } from '#web/document/project';

/** A layout seen small: the trimmed page with its places for photos, texts and month grids. Of a cover its own half. */
@Component({
  selector: 'app-layout',
  template: `
    @for (slot of slots(); track $index) {
      <i
        [class]="slot.type"
        [style.left.%]="slot.left"
        [style.top.%]="slot.top"
        [style.width.%]="slot.width"
        [style.height.%]="slot.height"
      ></i>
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
export class LayoutComponent {
  readonly layout = input.required<Layout>();

  protected readonly page = computed<Box>(() => {
    const { layoutType, page } = this.layout();
    const { w, h, b, s } = page;
    const isHalf = s > 0 || /^(hardcover|softcover)-(front|back)$/.test(layoutType);
    if (this.layout().isAcross) return { left: b, top: b, width: 2 * w, height: h };
    if (!isHalf || w < h) return { left: b, top: b, width: w, height: h };
    return { left: layoutType.endsWith('-front') ? b + w / 2 + s : b, top: b, width: w / 2, height: h };
  });

  protected readonly slots = computed(() => {
    const { left, top, width, height } = this.page();
    return this.layout().elements.map(({ type, x, y, w, h }) => ({
      type,
      left: ((x - left) / width) * 100,
      top: ((y - top) / height) * 100,
      width: (w / width) * 100,
      height: (h / height) * 100,
    }));
  });
}
