import type { Injector } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import { orderableAs } from '#web/document/layout/change-product';
import { readProduct } from '#web/document/read-product';
import { type Copy, copyStored, hasFormats, type NewCopy } from './copy-stored';
import { type AlbumAddress, openAlbums } from './open-albums';
import { cartLines, type OptionsInLine } from './options-in-cart';
import { storeAsShown } from './store-as-shown';

/** A project to copy, maybe with the options of the order from which it is copied. */
interface Source extends AlbumAddress {
  readonly line?: OptionsInLine;
}

/**
 * Copies a stored project, maybe as another product. The copy has the materials that the customer last saw: those of the
 * order, or of the cart. It is stored as that at once, because the shop prints what it has.
 */
export async function copyAsProduct(
  injector: Injector,
  source: Source,
  productCode: string,
  newCopy: NewCopy,
): Promise<Copy> {
  const shop = injector.get(DataService);
  const copy = await copyStored(shop, source, newCopy, injector.get(Toasts));
  if (copy.problem !== undefined) return copy;
  const line = source.line ?? (await cartLines(shop)).get(source.albumCode);
  const isOtherProduct = productCode !== source.productCode;
  if (!isOtherProduct && !line) return copy;
  const { albumCode } = copy;
  const outcome = await storeAsShown(injector, { albumCode, productCode, isConversion: isOtherProduct }, line);
  if (outcome === 'stored' || !isOtherProduct) return copy;
  await shop.deleteProject({ projectId: albumCode });
  return { problem: outcome === 'unanswered' ? noAnswer() : 'web.shop_refused' };
}

/**
 * The products among `productCodes` as which a stored project can be copied: those that are sold with as many pages or
 * months as it has. There are none for prints in several formats.
 */
export async function productsForCopy(
  shop: DataService,
  source: AlbumAddress,
  productCodes: readonly string[],
): Promise<readonly string[]> {
  const [albums, inFormats] = await Promise.all([openAlbums(shop, source), hasFormats(shop, source.albumCode)]);
  if (typeof albums === 'string' || inFormats !== false) return [];
  const { project, context } = albums[0]!;
  const replies = await Promise.all(productCodes.map((productCode) => shop.getEditorProductDetail({ productCode })));
  return productCodes.filter((_, index) => {
    const reply = replies[index]!;
    const details = reply.success && reply.data[0];
    return details && orderableAs(project, context.product, { ...context, product: readProduct(details) });
  });
}
