import { computed, effect } from '@angular/core';
import { mendWhenBack } from '#web/api/mend-when-back';
import { layoutsOf } from '#web/document/layout/product-layouts';
import type { ProjectSession } from '../project-session';

/**
 * The layouts on offer are those of the open product, in the shape that it has and beside the months that it shows, also
 * once a step was taken back. Without an answer there are none, and nothing could be laid out: they are asked for again.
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
  mendWhenBack(
    () => state() === 'open' && !layouts().all.length,
    async () => layouts.set(await ask()),
  );
}
