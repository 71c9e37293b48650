import type { Wish } from '#web/document/layout/automatic/choose';
import { contentOf } from '#web/document/layout/page-side';
import { getEditorType } from '#web/document/product-rules';
import type { ProjectSession } from '../project-session';

/**
 * What an opened project says of its customer's choices: its cover and its length. Whoever begins a new book with more pages
 * than it needs has chosen them, too.
 */
export function chosenBefore({ saves: { isNew }, editor, product, pageCount, photos }: ProjectSession): Wish {
  const { preview, pageRange, minPage } = product();
  const isBook = getEditorType(preview) === 'BOOK';
  const length = isBook ? { pageCount: pageCount() } : {};
  if (isNew) return pageCount() > (pageRange[0] ?? minPage) ? length : {};
  if (!photos.uses().size) return {};
  const page = editor.project().pages.find(({ kind }) => kind === 'cover');
  const onCover = (side: 'left' | 'right') =>
    page ? contentOf({ page, side, product: product() }).photos.flatMap((photo) => photo.currentImageName ?? []) : [];
  return { ...length, front: onCover(isBook ? 'right' : 'left'), ...(isBook && { back: onCover('left') }) };
}
