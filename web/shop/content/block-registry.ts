import { InjectionToken, Type } from '@angular/core';

/** Template code -> what loads its component. Components get the block's record as `componentData`. */
export type BlockTable = Readonly<Record<string, () => Promise<Type<unknown>>>>;

const hero = () => import('./blocks/hero').then((file) => file.HeroBannerComponent);
const strip = () => import('./blocks/strip').then((file) => file.StripComponent);
const grid = () => import('./blocks/grid').then((file) => file.GridComponent);
const questions = () => import('./blocks/questions').then((file) => file.Text11V1Component);

/** The blocks that need nothing but their record. */
export const contentBlocks: BlockTable = {
  'Hero-Half-Rounded': hero,
  'Hero-Half-Split': hero,
  'Hero-Full-Card': hero,
  'Hero-Full-Overlay': hero,
  'Hero-Full-Floating': hero,
  'Hero-Full-Screen': hero,
  'Strip-Wide': strip,
  'Strip-Wide-Close': strip,
  'Strip-Narrow': strip,
  'Strip-Narrow-Close': strip,
  'Grid-1-v1': grid,
  'Grid-2-v1': grid,
  'Grid-3-v1': grid,
  'Grid-4-v1': grid,
  'Grid-4D-v1': grid,
  'Grid-8-v1': grid,
  'Gallery-1-4-collage-v1': () => import('./blocks/collage').then((file) => file.Gallery14Collagev1Component),
  promo_list: () => import('./blocks/promotions').then((file) => file.PromoComponent),
  'Text-10-v1': questions,
  'Text-11-v1': questions,
};

/** All blocks that pages may name. The application adds those of the catalogue and the account. */
export const BLOCKS = new InjectionToken<BlockTable>('blocks of the content pages', { factory: () => contentBlocks });
