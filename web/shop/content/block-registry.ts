import { InjectionToken, Type } from '@angular/core';
import { GridComponent } from './blocks/grid';
import { HeroBannerComponent } from './blocks/hero';
import { Text11V1Component } from './blocks/questions';
import { StripComponent } from './blocks/strip';

/** The blocks with which nearly every page begins. They come with the program, so that no picture waits for them. */
export const firstBlocks: Readonly<Record<string, Type<unknown>>> = {
  'Hero-Half-Rounded': HeroBannerComponent,
  'Hero-Half-Split': HeroBannerComponent,
  'Hero-Full-Card': HeroBannerComponent,
  'Hero-Full-Overlay': HeroBannerComponent,
  'Hero-Full-Floating': HeroBannerComponent,
  'Hero-Full-Screen': HeroBannerComponent,
  'Strip-Wide': StripComponent,
  'Strip-Wide-Close': StripComponent,
  'Strip-Narrow': StripComponent,
  'Strip-Narrow-Close': StripComponent,
  'Grid-1-v1': GridComponent,
  'Grid-2-v1': GridComponent,
  'Grid-3-v1': GridComponent,
  'Grid-4-v1': GridComponent,
  'Grid-4D-v1': GridComponent,
  'Grid-8-v1': GridComponent,
  'Text-10-v1': Text11V1Component,
  'Text-11-v1': Text11V1Component,
};

/** Template code -> what loads its component. Components get the block's record as `componentData`. */
export type BlockTable = Readonly<Record<string, () => Promise<Type<unknown>>>>;

const contact = () => import('./contact/contact-form').then((file) => file.ContactUsComponent);

/** Blocks that are loaded when a page has them. */
export const lateBlocks: BlockTable = {
  'Gallery-1-4-collage-v1': () => import('./blocks/collage').then((file) => file.Gallery14Collagev1Component),
  contact_form: contact,
  omq: contact,
  omq_form: contact,
  promo_list: () => import('./blocks/promotions').then((file) => file.PromoComponent),
};

/** The application adds the blocks of the catalogue and the account to `lateBlocks`. */
export const BLOCKS = new InjectionToken<BlockTable>('blocks of the content pages', { factory: () => lateBlocks });
