import { DateFormat } from '#editions/dates';
import { dateLocale } from '#web/core/edition/globals';
import type { Automatic } from '#web/document/layout/add-photos';
import { layOutSide } from '#web/document/layout/add-photos';
import { roleBox } from '#web/document/layout/add-role-text';
import { datesOf } from '#web/document/layout/automatic/choosing/chapters-by-date';
import { contentOf, type Place } from '#web/document/layout/page-side';
import { hasPhotoAcross } from '#web/document/layout/sides';
import type { PhotoRecord } from '#web/document/photo-record';
import { boundsOf } from '#web/document/placement/bounds';
import { overlapOf } from '#web/document/placement/push-neighbours';
import type { Page, Text } from '#web/document/project';
import { withTextInRoom } from '#web/document/texts/make-room';
import { newRoleText, textsOf } from '#web/document/texts/text-roles';
import { withFontSize } from '#web/document/texts/text-styles';
import { withOwnDate } from '#web/editors/shared/auto-design/look-at';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { photoSource } from '#web/photos/pictures/addresses';
import type { Pictures } from '#web/photos/pictures/pictures';
import type { Caption, CaptionService } from './captions';

/** At most this many photos of a side are sent to the caption service. */
const MOST_PHOTOS = 8;
/** Length in pixels of the longer side of the copies that the service gets. */
const SEEN = 600;
/** In points. */
const TYPE = { title: 16, body: 12 };

export const hasCaption = ({ page, side, product }: Place): boolean =>
  textsOf(page, side, product, 'footer').some(({ text }) => text);

/**
 * Puts a caption at the bottom of a side. It replaces an existing caption, or the photos make room for it. If they leave
 * that place free already, they stay as they are.
 */
export function withCaption(place: Place, { title, body }: Caption, hint: string, automatic: Automatic): Page {
  const { page, side, product } = place;
  const [there] = textsOf(page, side, product, 'footer');
  const footer = there ?? newRoleText('footer', roleBox(place, 'footer'), hint, product);
  const plain: Text = { ...footer, text: `${title}\n${body}`, fontSize: TYPE.body, styles: undefined };
  const caption = withFontSize(plain, TYPE.title, { from: 0, to: Array.from(title).length });
  if (!there && hasPhotoAcross(page)) return withTextInRoom(page, caption, side, product);
  const objects = page.objects.map((object) => (object === there ? caption : object));
  const captioned = { ...page, objects: there ? objects : [...objects, caption] };
  const isFree = !contentOf(place).photos.some((photo) => overlapOf(boundsOf(photo), caption));
  return there || isFree ? captioned : layOutSide({ ...place, page: captioned }, automatic);
}

export const photosOn = (place: Place, { photos }: ProjectSession): readonly PhotoRecord[] =>
  contentOf(place)
    .photos.flatMap(({ currentImageName }) => photos.photo(currentImageName!) ?? [])
    .map(withOwnDate);

/** Gets a caption for photos. The service receives only small copies, without names or locations. */
export async function writeCaption(
  writer: CaptionService,
  pictures: Pictures,
  photos: readonly PhotoRecord[],
  signal?: AbortSignal,
): Promise<Caption | undefined> {
  const copies = await Promise.all(
    photos.slice(0, MOST_PHOTOS).map((photo) => copyOf(photo, pictures).catch(() => undefined)),
  );
  const sent = copies.flatMap((src) => (src ? { src } : []));
  return writer.generateCaption(sent, dateLocale.slice(0, 2), '', signal);
}

async function copyOf(photo: PhotoRecord, pictures: Pictures): Promise<string> {
  const picture = await pictures.load(pictures.address(photoSource(photo), SEEN));
  const scale = Math.min(1, SEEN / Math.max(picture.width, picture.height));
  const canvas = document.createElement('canvas');
  [canvas.width, canvas.height] = [Math.round(picture.width * scale), Math.round(picture.height * scale)];
  canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL('image/jpeg', 0.8);
}

/** Creates a simple caption from the dates of the photos. Returns undefined if the dates are unknown. */
export function buildFallbackCaption(photos: readonly PhotoRecord[]): Caption | undefined {
  const title = datesOf(photos, dateLocale);
  const times = photos.flatMap(({ imageDate }) => Date.parse(`${imageDate.replace(' ', 'T')}Z`) || []);
  if (!title || !times.length) return undefined;
  const [first, last] = [Math.min(...times), Math.max(...times)];
  const isWithinWeek = last - first < 6 * 864e5;
  const days = isWithinWeek ? ({ weekday: 'long' } as const) : ({ day: 'numeric', month: 'long' } as const);
  return { title, body: new DateFormat(dateLocale, { ...days, timeZone: 'UTC' }).formatRange(first, last) };
}
