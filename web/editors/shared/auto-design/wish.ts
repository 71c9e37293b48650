import type { Wish } from '#web/document/layout/automatic/choosing/choose';
import { contentOf, groundPhoto } from '#web/document/layout/page-side';
import { isTurned } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import type { ProjectSession } from '../project-session';
import { DesignMemory, type Handwork } from './design-memory';

/** The choices with which an opened project begins. `noteHandwork` adds those that can be seen on its pages. */
export function chosenBefore(session: ProjectSession): Wish {
  const { saves, editor, product, photos } = session;
  const { pageRange, minPage } = product();
  const isFilled = !saves.isNew && photos.uses().size > 0;
  const memory = session.get(DesignMemory);
  // If an empty book has more pages than necessary, its length was chosen, too.
  memory.known = isFilled ? {} : { pageCount: pageRange[0] ?? minPage };
  memory.designed = undefined;
  return { keepsOrientation: isFilled || isTurned(editor.project(), product()) };
}

/** The customer's choices that can be seen on the pages: the photos on the covers, each as its `Image`, and the length. */
function madeIn({ editor, pageCount, product }: ProjectSession): Handwork {
  const isBook = productKind(product().preview) === 'BOOK';
  const page = editor.project().pages.find(({ kind }) => kind === 'cover');
  const onCover = (side: 'left' | 'right') =>
    page ? contentOf({ page, side, product: product() }).photos.flatMap((photo) => photo.currentImageName ?? []) : [];
  const onFront = (side: 'left' | 'right') => {
    const ground = page && groundPhoto({ project: editor.project(), page, side, product: product() });
    return ground ? [ground] : onCover(side);
  };
  return isBook
    ? { front: onFront('right'), back: onCover('left'), pageCount: pageCount() }
    : { front: onFront('left') };
}

/**
 * Treats what the customer has done by hand since the last call as chosen: the photos of a cover, the length of a book,
 * and a removed photo that is on a page again. Must be called before the customer is asked about an automatic design.
 */
export function noteHandwork(session: ProjectSession): void {
  const memory = session.get(DesignMemory);
  const { designed } = memory;
  // After a design was undone, the pages are as they were before it.
  const known = designed && session.editor.history.before(designed.step) ? designed.made : memory.known;
  const made = madeIn(session);
  const changed = Object.entries(made).filter(
    ([key, now]) => String(now) !== String(known[key as keyof Handwork] ?? ''),
  );
  memory.known = made;
  memory.designed = undefined;
  const uses = session.photos.uses();
  session.wish.update((wish) => ({
    ...wish,
    ...Object.fromEntries(changed),
    ...(wish.removed && { removed: new Set([...wish.removed].filter((image) => !uses.has(image))) }),
  }));
}

/** Remembers what the program has made in this undo step, so that it doesn't count as the customer's choice. */
export function noteDesign(session: ProjectSession, step: object): void {
  session.get(DesignMemory).designed = { step, made: madeIn(session) };
}
