import type { ProductInfo } from '../../../context';
import type { PhotoRecord } from '../../../photo-record';
import type { PhotoPlace } from '../../heads';
import type { BookDesign } from '../design-book';
import { mostPhotos, type PageSuggestion, roomForPhotos, setupForDesign } from '../planning/page-suggestion';
import type { Chapter } from '../planning/plan-chapters';
import { chaptersByDate } from './chapters-by-date';
import { chooseCover, type Cover, worthForWhole } from './choose-cover';
import { choosePhotos, inTime, type Known, type LeftOut } from './choose-photos';
import { worthOf } from './photo-worth';

/** The customer's choices in any editor. They always win, and the program decides the rest anew each time. */
export interface Wish {
  readonly pageCount?: number;
  /** Photos on the front cover, given by their `Image`. */
  readonly front?: readonly string[];
  readonly back?: readonly string[];
  /** The title on the cover. */
  readonly title?: string;
  /** The customer's own order of the photos. Photos that aren't in the list come after it. */
  readonly order?: readonly string[];
  /** The customer's own chapters. Photos that are in none of them come last. */
  readonly chapters?: readonly { readonly title: string; readonly images: readonly string[] }[];
  /** Photos that the customer took back. They stay in any case, whatever their quality. */
  readonly kept?: ReadonlySet<string>;
  /** Photos that the customer has removed from the design. They stay in the project, but on none of its pages. */
  readonly removed?: ReadonlySet<string>;
  /** The customer has decided between portrait and landscape format, so photos no longer turn the product. */
  readonly keepsOrientation?: boolean;
}

export interface BookPlaces {
  readonly product: ProductInfo;
  /** The size of the place for a photo on the front. */
  readonly front: PhotoPlace;
  /** Language of chapter titles that consist of dates. Without it, there are only the customer's own chapters. */
  readonly language?: string;
}

export interface ChosenBook {
  readonly design: BookDesign;
  readonly leftOut: readonly LeftOut[];
  /** Photos that would be left out if the pages weren't blank without them. */
  readonly fillers?: readonly PhotoRecord[];
  /** The possible numbers of pages. Missing for calendars. */
  readonly suggestion?: PageSuggestion;
  /** The photo chosen for the cover. Missing if the customer has chosen one. */
  readonly cover?: Cover;
}

/** Makes a book of photos: decides which ones it shows, their order, the cover, the pages and the chapters. */
export function bookFor(
  photos: readonly PhotoRecord[],
  known: Known,
  { product, front, language }: BookPlaces,
  wish: Wish = {},
): ChosenBook {
  const covers = [...(wish.front ?? []), ...(wish.back ?? [])];
  const choice = choosePhotos(photos, known, { kept: wish.kept, covers });
  const worth = worthForWhole(photos, photos, known, product);
  const room = roomForPhotos(choice.photos, worthOf(choice.photos, { worth, known }), product);
  const suggestion = setupForDesign(choice.photos.length, product, room);
  const { choices } = suggestion;
  const inChapters = wish.chapters?.flatMap(({ images }) => images);
  const hasOthers = !!inChapters && choice.photos.some(({ Image }) => !inChapters.includes(Image));
  // Each chapter begins on a spread of its own, and so do the photos without a chapter.
  const fewest = Math.max(suggestion.pageCount, 2 * ((wish.chapters?.length ?? 0) + Number(hasOthers)));
  const pageCount =
    choices.find((count) => count === wish.pageCount) ?? choices.find((count) => count >= fewest) ?? choices.at(-1)!;

  // Second shots, and even photos that came out badly, are better than blank pages.
  const lacking = Math.max(pageCount - choice.photos.length, 0);
  const back = choice.leftOut.slice(0, lacking).map(({ photo }) => photo);
  const byHand = inChapters ? [...new Set([...inChapters, ...(wish.order ?? [])])] : wish.order;
  const ordered = sortPhotos([...choice.photos, ...back], byHand);
  const places = mostPhotos(product) * pageCount;
  const shown = ordered.slice(0, places);
  const full = ordered.slice(places).map((photo) => ({ photo, why: 'full' }) as const);

  const chosen = (images: readonly string[] = []) =>
    images.flatMap((image) => photos.find(({ Image }) => Image === image) ?? []);
  // Photos that only fill pages are no covers.
  const good = shown.filter((photo) => !back.includes(photo));
  const cover = wish.front?.length ? undefined : chooseCover(good.length ? good : shown, photos, known, front);
  const chapters = wish.chapters
    ? chaptersByHand(shown, wish.chapters)
    : language && !wish.order
      ? chaptersByDate(shown, language)
      : undefined;
  return {
    design: {
      pageCount,
      photos: shown,
      isByHand: !!byHand,
      frontCover: cover ? [cover.photo] : chosen(wish.front),
      backCover: chosen(wish.back),
      worth,
      known,
      chapters,
    },
    leftOut: [...choice.leftOut.slice(lacking), ...full],
    fillers: back,
    suggestion,
    cover,
  };
}

/** The customer's own chapters, each with the number of its photos that the book shows. */
function chaptersByHand(photos: readonly PhotoRecord[], wanted: NonNullable<Wish['chapters']>): readonly Chapter[] {
  const all = wanted.map(({ title, images }) => {
    const own = new Set(images);
    return { title, photoCount: photos.filter(({ Image }) => own.has(Image)).length };
  });
  const rest = photos.length - all.reduce((sum, { photoCount }) => sum + photoCount, 0);
  return [...all, { title: '', photoCount: rest }].filter(({ photoCount }) => photoCount);
}

/** Sorts photos in the customer's own order, or by date if there is none. */
export function sortPhotos(photos: readonly PhotoRecord[], order?: readonly string[]): readonly PhotoRecord[] {
  if (!order) return inTime(photos);
  const places = new Map(order.map((image, place) => [image, place]));
  const placeOf = ({ Image }: PhotoRecord) => places.get(Image) ?? Infinity;
  return inTime(photos).toSorted((one, other) => placeOf(one) - placeOf(other) || 0);
}
