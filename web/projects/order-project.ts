import type { TranslateService } from '@ngx-translate/core';
import { addLines, cartLineOf } from '#web/api/cart-line';
import type { DataService } from '#web/api/data-service';
import { noteCartEntry } from '#web/api/note-cart-entry';
import { byOption, type OptionCode } from '#web/api/options';
import type { EditorCartItem } from '#web/api/records/cart';
import { problemOf } from '#web/api/reply';
import type { Ask } from '#web/core/ask';
import { pageRoute } from '#web/core/edition/globals';
import { shortList } from '#web/core/language/short-list';
import type { Toasts } from '#web/core/toasts';
import { countsOf } from '#web/document/album-save';
import { checkOrder, type Finding } from '#web/document/order-check';
import { pricedChoice } from '#web/document/priced-choice';
import type { PrintAlbum } from '#web/document/prints/formats';
import { printsIn } from '#web/document/prints/prints';
import { chosenOption } from '#web/document/product-rules';
import type { UploadService } from '#web/photos/upload/upload-service';
import { acceptFindings } from './accepted-findings';
import { inWords } from './findings-in-words';
import { mayOrderWithout, missingPhotos } from './missing-photos';

/** The services that an order needs. The session of an editor has them, too. */
export interface OrderDesk {
  readonly shop: DataService;
  readonly ask: Ask;
  readonly toasts: Pick<Toasts, 'error'>;
  readonly texts: Pick<TranslateService, 'instant'>;
  readonly uploads: Pick<UploadService, 'retry'>;
}

/** What an editor does in its own way while it orders the open project. */
interface OrderingEditor {
  readonly needsAllPhotos: boolean;
  /** Asks whether to order in spite of the findings. Called for every order, even without findings. */
  confirm(findings: readonly Finding[]): Promise<boolean>;
  /** Shows the album, and the page if there is one, that can't be ordered yet. */
  show(stop: Finding): void;
}

/** An album to order. `newOptions` are the names of options that the customer hasn't chosen. */
type AlbumToOrder = PrintAlbum & { readonly newOptions?: readonly string[] };

/** Checks stored albums and adds them to the cart. Returns whether they are there. */
export async function orderAlbums(desk: OrderDesk, albums: readonly AlbumToOrder[]): Promise<boolean> {
  const findings = await confirmOrder(desk, albums);
  return !!findings && putIntoCart(desk, albums, findings);
}

/**
 * Checks albums before they are ordered. Returns what was found if nothing stops the order and the customer agrees to
 * everything else.
 */
export async function confirmOrder(
  desk: OrderDesk,
  albums: readonly AlbumToOrder[],
  editor?: OrderingEditor,
): Promise<readonly Finding[] | undefined> {
  const findings = checkOrder(albums, editor?.needsAllPhotos);
  const stop = findings.find(({ level }) => level === 'stops');
  if (stop) {
    editor?.show(stop);
    await explain(desk, stop);
    return undefined;
  }
  // Missing photos are named in a question of their own.
  const others = [
    ...albums.flatMap(({ newOptions }) => (newOptions?.length ? otherOptions(newOptions) : [])),
    ...findings.filter((each) => each.level === 'asks' && each.case !== 'missingPhoto'),
  ];
  if (!(await confirmMissingPhotos(desk, albums)) || !(await confirmPackages(desk, albums))) return undefined;
  return (await (editor ? editor.confirm(others) : confirmFindings(desk, albums, others))) ? findings : undefined;
}

/** Adds stored albums to the cart, in spite of the findings that the customer has accepted. */
export async function putIntoCart(
  { shop, toasts }: OrderDesk,
  albums: readonly PrintAlbum[],
  findings: readonly Finding[],
): Promise<boolean> {
  const reply = await addLines(shop, albums.map(lineOf));
  if (!reply.success) {
    toasts.error(problemOf(reply));
    return false;
  }
  for (const album of albums) {
    const { project, context } = album;
    acceptFindings(album, findings);
    const { productCode: code, name } = context.product;
    void noteCartEntry(shop, { code, name, choice: pricedChoice(project, context) });
  }
  return true;
}

const otherOptions = (names: readonly string[]): Finding => ({
  case: 'otherOptions',
  level: 'asks',
  text: 'toaster.options_replaced',
  values: { value1: names.join(', ') },
});

async function explain({ ask, toasts }: OrderDesk, { title, text, values }: Finding): Promise<void> {
  if (!title) return toasts.error(text, values);
  await ask({ title, text, values, buttons: [{ answer: 'ok', text: 'blank_page_checker.modal_close' }] });
}

/** Asks whether to order without the photos that the shop doesn't have. */
async function confirmMissingPhotos(desk: OrderDesk, albums: readonly PrintAlbum[]): Promise<boolean> {
  const missing = albums.flatMap(({ project, context }) =>
    missingPhotos(project, context).map(({ image, name }) => ({ name, photo: context.photo(image) })),
  );
  const canRetry = missing.some(({ photo }) => photo?.upload === 'failed');
  const values = { value1: shortList(missing.map(({ name }) => name)) };
  return !missing.length || mayOrderWithout(desk, { text: 'toaster.photos_missing', values, canRetry });
}

/** Tells which packages of prints have room for more at the same price. */
async function confirmPackages({ ask, texts }: OrderDesk, albums: readonly PrintAlbum[]): Promise<boolean> {
  const rows = albums.flatMap((album) => {
    const { count, free = 0, paid = 0 } = printsIn(album) ?? {};
    const values = { value1: album.context.product.shortName, value2: count, value3: paid };
    return free ? String(texts.instant('se.prints.package_row', values)) : [];
  });
  if (!rows.length) return true;
  const answer = await ask({
    title: 'se.modal.prints_pacakge_not_matched_title',
    text: [texts.instant('se.modal.prints_pacakge_not_matched_text'), ...rows].join('\n'),
    buttons: [
      { answer: 'more', text: 'se.modal.prints_pacakge_not_matched_cancel_cta' },
      { answer: 'order', text: 'se.modal.prints_pacakge_not_matched_ok_cta' },
    ],
  });
  return answer === 'order';
}

async function confirmFindings(
  { ask, texts }: OrderDesk,
  albums: readonly PrintAlbum[],
  findings: readonly Finding[],
): Promise<boolean> {
  if (!findings.length) return true;
  const answer = await ask({
    title: 'topmenu.page_has_issues',
    lists: [{ names: inWords(findings, albums, texts) }],
    buttons: [{ answer: 'order', text: 'blank_info_popup.blank_pages_list_save_anyway' }],
  });
  return answer === 'order';
}

/** The album's line for `addLines`. */
export function lineOf(album: PrintAlbum): EditorCartItem {
  const { project, context } = album;
  const { albumCode, copies: quantity = 1, product } = context;
  const line = { productCode: product.productCode, albumCode, quantity };
  return cartLineOf({ ...line, ...chosenIn(album), ...countsOf(project, context) });
}

export const chosenIn = ({ project, context: { product } }: PrintAlbum): Record<OptionCode, string> =>
  byOption('code', (kind) => chosenOption(product, project, kind)?.code ?? '');

export const cartRoute = pageRoute('CART_PREVIEW');
