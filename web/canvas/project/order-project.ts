/*
 * Turns saved albums into cart lines and sends them all in one request. Once that has succeeded,
 * each album is also noted with its page count, and the caller gets the shop's reply unchanged.
 */
import { cartLineOf } from '#web/api/cart-line';
import type { DataService } from '#web/api/data-service';
import { noteCartEntry } from '#web/api/note-cart-entry';
import type { EditorCartItem } from '#web/api/records/cart';
import type { Reply } from '#web/api/reply';
import { pageRoute } from '#web/core/edition/globals';
import { photoUses, printCount } from '#web/document/changes';
import type { Album } from '#web/document/prints/formats';
import { coverOf, getEditorType, getPageCount, hasCover, optionOf } from '#web/document/product-rules';

/** Puts one copy of each saved album of a project into the cart. Only a reply with `success` has done so. */
export async function orderProject(shop: DataService, albums: readonly Album[]): Promise<Reply> {
  const reply = await shop.addToCart({ cartData: { items: albums.map(lineOf) } });
  if (reply.success)
    for (const { project, context } of albums) {
      const { productCode, name, preview } = context.product;
      // Not awaited, so the customer's order doesn't wait for the notes.
      void noteCartEntry(shop, { code: productCode, name, pages: getPageCount(project.pages.length, preview) });
    }
  return reply;
}

function lineOf({ project, context: { product, albumCode } }: Album): EditorCartItem {
  const type = getEditorType(product.preview);
  // Take 12 prints and a `photoUses` of size 5: PRINT gives 5 images and 12 prints, RETRO gives 12
  // and 12, and other types give 5 images and 1 print, however often a photo is used.
  const isCounted = type === 'RETRO' || type === 'PRINT';
  const prints = printCount(project);
  return cartLineOf({
    productCode: product.productCode,
    albumCode,
    coverCode: hasCover(product.preview) ? coverOf(product, project.cover)?.coverCode : '',
    paperCode: optionOf(product.papers, project.paper)?.code ?? '',
    envelopesCode: optionOf(product.envelopes, project.envelope)?.code ?? '',
    totalImages: type === 'RETRO' ? prints : photoUses(project).size,
    totalPrints: isCounted ? prints : 1,
  });
}

/** Where the customer finds what was ordered. */
export const cartRoute = pageRoute('CART_PREVIEW');
