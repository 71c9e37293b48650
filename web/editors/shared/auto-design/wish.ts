import type { Wish } from '#web/document/layout/automatic/choosing/choose';
import { contentOf } from '#web/document/layout/page-side';
import type { PhotoRecord } from '#web/document/photo-record';
import { productKind } from '#web/document/product-traits';
import type { ProjectSession } from '../project-session';
import { DesignMemory } from './design-memory';

/**
 * What an opened project says of its customer's choices: its cover and its length. Whoever begins a new book with more pages
 * than it needs has chosen them, too.
 */
export function chosenBefore({ saves: { isNew }, editor, product, pageCount, photos }: ProjectSession): Wish {
  const { preview, pageRange, minPage } = product();
  const isBook = productKind(preview) === 'BOOK';
  const length = isBook ? { pageCount: pageCount() } : {};
  if (isNew) return pageCount() > (pageRange[0] ?? minPage) ? length : {};
  if (!photos.uses().size) return {};
  return { ...length, ...coversOf({ editor, product }) };
}

/** The photos on the covers, each as its `Image`. */
function coversOf({ editor, product }: Pick<ProjectSession, 'editor' | 'product'>): Pick<Wish, 'front' | 'back'> {
  const isBook = productKind(product().preview) === 'BOOK';
  const page = editor.project().pages.find(({ kind }) => kind === 'cover');
  const onCover = (side: 'left' | 'right') =>
    page ? contentOf({ page, side, product: product() }).photos.flatMap((photo) => photo.currentImageName ?? []) : [];
  return { front: onCover(isBook ? 'right' : 'left'), ...(isBook && { back: onCover('left') }) };
}

/** A cover that the customer has made by hand meanwhile is as good as chosen. Call it before anything is designed. */
export function noteCovers(session: ProjectSession): void {
  const { front = [], back = [] } = coversOf(session);
  const { proposed } = session.get(DesignMemory);
  const isMade = (images: readonly string[]) => images.some((image) => !proposed.has(image));
  session.wish.update((wish) => ({
    ...wish,
    ...(!wish.front?.length && isMade(front) && { front }),
    ...(!wish.back?.length && isMade(back) && { back }),
  }));
}

/** What the program puts on a cover by itself is no choice of the customer's. */
export const noteProposal = (session: ProjectSession, photos: readonly PhotoRecord[]): void => {
  session.get(DesignMemory).proposed = new Set(photos.map(({ Image }) => Image));
};
