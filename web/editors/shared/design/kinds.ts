import type { ResourceKind } from '#web/document/designs/resources/read-resources';
import type { Reach } from '../pages/page-selection';

/** What sets the panels of backgrounds, overlays, stickers, masks and frames apart. */
export interface KindOfResource {
  /** The kind's name in the keys of texts. */
  readonly word: string;
  /** Key of the button that applies it. */
  readonly apply: string;
  /** Width of its pictures by their height. */
  readonly shape: string;
  /** What it is for unless the customer says otherwise. */
  readonly usual: Reach;
}

export const kindsOfResource: Readonly<Record<ResourceKind, KindOfResource>> = {
  background: { word: 'background', apply: 'resources.apply_background.heading', shape: '1', usual: 'page' },
  overlay: { word: 'screen', apply: 'resources.apply_overlay.heading', shape: '1', usual: 'page' },
  clipart: { word: 'clipart', apply: 'resources.sticker_apply_btn', shape: '1', usual: 'page' },
  mask: { word: 'mask', apply: 'resources.mask_apply_btn', shape: '3 / 2', usual: 'single' },
  frame: { word: 'frame', apply: 'resources.frame_apply_btn', shape: '3 / 2', usual: 'single' },
};
