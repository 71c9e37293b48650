import type { ProductInfo } from '../../context';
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
import { isNote, textRoleOf } from '../../texts/text-roles';
import { roleBox } from '../add-role-text';
import type { Place } from '../page-side';
import { isOnSide, sidesOf } from '../sides';
import type { SpreadPlan } from './planning/spreads';

/** A text that the customer has written beside a photo. It belongs to the nearest photo. */
export interface WordsBeside {
  readonly text: Text;
  /** `Image` of the photo. */
  readonly image: string;
}

export function wordsBesidePhotos(project: Project, product: ProductInfo): readonly WordsBeside[] {
  const words: WordsBeside[] = [];
  for (const page of project.pages) {
    if (page.kind === 'cover') continue;
    for (const side of sidesOf(project, page, product)) {
      const there = page.objects.filter((object) => isOnSide(object, page, side, product));
      const photos = there.filter(isFilled);
      for (const text of photos.length ? there.filter(isOwn) : []) {
        const nearest = photos.reduce((best, photo) => (away(photo, text) < away(best, text) ? photo : best));
        words.push({ text, image: nearest.currentImageName! });
      }
    }
  }
  return words;
}

/**
 * Whether a text was written by the customer and follows a photo to its new page. Captions do that anyway, texts of a
 * template belong to its page, and locked texts stay where they are.
 */
const isOwn = (object: PageObject): object is Text =>
  object.elementType === 'text' && isWritten(object) && textRoleOf(object) !== 'caption' && !isLockedByCustomer(object);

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
    const own = words.flatMap(({ text, image }) => (images.has(image) ? text : []));
    const side = index ? 'right' : 'left';
    const middle = page.width / 2;
    const notes = own.filter(isNote).map((note): Text => {
      const wasRight = note.left + note.width / 2 > middle;
      return { ...note, left: note.left + (index - Number(wasRight)) * middle };
    });
    const texts = (['heading', 'footer'] as const).flatMap((role): Text | [] => {
      const some = own.filter((text) => !isNote(text) && (textRoleOf(text) === 'heading') === (role === 'heading'));
      const [first] = some;
      if (!first) return [];
      const box = roleBox({ ...place, page, side }, role);
      const text = some.map((each) => each.text).join('\n');
      return { ...first, ...box, angle: 0, text, textType: role, boxFill: first.boxFill ?? 'transparent' };
    });
    return own.length ? { ...page, objects: [...page.objects, ...texts, ...notes] } : page;
  }, place.page);
}
