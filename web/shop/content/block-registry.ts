import { InjectionToken, type Type } from '@angular/core';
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

const cover = () => import('./older/cover').then((file) => file.HerocoverL1v1Component);
const side = () => import('./older/side').then((file) => file.BlockL1V1Component);
const feature = () => import('./older/feature').then((file) => file.BlockC21V1Component);
const heroCarousel = () => import('./blocks/hero-carousel').then((file) => file.HeroCarouselV1Component);
const testimonials = () => import('./blocks/testimonials').then((file) => file.TestimonialSetV1Component);

/** Blocks that are loaded when a page has them. */
export const lateBlocks: BlockTable = {
  'hero-carousel-v1': heroCarousel,
  'Hero-Carousel-V1': heroCarousel,
  // Each kind of cover has had two names.
  ...Object.fromEntries(
    ['L1-v1', 'R1-v1', 'L3-v1', 'R3-v1', 'L4-v1', 'R4-v1', 'L5-v1']
      .concat(['L-1-v1', 'R-1-v1', 'L-3-V1', 'R-3-V1', 'L-4-v1', 'R-4-v1', 'L-5-v1', 'C-6-v1'])
      .map((code) => [`Hero-Cover-${code}`, cover]),
  ),
  'Block-L-1-v1': side,
  'Block-R-1-v1': side,
  'Block-L-3-v1': side,
  'Block-R-3-v1': side,
  'Block-C-20-v1': () => import('./older/bar').then((file) => file.BlockC20V1Component),
  'Block-C-21-v1': feature,
  'Block-C-22-v1': feature,
  'Block-C-21D-v1': feature,
  'Block-L-6-v1': () => import('./older/phone').then((file) => file.BlockL6V1Component),
  'Block-L-11-v1': () => import('./older/letter').then((file) => file.BlockL11V1Component),
  'testimon-1-quotes-2-set-v1': testimonials,
  'top-title': testimonials,
  'Gallery-1-4-collage-v1': () => import('./blocks/collage').then((file) => file.Gallery14Collagev1Component),
  contact_form: contact,
  omq: contact,
  omq_form: contact,
  promo_list: () => import('./blocks/promotions').then((file) => file.PromoComponent),
};

/** The application adds the blocks of the catalogue and the account to `lateBlocks`. */
export const BLOCKS = new InjectionToken<BlockTable>('blocks of the content pages', { factory: () => lateBlocks });
