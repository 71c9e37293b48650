import { loadFaces } from '#web/canvas/texts/faces';
import { textSize } from '#web/canvas/texts/text-layout';
import { dateLocale } from '#web/core/edition/globals';
import { mapObjects } from '#web/document/changes';
import type { ProductInfo } from '#web/document/context';
import { rankByPalette } from '#web/document/designs/packs/palette';
import type { Pack } from '#web/document/designs/packs/read-pack';
import { holdersOfDesign } from '#web/document/layout/add-photos';
import { type BookDesign, designBook } from '#web/document/layout/automatic/design-book';
import { setupForDesign } from '#web/document/layout/automatic/page-suggestion';
import { hasSpineText, withCoverTitle } from '#web/document/pages/cover-title';
import type { PhotoRecord } from '#web/document/photo-record';
import { withHeadsInView } from '#web/document/placement/zoom-to-faces';
import type { Project } from '#web/document/project';
import { inOrderOf } from '#web/editors/shared/auto-design/auto-design';
import { titleInLayout } from '#web/editors/shared/layouts/layout-tools';
import { loadCards, loadPack } from '#web/editors/shared/packs/pack-store';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { hasOwnDate } from '#web/photos/intake/photo-date';
import type { PhotoStore } from '#web/photos/photo-store';
import { analysePhotos } from '#web/photos/pictures/analyse-photos';
import { qualitiesOf } from '#web/photos/pictures/quality';
import { withCaptions } from './caption-spreads';
import { chaptersByDate } from './chapters-by-date';
import { chooseCover, choosePhotos, commonColours, type Cover, type Known, type LeftOut } from './choose-photos';
import type { Wish } from './draft';
import { dressBook } from './dress-book';

export type Stage = 'reading' | 'layout' | 'captions' | 'theme';

export interface Run extends Wish {
  /** The project that the book is made from, with its photos. */
  readonly from: Project;
  readonly signal: AbortSignal;
  /** Tells what is being done, and how much of it is. */
  readonly tell: (stage: Stage, done?: number, total?: number) => void;
}

/** A book as the program has designed it, before anything of it is in the project. */
export interface Designed {
  readonly project: Project;
  readonly leftOut: readonly LeftOut[];
  /** They were wanted, and the service didn't answer. */
  readonly lacksCaptions: boolean;
  readonly cover?: Cover;
  /** The design that goes with the photos' colours, where the customer had chosen none. */
  readonly pack?: Pick<Pack, 'code' | 'name'>;
}

/** Makes a whole book of the project's photos. The project itself stays as it is; nothing comes of a run that was stopped. */
export async function designProject(
  session: ProjectSession,
  { from, name, writer, signal, tell }: Run,
  random: () => number = Math.random,
): Promise<Designed | undefined> {
  const { context, layouts, photos, product, shop } = session;
  const all = photosFor(from, photos);
  if (!all.length) throw new Error('There are no photos.');
  tell('reading', 0, all.length);
  const cards = loadCards(shop, product().idpageGroupCode);
  const known = await lookAt(session, all, (done, total) => tell('reading', done, total), signal);
  if (signal.aborted) return undefined;

  tell('layout');
  await painted();
  const choice = choosePhotos(all, known);
  const { design, cover, full } = designFor(choice.photos, known, from, product());
  const laidOut = {
    ...withAllHeads(designBook(from, context(), layouts(), design, { random, measure: textSize }), known),
    photos: inOrderOf(design, from),
  };
  const titled = withCoverTitle(laidOut, name, hasSpineText(laidOut), context(), (title) =>
    titleInLayout(session, title, laidOut),
  );

  const captioned = writer ? await withCaptions(titled, writer, session, { signal, tell }) : titled;
  if (signal.aborted) return undefined;

  tell('theme');
  const colours = commonColours(design.photos, known);
  const chosen = from.design?.packCode;
  const isDressed = chosen || from.design?.themeId;
  const [best] = isDressed ? [] : rankByPalette(colours, await cards, (card) => card.colours);
  const code = chosen ?? best?.code;
  const pack = code ? await loadPack(shop, code) : undefined;
  const dressed = pack ? dressBook(captioned, pack, product(), coloursIn(known)) : captioned;
  await loadFaces(dressed.pages.flatMap(({ objects }) => objects));
  if (signal.aborted) return undefined;
  return {
    project: dressed,
    lacksCaptions: !!writer && captioned === titled,
    leftOut: [...choice.leftOut, ...full.map((photo): LeftOut => ({ photo, why: 'full' }))],
    cover,
    pack: best && pack,
  };
}

const withAllHeads = (project: Project, known: Known): Project =>
  mapObjects(project, (object) => {
    const faces = object.elementType === 'image' && known.get(object.currentImageName ?? '')?.faces;
    return faces ? withHeadsInView(object, faces) : object;
  });

/** What the pictures of photos tell. Their records keep it, so that nobody has to look again. */
export async function lookAt(
  { photos, pictures }: ProjectSession,
  wanted: readonly PhotoRecord[],
  tell?: (done: number, total: number) => void,
  signal?: AbortSignal,
): Promise<Known> {
  const known = await analysePhotos(pictures, wanted, tell, signal);
  photos.updateAll(new Map([...known].map(([image, analysis]) => [image, { analysis }])));
  return known;
}

export const coloursIn =
  (known: Known) =>
  (image: string): readonly string[] =>
    known.get(image)?.dominantColors ?? [];

/** The photos of a project without those that failed to upload; those that don't know when they were taken have no date. */
export const photosFor = (project: Pick<Project, 'photos'>, photos: PhotoStore): readonly PhotoRecord[] =>
  project.photos
    .flatMap((image) => photos.photo(image) ?? [])
    .filter(({ upload }) => upload !== 'failed')
    .map((photo) => (hasOwnDate(photo) ? photo : { ...photo, imageDate: '' }));

function designFor(photos: readonly PhotoRecord[], known: Known, project: Project, product: ProductInfo) {
  const room = setupForDesign(photos.length, product);
  const used = photos.slice(0, room.photos);
  const page = project.pages.find(({ kind }) => kind === 'cover');
  const [holder] = page ? holdersOfDesign({ project, product, page, side: 'right' }) : [];
  const front = page && { width: page.width / 2, height: page.height };
  const cover = chooseCover(used, known, holder ?? front ?? product);
  const chapters = chaptersByDate(used, dateLocale);
  const design: BookDesign = {
    pageCount: room.pageCount,
    photos: used,
    frontCover: cover ? [cover.photo] : [],
    backCover: [],
    qualities: qualitiesOf(known),
    leavesLastPage: true,
    ...(chapters.length && { chapters }),
  };
  return { design, cover, full: photos.slice(room.photos) };
}

/** What was told is on the screen before something long begins. */
const painted = (): Promise<unknown> => new Promise((resolve) => setTimeout(resolve, 50));
