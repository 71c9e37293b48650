import { problemOf } from '#web/api/reply';
import { printCount } from '#web/document/changes';
import type { ProductInfo } from '#web/document/context';
import type { PhotoRecord } from '#web/document/photo-record';
import { addFormat, exchangeFormat, removeFormat, withPaper } from '#web/document/prints/formats';
import { addPrints, mostPrints, onPaper, photoOf, printsOf } from '#web/document/prints/prints';
import { optionOf } from '#web/document/product-rules';
import type { Page } from '#web/document/project';
import { readProduct } from '#web/document/read-product';
import { openPhotoEditor } from '#web/editors/shared/photo-editor/open';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { type PrintFormat, PrintFormats } from './print-formats';
import { mayTakeFirst } from './print-questions';

/**
 * Adds a print in the visible format for each photo that has none yet. If they don't all fit, asks whether to add only
 * the first ones.
 */
export async function addPhotos(session: ProjectSession, photos: readonly PhotoRecord[]): Promise<void> {
  const { editor, get } = session;
  const product = get(PrintFormats).shown()?.product;
  if (!product) return;
  const { project, left } = addPrints(editor.project(), photos, product);
  const count = project.pages.length - editor.project().pages.length;
  if (!count && !left.length) return session.toasts.info('se.prints.already_there');
  if (left.length && !(await mayTakeFirst(session, product, count, left.length))) return;
  editor.change('add_prints', (project) => addPrints(project, photos, product).project);
  session.get(PrintFormats).show(product.productCode);
}

export function removePrint(session: ProjectSession, print: Page): void {
  session.editor.change('remove_print', (project) => ({
    ...project,
    pages: project.pages.filter((page) => page !== print),
  }));
  session.get(PrintFormats).show(print.productCode!);
}

export function cropPrint(session: ProjectSession, print: Page): Promise<void> {
  const all = session
    .get(PrintFormats)
    .prints()
    .flatMap((page) => photoOf(page) ?? []);
  return openPhotoEditor(session, photoOf(print)!, all);
}

export function setPaper(session: ProjectSession, paper: string): void {
  session.editor.change('print_paper', (project) =>
    withPaper(project, session.get(PrintFormats).shown()!.productCode, paper),
  );
}

/** Loads the product of a format. If that fails, tells the customer and returns undefined. */
async function productOf(session: ProjectSession, productCode: string): Promise<ProductInfo | undefined> {
  const known = session.get(PrintFormats).known(productCode);
  if (known) return known;
  const reply = await session.shop.getEditorProductDetail({ productCode });
  const product = reply.success && reply.data[0] ? readProduct(reply.data[0]) : undefined;
  if (product) session.get(PrintFormats).know(product);
  else session.toasts.error(problemOf(reply));
  return product;
}

/** Adds a format without any prints to the project. */
export async function openFormat(session: ProjectSession, productCode: string): Promise<void> {
  const product = await productOf(session, productCode);
  if (!product) return;
  const paper = optionOf(product.papers)?.code;
  session.editor.change('add_format', (project) =>
    addFormat(project, { projectId: crypto.randomUUID(), productCode, paper }),
  );
  session.get(PrintFormats).show(productCode);
}

/** Whether a format can have that many prints. Tells the customer if it can't. */
function hasRoom({ toasts }: ProjectSession, product: ProductInfo, pages: readonly Page[]): boolean {
  const fits = printCount({ pages }) <= mostPrints(product);
  if (!fits) toasts.info('se.toastr.print_notification_maxpage_reached');
  return fits;
}

/** Changes the visible format and all its prints to another format. */
export async function changeFormat(session: ProjectSession, productCode: string): Promise<void> {
  const { productCode: former, product: from } = session.get(PrintFormats).shown()!;
  const product = former === productCode ? undefined : await productOf(session, productCode);
  if (!product || !hasRoom(session, product, session.get(PrintFormats).prints())) return;
  session.editor.change('print_format', (project) => exchangeFormat(project, from, product));
  session.get(PrintFormats).show(productCode);
}

/** Moves a print to another format of the project, unless that format already has a print of the same photo. */
export function moveToFormat(session: ProjectSession, print: Page, { productCode, product }: PrintFormat): void {
  const image = photoOf(print)?.currentImageName;
  const { editor } = session;
  const there = printsOf(editor.project(), product);
  const isThere = there.some((page) => photoOf(page)?.currentImageName === image);
  if (isThere) return session.toasts.info('se.prints.already_there');
  if (!hasRoom(session, product, [...there, print])) return;
  editor.change('print_format', (project) => ({
    ...project,
    pages: project.pages.map((page) => (page === print ? onPaper(page, product) : page)),
  }));
  session.get(PrintFormats).show(productCode);
}

/** Removes a format with its prints. The only format stays and just loses its prints. */
export function dropFormat({ editor, get, toasts }: ProjectSession, productCode: string): void {
  const formats = get(PrintFormats);
  const isOnly = formats.all().length < 2;
  const shown = formats.shown()?.productCode;
  editor.change('remove_format', (project) =>
    isOnly
      ? { ...project, pages: project.pages.filter((page) => page.productCode !== productCode) }
      : removeFormat(project, productCode),
  );
  formats.show(shown === productCode ? formats.all()[0]!.productCode : shown!);
  toasts.info(isOnly ? 'se.toaster.print_project_cleared_msg' : 'se.toaster.print_project_deleted_msg');
}
