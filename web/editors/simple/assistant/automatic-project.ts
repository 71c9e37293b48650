import { loadFaces } from '#web/canvas/texts/faces';
import { textSize } from '#web/canvas/texts/text-layout';
import { dateLocale } from '#web/core/edition/globals';
import { rankByPalette } from '#web/document/designs/packs/palette';
import type { Pack } from '#web/document/designs/packs/read-pack';
import { bookFor } from '#web/document/layout/automatic/choosing/choose';
import type { Cover } from '#web/document/layout/automatic/choosing/choose-cover';
import type { Known, LeftOut } from '#web/document/layout/automatic/choosing/choose-photos';
import { designBook, frontOf } from '#web/document/layout/automatic/design-book';
import { hasSpineText, withCoverTitle } from '#web/document/pages/cover-title';
import type { Project } from '#web/document/project';
import { inOrderOf } from '#web/editors/shared/auto-design/auto-design';
import { ensureAnalysed, photosToDesign } from '#web/editors/shared/auto-design/look-at';
import { titleInLayout } from '#web/editors/shared/layouts/layout-tools';
import { loadCards, loadPack } from '#web/editors/shared/packs/pack-store';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { captionSpreads, type Progress } from './caption-spreads';
import type { CaptionService } from './captions';
import { commonColours } from './common-colours';
import { dressBook } from './dress-book';

/** The customer's choices for an automatically designed book. */
export interface Wanted {
  /** The title on the cover. */
  readonly name: string;
  /** Writes captions. Undefined unless the customer has agreed. */
  readonly writer?: CaptionService;
}

export interface Run extends Wanted, Progress {
  /** The project whose photos fill the book. */
  readonly from: Project;
}

/** An automatically designed book that isn't in the project yet. */
export interface Designed {
  readonly project: Project;
  readonly leftOut: readonly LeftOut[];
  /** Whether the customer wanted captions but the service returned none. */
  readonly lacksCaptions: boolean;
  readonly cover?: Cover;
  /** The pack that was chosen to match the colors of the photos. Undefined if the project already had a design. */
  readonly pack?: Pick<Pack, 'code' | 'name'>;
}

/**
 * Designs a whole book from the photos of a project, without changing the project itself. Returns undefined if the run
 * is aborted.
 */
export async function designProject(
  session: ProjectSession,
  { from, name, writer, signal, tell }: Run,
  random: () => number = Math.random,
): Promise<Designed | undefined> {
  const { context, layouts, product, shop } = session;
  const all = photosToDesign(session, from);
  if (!all.length) throw new Error('There are no photos.');
  tell('reading', 0, all.length);
  const cards = loadCards(shop, product().idpageGroupCode);
  const known = await ensureAnalysed(session, all, (done, total) => tell('reading', done, total), signal);
  if (signal.aborted) return undefined;

  tell('layout');
  await painted();
  const places = { product: product(), front: frontOf(from, product()), language: dateLocale };
  const { design, leftOut, cover } = bookFor(all, known, places, session.wish());
  const laidOut = {
    ...designBook(from, context(), layouts(), design, { random, measure: textSize, language: dateLocale }),
    photos: inOrderOf(design, from),
  };
  const titled = withCoverTitle(laidOut, name, hasSpineText(laidOut), context(), (title) =>
    titleInLayout(session, title, laidOut),
  );

  const captioned = writer ? await captionSpreads(titled, writer, session, { signal, tell }) : titled;
  if (signal.aborted) return undefined;

  tell('theme');
  const colours = commonColours(design.photos, known);
  const chosen = from.design?.packCode;
  const isDressed = chosen || from.design?.themeId;
  const [best] = isDressed ? [] : rankByPalette(colours, (await cards) ?? [], (card) => card.colours);
  const code = chosen ?? best?.code;
  const pack = code ? await loadPack(shop, code) : undefined;
  const dressed = pack ? dressBook(captioned, pack, product(), coloursIn(known)) : captioned;
  await loadFaces(dressed.pages.flatMap(({ objects }) => objects));
  if (signal.aborted) return undefined;
  return {
    project: dressed,
    lacksCaptions: !!writer && captioned === titled,
    leftOut,
    cover,
    pack: best && pack,
  };
}

export const coloursIn =
  (known: Known) =>
  (image: string): readonly string[] =>
    known.get(image)?.dominantColors ?? [];

/** Gives the browser time to show the current stage before a long calculation blocks it. */
const painted = (): Promise<unknown> => new Promise((resolve) => setTimeout(resolve, 50));
