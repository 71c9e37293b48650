import type { DataService } from '#web/api/data-service';
import { isMadeFor } from '#web/document/layout/fit-to-product';
import { readProduct } from '#web/document/read-product';
import { readProject } from '#web/document/read-project';
import type { AlbumAddress } from './open-albums';

/** Whether an older program stored the document, so that reading has to correct its omissions and mistakes. */
const isOlder = (xml: string): boolean => /<template(?![^>]*\sform=)/.test(xml);

/**
 * Whether the shop may print an album differently than it is shown: an older program has stored it, or it was stored
 * for another product, for example as a copy that nobody has opened. `storeAsShown` makes up for that.
 */
export async function mayDiffer(
  shop: DataService,
  { albumCode, productCode }: AlbumAddress,
  xml: string,
): Promise<boolean> {
  if (isOlder(xml)) return true;
  const reply = await shop.getEditorProductDetail({ productCode });
  // Without an answer, `storeAsShown` asks again. A refusal must not block the whole cart.
  if (!reply.success) return reply.reason !== 'refused';
  if (!reply.data[0]) return false;
  const context = { albumCode, product: readProduct(reply.data[0]), newText: '', photo: () => undefined };
  const stored = readProject(xml, context);
  return stored.kind === 'ok' && !isMadeFor(stored, context);
}
