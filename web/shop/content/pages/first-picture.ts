import { EnvironmentConfig } from '#web/core/edition/environment';
import { fileAddress, mediaFile, otherWidths } from '../values/image-address';
import type { CmsMedia, CmsPage } from './page';
import { placeBlocks } from './page-blocks';

/**
 * Starts loading the large picture at the top of a page while the page is still being built. Does nothing for pages
 * without one.
 */
export function fetchFirstPicture(page: CmsPage | null): HTMLImageElement | undefined {
  const hero = placeBlocks(page?.page_content, 'desktop', '')[0];
  // Only full-width heroes are as wide as the window, so that the page later requests the picture in the same width.
  if (!hero?.template?.startsWith('Hero-Full')) return undefined;
  const store = EnvironmentConfig.RESOURCE_URL_AMAZON_LAMDA;
  const srcset = otherWidths(fileAddress(mediaFile(hero.record['photos'] as CmsMedia)?.url, store), store);
  return srcset ? Object.assign(new Image(), { fetchPriority: 'high', sizes: '100vw', srcset }) : undefined;
}
