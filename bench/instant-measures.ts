import { drawPage } from '#web/canvas/draw-page';
import { looksOf, sameLooks } from '#web/canvas/page-looks';
import { instantPolicy } from '#web/canvas/policy';
import { textSize } from '#web/canvas/texts/text-layout';
import { LayoutIndex } from '#web/document/layout/layout-index';
import { movePhoto } from '#web/document/layout/move-photos';
import type { Page } from '#web/document/project';
import type { Figure } from './run';
import * as demo from './stage-demo';
import { edit, pictures } from './stage-page';
import { timeUntil } from './time';

/** Measures moving a photo between two of 100 page boxes until both are drawn, compared with only drawing two pages. */
export async function measureMove(): Promise<Figure> {
  const { context } = demo;
  const pages = Array.from({ length: 100 }, (_, index) => demo.spread(`p${index}`));
  const editor = edit(pages, instantPolicy);
  const moving = { product: context.product, layouts: new LayoutIndex([]), random: Math.random, measure: textSize };
  const store = pictures();
  const surfaces = [0, 1].map(() => document.createElement('canvas'));
  const draw = async (changed: readonly Page[]) => {
    await Promise.all(
      changed.map((page, index) => drawPage(surfaces[index]!, page, editor.project(), context, store, { width: 360 })),
    );
    // Reading a pixel waits until drawing has finished.
    for (const surface of surfaces) surface.getContext('2d')!.getImageData(0, 0, 1, 1);
  };
  const rounds: { ours: number; limit: number }[] = [];
  for (let round = 0; round < 300; round++) {
    const [from, to] = [10 + (round % 30), 50 + (round % 30)];
    const before = editor.project();
    const looks = before.pages.map((page) => looksOf(page, before, context));
    const photo = before.pages[from]!.objects.find(({ elementType }) => elementType === 'image')!;
    let changed: readonly Page[] = [];
    const ours = await timeUntil(async () => {
      const target = { pageId: before.pages[to]!.id, side: 'left' } as const;
      editor.change('photomove', (project) => movePhoto(project, photo.elementId, target, moving));
      const after = editor.project();
      // Each box checks whether its page looks different now.
      changed = after.pages.filter((page, index) => !sameLooks(looks[index]!, looksOf(page, after, context)));
      await draw(changed);
    });
    if (changed.length !== 2) throw new Error(`${changed.length} pages were drawn instead of 2`);
    editor.history.undo();
    // The former pages, because pages that were just drawn are drawn faster.
    const limit = await timeUntil(() => draw([before.pages[from]!, before.pages[to]!]));
    rounds.push({ ours, limit });
  }
  return {
    name: 'move a photo',
    ours: Math.min(...rounds.map(({ ours }) => ours)),
    limit: Math.min(...rounds.map(({ limit }) => limit)),
    atMost: 1.5,
  };
}
