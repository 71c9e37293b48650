import { problemOf } from '#web/api/reply';
import type { PhotoRecord } from '#web/document/photo-record';
import { addFormat, exchangeFormat, removeFormat, withPaper } from '#web/document/prints/formats';
import { addPrints, onPaper, photoOf, printsOf } from '#web/document/prints/prints';
import { optionOf } from '#web/document/product-rules';
import type { ProductInfo } from '#web/document/context';
import type { Page } from '#web/document/project';
import { readProduct } from '#web/document/read-product';
import { openPhotoEditor } from '#web/editors/shared/photo-editor/open';
import { mayTakeFirst } from './print-questions';
import type { PrintsSession } from './prints-session';

/** Prints photos in the shown format, each once. Where not all of them fit, the customer decides about the first ones. */
export async function addPhotos(session: PrintsSession, photos: readonly PhotoRecord[]): Promise<void> {
  const { editor } = session;
  const product = session.format()?.product;
  if (!product) return;
  const { project, left } = addPrints(editor.project(), photos, product);
  const count = project.pages.length - editor.project().pages.length;
  if (!count && !left.length) return session.toasts.info('se.prints.already_there');
  if (left.length && !(await mayTakeFirst(session, product, count, left.length))) return;
  editor.change('add_prints', (project) => addPrints(project, photos, product).project);
  session.show(product.productCode);
}

export function removePrint(session: PrintsSession, print: Page): void {
  session.editor.change('remove_print', (project) => ({
    ...project,
    pages: project.pages.filter((page) => page !== print),
  }));
  session.show(print.productCode!);
}

export function cropPrint(session: PrintsSession, print: Page): Promise<void> {
  const all = session.prints().flatMap((page) => photoOf(page) ?? []);
  return openPhotoEditor(session, photoOf(print)!, all);
}

export function setPaper(session: PrintsSession, paper: string): void {
  session.editor.change('print_paper', (project) => withPaper(project, session.format()!.productCode, paper));
}

/** What the shop says of a format; nothing, and the customer knows, where it doesn't answer. */
export async function productOf(session: PrintsSession, productCode: string): Promise<ProductInfo | undefined> {
  const known = session.products().get(productCode);
  if (known) return known;
  const reply = await session.shop.getEditorProductDetail({ productCode });
  const product = reply.success && reply.data[0] ? readProduct(reply.data[0]) : undefined;
  if (product) session.know(product);
  else session.toasts.error(problemOf(reply));
  return product;
}

/** A format of its own beside the others, still without photos. */
export async function openFormat(session: PrintsSession, productCode: string): Promise<void> {
  const product = await productOf(session, productCode);
  if (!product) return;
  const paper = optionOf(product.papers, session.format()?.paper)?.code;
  session.editor.change('add_format', (project) =>
    addFormat(project, { projectId: crypto.randomUUID(), productCode, paper }),
  );
  session.show(productCode);
}

/** The shown format becomes another one, with all its prints. */
export async function changeFormat(session: PrintsSession, productCode: string): Promise<void> {
  const former = session.format()!.productCode;
  const product = former === productCode ? undefined : await productOf(session, productCode);
  if (!product) return;
  session.editor.change('print_format', (project) => exchangeFormat(project, former, product));
  session.show(productCode);
}

/** One print in another open format, unless its photo is printed there already. */
export function moveToFormat(session: PrintsSession, print: Page, { productCode, product }: PrintsFormat): void {
  const image = photoOf(print)?.currentImageName;
  const { editor } = session;
  const isThere = printsOf(editor.project(), product).some((page) => photoOf(page)?.currentImageName === image);
  if (isThere) return session.toasts.info('se.prints.already_there');
  editor.change('print_format', (project) => ({
    ...project,
    pages: project.pages.map((page) => (page === print ? onPaper(page, product) : page)),
  }));
  session.show(productCode);
}
type PrintsFormat = NonNullable<ReturnType<PrintsSession['format']>>;

/** Takes a format away with its prints; the only one loses its prints alone. */
export function dropFormat(session: PrintsSession, productCode: string): void {
  const { editor, toasts } = session;
  const isOnly = session.formats().length < 2;
  const shown = session.format()?.productCode;
  editor.change('remove_format', (project) =>
    isOnly
      ? { ...project, pages: project.pages.filter((page) => page.productCode !== productCode) }
      : removeFormat(project, productCode),
  );
  session.show(shown === productCode ? session.formats()[0]!.productCode : shown!);
  toasts.info(isOnly ? 'se.toaster.print_project_cleared_msg' : 'se.toaster.print_project_deleted_msg');
}
