import type { Wish } from '#web/document/layout/automatic/choosing/choose';
import { contentOf } from '#web/document/layout/page-side';
import type { PhotoRecord } from '#web/document/photo-record';
import { isTurned } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import type { ProjectSession } from '../project-session';
import { DesignMemory } from './design-memory';

/**
 * Reads the customer's choices from an opened project: its covers, its length and its orientation. If a new book starts
 * with more pages than necessary, or a new picture is turned, that was chosen, too.
 */
export function chosenBefore({ saves: { isNew }, editor, product, pageCount, photos }: ProjectSession): Wish {
  const { preview, pageRange, minPage } = product();
  const isBook = productKind(preview) === 'BOOK';
  const length = isBook ? { pageCount: pageCount() } : {};
  const turned = { keepsOrientation: isTurned(editor.project(), product()) };
  if (isNew) return { ...turned, ...(pageCount() > (pageRange[0] ?? minPage) && length) };
  if (!photos.uses().size) return turned;
  return { ...length, ...coversOf({ editor, product }), keepsOrientation: true };
}

/** The photos on the covers, each as its `Image`. */
function coversOf({ editor, product }: Pick<ProjectSession, 'editor' | 'product'>): Pick<Wish, 'front' | 'back'> {
  const isBook = productKind(product().preview) === 'BOOK';
  const page = editor.project().pages.find(({ kind }) => kind === 'cover');
  const onCover = (side: 'left' | 'right') =>
    page ? contentOf({ page, side, product: product() }).photos.flatMap((photo) => photo.currentImageName ?? []) : [];
  return { front: onCover(isBook ? 'right' : 'left'), ...(isBook && { back: onCover('left') }) };
}

/**
 * Treats what the customer has done by hand as chosen: the photos of a cover, and a removed photo that is on a page
 * again. Must be called before the customer is asked about an automatic design.
 */
export function noteHandwork(session: ProjectSession): void {
  const { front = [], back = [] } = coversOf(session);
  const { proposed } = session.get(DesignMemory);
  const uses = session.photos.uses();
  const isMade = (images: readonly string[]) => images.some((image) => !proposed.has(image));
  session.wish.update((wish) => ({
    ...wish,
    ...(!wish.front?.length && isMade(front) && { front }),
    ...(!wish.back?.length && isMade(back) && { back }),
    ...(wish.removed && { removed: new Set([...wish.removed].filter((image) => !uses.has(image))) }),
  }));
}

/** Remembers the photos that the program has put on a cover, so that they don't count as the customer's choice. */
export const noteProposal = (session: ProjectSession, photos: readonly PhotoRecord[]): void => {
  session.get(DesignMemory).proposed = new Set(photos.map(({ Image }) => Image));
};
