import type { ProjectContext } from '#web/document/context';
import { signPictures } from '#web/document/pages/signs';
import type { Box, Project } from '#web/document/project';
import type { Drawable } from '#web/photos/pictures/drawable';
import type { Pictures } from '#web/photos/pictures/pictures';
import { waitBriefly } from './wait-briefly';

/** Adds the positions of the manufacturer's logos to a project's context. Only the logos' pictures show them. */
export async function withLogos(
  project: Project,
  context: ProjectContext,
  pictures: Pictures,
): Promise<ProjectContext> {
  const signs: Record<string, Box> = {};
  const looks = [...signPictures(project, context.product)].map(async (name) => {
    const picture = await pictures.load(pictures.address({ kind: 'logos', name }, 400)).catch(() => undefined);
    const part = picture && seenPart(picture);
    if (part) signs[name] = part;
  });
  await waitBriefly(Promise.all(looks));
  return { ...context, product: { ...context.product, signs } };
}

/** Number of points along each side at which a picture is examined. */
const POINTS = 200;

/** The part of a transparent picture that isn't empty, in fractions of its width and height. */
function seenPart(picture: Drawable): Box | undefined {
  const surface = new OffscreenCanvas(POINTS, POINTS).getContext('2d', { willReadFrequently: true })!;
  surface.drawImage(picture, 0, 0, POINTS, POINTS);
  const { data } = surface.getImageData(0, 0, POINTS, POINTS);
  const seen = Array.from({ length: POINTS ** 2 }, (_, point) => point).filter((point) => data[4 * point + 3]! > 64);
  if (!seen.length) return undefined;
  const ends = (places: readonly number[]) => {
    const first = places.reduce((least, place) => Math.min(least, place), POINTS);
    return [first / POINTS, (places.reduce((most, place) => Math.max(most, place), 0) + 1 - first) / POINTS] as const;
  };
  const [left, width] = ends(seen.map((point) => point % POINTS));
  const [top, height] = ends(seen.map((point) => Math.floor(point / POINTS)));
  return { left, top, width, height };
}
