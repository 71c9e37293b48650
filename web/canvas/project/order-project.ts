import { cartLineOf } from '#web/api/cart-line';
import type { DataService } from '#web/api/data-service';
import type { Reply } from '#web/api/reply';
import { pageRoute } from '#web/core/edition/globals';
import { photoUses, printCount } from '#web/document/changes';
import { ProjectContext } from '#web/document/context';
import { coverOf, getEditorType, hasCover, optionOf } from '#web/document/product-rules';
import { Project } from '#web/document/project';

/** Puts one copy of a saved project into the cart. Only a reply with `success` has done so. */
export function orderProject(shop: DataService, project: Project, context: ProjectContext): Promise<Reply> {
  const { product, albumCode } = context;
  const isRetro = getEditorType(product.preview) === 'RETRO';
  const prints = printCount(project);
  const line = cartLineOf({
    productCode: product.productCode,
    albumCode,
    coverCode: hasCover(product.preview) ? coverOf(product, project.cover)?.coverCode : '',
    paperCode: optionOf(product.papers, project.paper)?.code ?? '',
    envelopesCode: optionOf(product.envelopes, project.envelope)?.code ?? '',
    totalImages: isRetro ? prints : photoUses(project).size,
    totalPrints: isRetro ? prints : 1,
  });
  return shop.addToCart({ cartData: { items: [line] } });
}

/** Where the customer finds what was ordered. */
export const cartRoute = pageRoute('CART_PREVIEW');
