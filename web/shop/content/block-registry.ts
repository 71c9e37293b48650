import { InjectionToken, type Type } from '@angular/core';
import { Grid } from './blocks/grid';
import { Hero } from './blocks/hero';
import { Questions } from './blocks/questions';
import { Strip } from './blocks/strip';

/**
 * The blocks at the top of nearly every page. They are loaded with the program, so that their pictures don't have to
 * wait for them.
 */
export const firstBlocks: Readonly<Record<string, Type<unknown>>> = {
  'Hero-Half-Rounded': Hero,
  'Hero-Half-Split': Hero,
  'Hero-Full-Card': Hero,
  'Hero-Full-Overlay': Hero,
  'Hero-Full-Floating': Hero,
  'Hero-Full-Screen': Hero,
  'Strip-Wide': Strip,
  'Strip-Wide-Close': Strip,
  'Strip-Narrow': Strip,
  'Strip-Narrow-Close': Strip,
  'Grid-1-v1': Grid,
  'Grid-2-v1': Grid,
  'Grid-3-v1': Grid,
  'Grid-4-v1': Grid,
  'Grid-4D-v1': Grid,
  'Grid-8-v1': Grid,
  'Text-10-v1': Questions,
  'Text-11-v1': Questions,
};

/** Functions that load the components, by template code. Components receive the block's record as `componentData`. */
export type BlockTable = Readonly<Record<string, () => Promise<Type<unknown>>>>;

const contact = () => import('./contact/contact-form').then((file) => file.ContactForm);

const cover = () => import('./older/cover').then((file) => file.OlderCover);
const side = () => import('./older/side').then((file) => file.OlderSide);
const feature = () => import('./older/feature').then((file) => file.OlderFeature);
const heroCarousel = () => import('./blocks/hero-carousel').then((file) => file.HeroCarousel);
const testimonials = () => import('./blocks/testimonials').then((file) => file.Testimonials);

/** Blocks that are loaded when a page has them. */
export const lateBlocks: BlockTable = {
  'hero-carousel-v1': heroCarousel,
  'Hero-Carousel-V1': heroCarousel,
  // The code of each kind of cover has two spellings.
  ...Object.fromEntries(
    ['L1-v1', 'R1-v1', 'L3-v1', 'R3-v1', 'L4-v1', 'R4-v1', 'L5-v1']
      .concat(['L-1-v1', 'R-1-v1', 'L-3-V1', 'R-3-V1', 'L-4-v1', 'R-4-v1', 'L-5-v1', 'C-6-v1'])
      .map((code) => [`Hero-Cover-${code}`, cover]),
  ),
  'Block-L-1-v1': side,
  'Block-R-1-v1': side,
  'Block-L-3-v1': side,
  'Block-R-3-v1': side,
  'Block-C-20-v1': () => import('./older/bar').then((file) => file.OlderBar),
  'Block-C-21-v1': feature,
  'Block-C-22-v1': feature,
  'Block-C-21D-v1': feature,
  'Block-L-6-v1': () => import('./older/phone').then((file) => file.OlderPhone),
  'Block-L-11-v1': () => import('./older/letter').then((file) => file.OlderLetter),
  'testimon-1-quotes-2-set-v1': testimonials,
  'top-title': testimonials,
  'Gallery-1-4-collage-v1': () => import('./blocks/collage').then((file) => file.Collage),
  contact_form: contact,
  omq: contact,
  omq_form: contact,
  promo_list: () => import('./blocks/promotions').then((file) => file.Promotions),
};

/** The application adds the blocks of the catalogue and the account to `lateBlocks`. */
export const BLOCKS = new InjectionToken<BlockTable>('blocks of the content pages', { factory: () => lateBlocks });
