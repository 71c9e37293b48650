import { coverSide, drawFinished } from '#web/canvas/draw-finished';
import { noAnswer } from '#web/core/no-answer';
import type { ProductInfo, ProjectContext } from '#web/document/context';
import { sidesOf } from '#web/document/layout/sides';
import { sheetFor } from '#web/document/prints/prints';
import { frontOfPage, hasHalves } from '#web/document/product-rules';
import type { Box, Page, Project } from '#web/document/project';
import { readProduct } from '#web/document/read-product';
import type { Command } from '#web/editors/shared/commands/command';
import { hasPhotoPrints } from '#web/editors/shared/prints/print-photos';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { save } from '#web/editors/shared/saving';
import { PhotoStore } from '#web/photos/photo-store';
import { Workspace } from '../workspace/workspace';
import { type Format, FormatDialog } from './format-dialog';

/** Length in pixels of the longer side of the print's picture. Enough for a print of 20 × 30 cm. */
const LONGER_SIDE = 3600;

/** Orders the open page as a photo print, where the shop has prints. */
export const printAs: Command = {
  id: 'print-as',
  text: 'lite.editor_workspace.print_as',
  icon: 'photo-share',
  applies: (session) =>
    !!session.doors && !!session.editor.page() && formats(session).length > 0 && !hasPhotoPrints(session),
  run: (session) => {
    session.editor.settle();
    const words = 'lite.editor_workspace.print_as';
    const make = (productCode: string): Promise<boolean> => openPrint(session, productCode);
    return session.dialog<boolean, FormatDialog>(FormatDialog, { keyboard: false }, (dialog) => {
      dialog.making.set({ title: words, text: `${words}_text`, button: `${words}_btn`, make });
      dialog.formats.set(formats(session));
      dialog.chosen.set(formats(session)[0]!.productCode);
    });
  },
};

const formats = ({ get }: ProjectSession): readonly Format[] => get(Workspace).printFormats.value();

/** Uploads a picture of the page as a photo and opens it as a print. Returns whether the print's editor has opened. */
async function openPrint(session: ProjectSession, productCode: string): Promise<boolean> {
  const { doors, toasts, projectName } = session;
  // Saves first, because the editor of the print replaces this one.
  if (session.unsaved() && !(await save(session))) return false;
  const details = await session.shop.getEditorProductDetail({ productCode });
  const print = details.success && details.data[0];
  const photo = print && (await uploaded(session, await pictureOf(session, readProduct(print))));
  if (!photo) {
    toasts.error(noAnswer());
    return false;
  }
  // Named after the source project, so that both are next to each other in the customer's list.
  const format = formats(session).find((each) => each.productCode === productCode);
  const name = format ? `${projectName()} (${format.name})` : projectName();
  return (await doors?.openEditor({ productCode, photos: [photo], projectName: name })) === 'opened';
}

/** Draws the whole page in the shape of the print, with a white border where their shapes differ. */
async function pictureOf({ editor, context, pictures, labels }: ProjectSession, print: ProductInfo): Promise<File> {
  const [project, page] = [editor.project(), editor.page()!];
  const part = printedPart(page, project, context());
  const sheet = sheetFor(part, print);
  const zoom = LONGER_SIDE / Math.max(sheet.width, sheet.height);
  const [width, height] = [Math.round(sheet.width * zoom), Math.round(sheet.height * zoom)];
  const drawing = document.createElement('canvas');
  const drawnWidth = Math.min(width, (height * part.width) / part.height);
  await drawFinished(drawing, page, project, context(), pictures, { part, width: drawnWidth });
  const paper = Object.assign(document.createElement('canvas'), { width, height });
  const pen = paper.getContext('2d')!;
  pen.fillStyle = '#fff';
  pen.fillRect(0, 0, width, height);
  pen.drawImage(drawing, Math.round((width - drawing.width) / 2), Math.round((height - drawing.height) / 2));
  const blob = await new Promise<Blob | null>((resolve) => paper.toBlob(resolve, 'image/jpeg', 0.95));
  const name = labels()[project.pages.indexOf(page)]?.short ?? '';
  return new File([blob!], `${name}.jpg`, { type: 'image/jpeg', lastModified: Date.now() });
}

/**
 * Returns the part of a page to print: only the front of a cover, and only the free half of a spread whose other half
 * is glued to the cover.
 */
function printedPart(page: Page, project: Project, context: ProjectContext): Box {
  const whole = frontOfPage(page, project, context.product);
  if (!hasHalves(page, context.product)) return whole;
  if (page.kind === 'cover') return coverSide(page, project, context, 'front');
  const [side, other] = sidesOf(project, page, context.product);
  const width = whole.width / 2;
  return other ? whole : { ...whole, width, left: side === 'right' ? whole.left + width : whole.left };
}

/** Uploads the picture and returns its stored name. Returns undefined if the upload fails. */
async function uploaded(session: ProjectSession, file: File): Promise<string | undefined> {
  const { uploads } = session;
  const albumCode = crypto.randomUUID();
  const store = new PhotoStore();
  uploads.follow(albumCode, store);
  // The customer waits for this picture, so it is sent before others and ends a pause.
  const end = uploads.putFirst(() => albumCode);
  uploads.pause(false);
  try {
    const unreadable = await uploads.take([file], { albumCode }, (photos) => store.put(...photos));
    if (unreadable.length) return undefined;
    // The upload also ends when the customer stops all uploads.
    const last = await session.until(
      () =>
        store.photos().find(({ upload }) => upload === 'done' || upload === 'failed') ??
        (uploads.isBusyWith(albumCode) ? undefined : null),
    );
    return last?.upload === 'done' ? last.Image : undefined;
  } finally {
    end();
    uploads.unfollow(store);
  }
}
