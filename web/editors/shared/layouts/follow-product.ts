import { computed, effect } from '@angular/core';
import { retryWhenBack } from '#web/api/mend-when-back';
import { layoutsOf } from '#web/document/layout/product-layouts';
import type { ProjectSession } from '../project-session';

/**
 * Keeps the layouts up to date with the product, its orientation and the look of its months, also after an undo. If the
 * shop doesn't answer, nothing can be laid out, so the layouts are requested again later.
 */
export function followProduct({ editor, layouts, product, shop, state }: ProjectSession): void {
  const orientation = computed(() => editor.project().orientation);
  const look = computed(() => editor.project().calendar?.look);
  const ask = () => layoutsOf(shop, product(), { orientation: orientation(), calendar: { look: look() } });
  effect((onCleanup) => {
    if (state() !== 'open') return;
    let isLatest = true;
    onCleanup(() => (isLatest = false));
    void ask().then((index) => isLatest && layouts.set(index));
  });
  retryWhenBack(
    () => state() === 'open' && !layouts().all.length,
    async () => layouts.set(await ask()),
  );
}
