import type { Block } from '../blocks';
import type { OlderBlock } from '../older-blocks';
import type { Wording } from '../wording';
import {
  carouselFields,
  collageFields,
  heroFields,
  liveFields,
  olderFields,
  questionsFields,
  stripFields,
  voicesFields,
} from './block-fields';
import { gridFields } from './grid-fields';
import type { Place } from './place';

interface Kind<Written extends Block> {
  /** Name of the component, for kinds whose records contain it. */
  readonly component?: string;
  /** Key of the block's own fields in the record. */
  readonly part: string;
  /** Blocks that the program fills itself have a `type` instead of a `design`. */
  readonly fields: (block: Written, place: Place) => { readonly design?: string; readonly type?: string };
}

const older: Kind<OlderBlock> = { part: 'component_block', fields: olderFields };

const kinds: { readonly [Name in Block['kind']]: Kind<Extract<Block, { kind: Name }>> } = {
  hero: { component: 'blocks.hero', part: 'component_hero', fields: heroFields },
  carousel: { part: 'component_carousel', fields: carouselFields },
  grid: { component: 'blocks.grid', part: 'component_grid', fields: gridFields },
  collage: { part: 'component_gallery', fields: collageFields },
  questions: { component: 'blocks.faq', part: 'component_faq', fields: questionsFields },
  strip: { component: 'blocks.strip', part: 'component_strip', fields: stripFields },
  voices: { part: 'component_testimonials', fields: voicesFields },
  live: { component: 'blocks.dynamic', part: 'dynamic_component', fields: liveFields },
  cover: older,
  side: older,
  bar: older,
  feature: older,
  phone: older,
  letter: older,
  delivery: older,
};

/** The blocks of a page in the format of the content server. `id` is the first unused number. */
export function blockRecords(page: string, blocks: readonly Block[], wording: Wording, id: number) {
  const next = () => id++;
  return blocks.map((block, index) => {
    const number = next();
    const { component, part, fields } = kinds[block.kind] as Kind<Block>;
    const own = fields(block, { wording, next, level: index ? 2 : 1 });
    return {
      ...(component && { __component: component }),
      ...{ id: number, desktop: true, mobile: true },
      ...(own.type ? { type: own.type } : { design: own.design }),
      [part]: { id: number, documentId: `${page}-${number}`, ...own },
    };
  });
}
