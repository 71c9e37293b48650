import type { ResourceKind } from '#web/document/designs/resources/read-resources';
import type { Reach } from '../pages/page-selection';

/** How the panels of backgrounds, overlays, stickers, masks and frames differ. */
export interface KindOfResource {
  /** Name of the kind within text keys. */
  readonly word: string;
  /** Text key of the button that applies the resource. */
  readonly apply: string;
  /** Aspect ratio of the pictures. */
  readonly shape: string;
  /** Where the resource is applied by default. */
  readonly usual: Reach;
}

export const kindsOfResource: Readonly<Record<ResourceKind, KindOfResource>> = {
  background: { word: 'background', apply: 'resources.apply_background.heading', shape: '1', usual: 'page' },
  overlay: { word: 'screen', apply: 'resources.apply_overlay.heading', shape: '1', usual: 'page' },
  clipart: { word: 'clipart', apply: 'resources.sticker_apply_btn', shape: '1', usual: 'page' },
  mask: { word: 'mask', apply: 'resources.mask_apply_btn', shape: '3 / 2', usual: 'single' },
  frame: { word: 'frame', apply: 'resources.frame_apply_btn', shape: '3 / 2', usual: 'single' },
};
