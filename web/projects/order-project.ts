import { cartLineOf } from '#web/api/cart-line';
import type { DataService } from '#web/api/data-service';
import { noteCartEntry } from '#web/api/note-cart-entry';
import type { ChosenOptions } from '#web/api/price';
import type { EditorCartItem } from '#web/api/records/cart';
import { problemOf, type Reply } from '#web/api/reply';
import type { Ask } from '#web/core/ask';
import { pageRoute } from '#web/core/edition/globals';
import type { TextValues } from '#web/core/language/fill';
import { countsOf } from '#web/document/album-save';
import { pricedChoice } from '#web/document/priced-choice';
import type { PrintAlbum } from '#web/document/prints/formats';
import { lackOfPrints } from '#web/document/prints/prints';
import { coverOf, hasCover, optionOf } from '#web/document/product-rules';
import { problemOfAnswers } from './ask-for-project';
import { shortList } from './missing-photos';
import { type AlbumAddress, openAlbums } from './open-albums';

export interface Ordered {
  readonly isInCart: boolean;
  /** Why nothing was ordered. Missing if the customer cancelled. */
  readonly problem?: string;
  readonly values?: TextValues;
}

/** Orders a stored project with all its formats. Asks the customer first if the shop lacks some of its photos. */
export async function orderStored(shop: DataService, ask: Ask, address: AlbumAddress): Promise<Ordered> {
  const albums = await openAlbums(shop, address);
  if (typeof albums === 'string') return { isInCart: false, problem: problemOfAnswers[albums] };
  return orderOpened(shop, ask, albums);
}

export async function orderOpened(
  shop: DataService,
  ask: Ask,
  albums: readonly (PrintAlbum & { readonly missingPhotos: readonly string[] })[],
): Promise<Ordered> {
  const lack = lackOfPrints(albums);
  if (lack) return { isInCart: false, problem: lack.text, values: lack.values };
  const missing = albums.flatMap(({ missingPhotos }) => missingPhotos);
  const question = {
    title: 'se.prints.lost_title',
    text: 'toaster.photos_missing',
    values: { value1: shortList(missing) },
    buttons: [{ answer: 'without', text: 'se.prints.lost_order' }],
  } as const;
  if (missing.length && !(await ask(question))) return { isInCart: false };
  const reply = await orderProject(shop, albums);
  return reply.success ? { isInCart: true } : { isInCart: false, problem: problemOf(reply) };
}

/** Adds one copy of each saved album of a project to the cart. If the reply isn't a success, nothing was added. */
export async function orderProject(shop: DataService, albums: readonly PrintAlbum[]): Promise<Reply> {
  const reply = await shop.addToCart({ cartData: { items: albums.map(lineOf) } });
  if (reply.success)
    for (const album of albums) {
      const { product } = album.context;
      const choice = pricedChoice(album.project, product);
      void noteCartEntry(shop, { code: product.productCode, name: product.name, choice });
    }
  return reply;
}

function lineOf(album: PrintAlbum): EditorCartItem {
  const { project, context } = album;
  const { productCode } = context.product;
  return cartLineOf({ productCode, albumCode: context.albumCode, ...chosenIn(album), ...countsOf(project, context) });
}

const chosenIn = ({ project, context: { product } }: PrintAlbum): ChosenOptions => ({
  coverCode: hasCover(product.preview) ? coverOf(product, project.cover)?.coverCode : '',
  paperCode: optionOf(product.papers, project.paper)?.code ?? '',
  envelopesCode: optionOf(product.envelopes, project.envelope)?.code ?? '',
});

export const cartRoute = pageRoute('CART_PREVIEW');
