import { withObjectsOf } from '../../changes';
import type { ProductInfo } from '../../context';
import type { PhotoRecord } from '../../photo-record';
import { boundsOf } from '../../placement/bounds';
import {
  isFilled,
  isLockedByCustomer,
  type Page,
  type PageObject,
  type Photo,
  type Project,
  type Text,
} from '../../project';
import { isWritten } from '../../texts/is-printed';
import { captionLike, captionOf, isHeading, isNote, textRoleOf, textsOf } from '../../texts/text-roles';
import { roleBox } from '../add-role-text';
import type { Place } from '../page-side';
import { isOnSide, sidesOf } from '../sides';
import type { SpreadPlan } from './planning/spreads';

/** A text that the customer has written, and the photo that it follows to another page. */
export interface WordsBeside {
  readonly text: Text;
  /** `Image` of the photo. A caption lies on it, any other text above or below. */
  readonly image: string;
}

/**
 * The texts that move when a book is designed again with these photos and the pages of `next`. Each follows the nearest
 * photo that is still shown, first on its side and then in the book. A text without a photo, or beside a locked one,
 * only moves if its page is gone.
 */
export function wordsBesidePhotos(
  project: Project,
  next: Pick<Project, 'pages'>,
  shown: readonly PhotoRecord[],
  product: ProductInfo,
): readonly WordsBeside[] {
  const images = shown.map(({ Image }) => Image);
  const isShown = ({ currentImageName }: Photo) => images.includes(currentImageName!);
  const pages = new Set(next.pages.map(({ id }) => id));
  const sides = project.pages
    .filter(({ kind }) => kind !== 'cover')
    .flatMap((page) =>
      sidesOf(project, page, product).map((side) => {
        const objects = page.objects.filter((object) => isOnSide(object, page, side, product));
        return { page, objects, photos: objects.filter(isFilled) };
      }),
    );
  const left = sides.flatMap(({ photos }, at) => photos.filter(isShown).map((photo) => ({ photo, at })));
  return sides.flatMap(({ page, objects, photos }, at) =>
    objects.filter(isWords).flatMap((text): WordsBeside | [] => {
      const own = photos.find((photo) => captionOf(page, photo) === text);
      if (own && isShown(own)) return { text, image: own.currentImageName! };
      const isNearer = (one: Photo, other: Photo) => away(one, text) - away(other, text);
      const [beside] = photos.toSorted(isNearer);
      if (pages.has(page.id) && (!beside || [beside, text].some(isLockedByCustomer))) return [];
      const [nearest] = left.toSorted(
        (one, other) => Math.abs(one.at - at) - Math.abs(other.at - at) || isNearer(one.photo, other.photo),
      );
      // If all photos are new, the text stays in the same part of the book.
      const image = nearest?.photo.currentImageName ?? images[Math.floor((at / sides.length) * images.length)];
      return image ? { text: own ? { ...text, textType: 'footer' } : text, image } : [];
    }),
  );
}

const isWords = (object: PageObject): object is Text => object.elementType === 'text' && isWritten(object);

function away(photo: Photo, text: Text): number {
  const [one, other] = [boundsOf(photo), boundsOf(text)];
  const across = one.left + one.width / 2 - other.left - other.width / 2;
  const down = one.top + one.height / 2 - other.top - other.height / 2;
  return Math.hypot(across, down);
}

/**
 * Adds the texts that belong to the photos planned for a page, above or below the photos. Each side has room for one
 * text above and one below, so several texts become one. Notes keep their place on the side.
 */
export function withWords(
  place: Omit<Place, 'side'>,
  { left, right }: SpreadPlan,
  words: readonly WordsBeside[],
): Page {
  return ([left, right] as const).reduce((page, half, index) => {
    const images = new Set(half?.photos.map(({ Image }) => Image));
    const own = words.flatMap(({ text, image }) => (images.has(image) && textRoleOf(text) !== 'caption' ? text : []));
    const side = index ? 'right' : 'left';
    const middle = page.width / 2;
    const notes = own.filter(isNote).map((note): Text => {
      const wasRight = note.left + note.width / 2 > middle;
      return { ...note, left: note.left + (index - Number(wasRight)) * middle };
    });
    // The place of the heading may be taken by the title of a chapter.
    const isTitled = textsOf(page, side, place.product, 'heading').length > 0;
    const texts = (['heading', 'footer'] as const).flatMap((role): Text | [] => {
      const some = own.filter((text) => !isNote(text) && (isHeading(text) && !isTitled) === (role === 'heading'));
      const [first] = some;
      if (!first) return [];
      const box = roleBox({ ...place, page, side }, role);
      const text = some.map((each) => each.text).join('\n');
      return { ...first, ...box, angle: 0, text, textType: role, boxFill: first.boxFill ?? 'transparent' };
    });
    return own.length ? { ...page, objects: [...page.objects, ...texts, ...notes] } : page;
  }, place.page);
}

/** The captions that the customer has written, each with its photo. */
export const captionsIn = ({ pages }: Project): readonly WordsBeside[] =>
  pages.flatMap((page) =>
    page.objects.filter(isFilled).flatMap((photo) => {
      const text = captionOf(page, photo);
      return text && isWritten(text) ? { text, image: photo.currentImageName! } : [];
    }),
  );

/** Puts captions on their photos, which are now on this page. */
export function withCaptionsOf(page: Page, words: readonly WordsBeside[]): Page {
  const captions = page.objects.filter(isFilled).flatMap((photo) => {
    const own = words.find(({ text, image }) => image === photo.currentImageName && textRoleOf(text) === 'caption');
    return own && !captionOf(page, photo) ? captionLike(own.text, photo) : [];
  });
  return withObjectsOf(page, [...page.objects, ...captions]);
}
