import { EnvironmentConfig } from '#web/core/edition/environment';
import type { CartLine } from '../model/cart-line';

const { FIT_IN_400, oemCode, ...folders } = EnvironmentConfig;

/**
 * Returns the address of a line's picture: its project, or its product if there is nothing to design. Saving a project
 * keeps the address, so the time at which the cart was `loaded` is added to get the new picture.
 */
export function linePicture({ item, product }: CartLine, loaded: number): string {
  const isOlderClient = item.appVersion.includes('Qarnet');
  if (isOlderClient)
    return (
      item.previewURL ||
      `${EnvironmentConfig.RESOURCE_URL_AMAZON}${oemCode}/web-assets/${item.productCode}-cart-thumb.jpg`
    );
  if (product?.isRenderable === 'No')
    return `${EnvironmentConfig.RESOURCE_URL_AMAZON_LAMDA}${FIT_IN_400}${folders.AMAZON_IMAGE_FOLDER_PATH}${item.productCode}product_preview.png`;
  return `${EnvironmentConfig.RESOURCE_URL_AMAZON}${folders.THUMB_BUCKET}${item.albumCode}/Thumb/${item.thumbName}?${loaded}`;
}
