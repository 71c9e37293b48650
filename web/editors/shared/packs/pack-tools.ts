import type { StepName } from '#web/canvas/step-name';
import { loadFaces } from '#web/canvas/texts/faces';
import type { Question } from '#web/core/ask';
import { mapPages, withPage } from '#web/document/changes';
import { withKeptGrounds, withSameGround } from '#web/document/designs/grounds';
import { applyPack, type Dressing, withoutForeignLooks, withPackColour } from '#web/document/designs/packs/apply-pack';
import {
  type GroundColour,
  type Pack,
  type PackOverlay,
  type PackSticker,
  readPack,
} from '#web/document/designs/packs/read-pack';
import { withPackOverlay, withScreen } from '#web/document/designs/packs/screens';
import { colourOfPicture } from '#web/document/designs/readable-texts';
import { stickerIn } from '#web/document/designs/resources/place-sticker';
import { chaptersOfPages } from '#web/document/layout/automatic/later/chapters-of-pages';
import { sideFor, sidesOf } from '#web/document/layout/sides';
import { fitSize } from '#web/document/placement/placement';
import { hasHalves } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import type { Background, Overlay, Page, Project } from '#web/document/project';
import { newBackground, newOverlay, type Side } from '#web/document/templates';
import { lookAtOrnament } from '#web/photos/pictures/ornament-colours';
import { photosFor } from '../auto-design/look-at';
import { changePages } from '../pages/asked-changes';
import type { ProjectSession } from '../project-session';
import { analyseOverlays } from './look-at-screens';

/** Applying a design pack to the whole project, or parts of it to a page. */

/** The project without what a new pack takes off its photos. Customers are asked before they lose anything. */
export function withoutOldLooks({ kind, product }: ProjectSession, project: Project, pack: Pack): Project {
  const losesBorders = kind.packsTakeBorders && ['CALENDAR', 'RETRO'].includes(productKind(product().preview));
  return withoutForeignLooks(project, pack, losesBorders);
}

/**
 * Applies a pack to all pages as one step. Removes masks and frames that the pack lacks. Loads the pack's fonts first,
 * because texts are measured with them.
 */
export async function applyPackToAll(session: ProjectSession, pack: Pack, step?: object): Promise<void> {
  const { editor } = session;
  editor.settle();
  const seen = await analyseOverlays(session, pack);
  editor.settle();
  const dressed = (project: Project) =>
    applyPack(withoutOldLooks(session, project, pack), seen, dressingOf(session, project));
  await loadFaces(dressed(editor.project()).pages.flatMap(({ objects }) => objects));
  // Photos may have been added or the project changed in the meantime.
  editor.change('apply_pack', dressed, step);
}

/** Applies the project's pack to new pages, as part of the step that added them. */
export async function applyPackToPages(
  session: ProjectSession,
  pageIds: readonly string[],
  step: object,
): Promise<void> {
  const { editor, shop } = session;
  const packCode = editor.project().design?.packCode;
  const reply = packCode && pageIds.length && (await shop.getPackdetails({ packCode }));
  // Without an answer, the new pages stay white, and the customer can change them.
  if (!reply || !reply.success) return;
  const pack = await analyseOverlays(session, readPack(reply.data));
  // The new pages may have been undone in the meantime.
  if (!editor.project().pages.some(({ id }) => pageIds.includes(id))) return;
  editor.change('add_page', (project) => applyPack(project, pack, dressingOf(session, project), pageIds), step);
}

/** How a pack is applied to the pages: by chapters, which are based on the photos. */
function dressingOf({ product, photos }: ProjectSession, project: Project): Dressing {
  const dated = new Map(photosFor(project, photos).map((photo) => [photo.Image, photo]));
  return { product: product(), chapters: chaptersOfPages(project, (image) => dated.get(image)) };
}

/** The part of the open page to which its colour and overlay apply: one side of a spread, or the whole page. */
export function openGround({ editor, product, view }: ProjectSession): { page: Page; ground: Side } | undefined {
  const page = editor.page();
  if (!page) return undefined;
  return { page, ground: page.kind === 'spread' ? sideFor(editor.project(), page, product(), view.side()) : 'spread' };
}

/** The colour and the overlay of a part of a page. If a spread has a common one for both sides, returns that. */
export function groundsOf(page: Page, ground: Side): { colour?: Background; screen?: Overlay } {
  const find = (name: string) => page.objects.find((object) => object.name === name);
  const of = (side: Side) => ({
    colour: find(newBackground(page, side).name) as Background | undefined,
    screen: find(newOverlay(page, side, '').name) as Overlay | undefined,
  });
  const [own, whole] = [of(ground), of('spread')];
  return { colour: own.colour ?? whole.colour, screen: own.screen ?? whole.screen };
}

const changeGround = (
  session: ProjectSession,
  step: StepName,
  next: (page: Page, ground: Side) => Page,
  open = openGround(session),
): void => {
  if (!open) return session.toasts.info('se.boxes.select_first');
  session.editor.change(step, (project) => withPage(project, open.page.id, (page) => next(page, open.ground)));
};

export const putColour = (session: ProjectSession, colour: GroundColour | undefined): void =>
  changeGround(session, 'add_background', (page, ground) =>
    withPackColour(page, ground, colour, colourOfPicture(session.editor.context())),
  );

/**
 * Removes the background picture from the open part of the page, and applies the colour that other pages have there.
 */
export function takeGroundOff(session: ProjectSession): void {
  const { editor } = session;
  editor.settle();
  const open = openGround(session);
  const picture = open && groundsOf(open.page, open.ground).colour;
  if (!open || !picture?.currentImageName) return;
  const { kind, id } = open.page;
  const others = editor.project().pages.filter((page) => page.kind === kind && page.id !== id);
  const fill = others.flatMap((page) => groundsOf(page, open.ground).colour?.fill ?? [])[0];
  const side = picture.isSpread ? 'spread' : open.ground;
  changeGround(session, 'add_background', (page) => {
    const bare = { ...page, objects: page.objects.filter(({ elementId }) => elementId !== picture.elementId) };
    return fill ? withPackColour(bare, side, { fill, opacity: 1 }, colourOfPicture(editor.context())) : bare;
  });
}

/** Puts an overlay on the open part of the page. Analyses it first, so that texts on it stay readable. */
export async function putScreen(session: ProjectSession, screen: PackOverlay | undefined): Promise<void> {
  // The customer may open another page in the meantime.
  const open = openGround(session);
  if (screen) await lookAtOrnament(session.pictures, { kind: 'ornament', name: screen.file });
  changeGround(session, 'add_overlay', (page, ground) => withPackOverlay(page, ground, screen), open);
}

/**
 * Changes the look or the depth of the overlay on the open part of the page. Changes with the same `group` are one
 * step.
 */
export function changeScreen(
  session: ProjectSession,
  step: StepName,
  next: (screen: Overlay) => Overlay,
  depth?: 'front' | 'back',
  group?: object,
): void {
  const open = openGround(session);
  const screen = open && groundsOf(open.page, open.ground).screen;
  if (!screen) return;
  const changed = (page: Page): Page =>
    depth
      ? withScreen(page, next(screen), depth === 'back')
      : { ...page, objects: page.objects.map((each) => (each.elementId === screen.elementId ? next(screen) : each)) };
  session.editor.change(step, (project) => withPage(project, open.page.id, changed), group);
}

/** Gives all other pages the colour of the open page, its overlay, or both, if the customer confirms it. */
export async function groundEverywhere(
  session: ProjectSession,
  { colours, overlays }: Pack,
  what: 'colour' | 'screen' | 'both',
  question?: Question<string>,
): Promise<void> {
  const { editor } = session;
  const open = openGround(session);
  if (!open) return;
  const shown = groundsOf(open.page, open.ground);
  const picture = shown.colour?.currentImageName && what !== 'screen' ? shown.colour : undefined;
  const plain = shown.colour?.fill ? { fill: shown.colour.fill, opacity: shown.colour.opacity ?? 1 } : undefined;
  const colour = colours.find(({ fill }) => fill === plain?.fill) ?? plain;
  const screen = shown.screen && likeScreen(shown.screen, open.page, overlays);
  const dressed = (page: Page, side: Side): Page => {
    const coloured =
      what === 'screen' || picture ? page : withPackColour(page, side, colour, colourOfPicture(editor.context()));
    if (what === 'colour') return coloured;
    const { flipX, flipY } = shown.screen ?? {};
    const { name } = newOverlay(page, side, '');
    const { objects, ...others } = withPackOverlay(coloured, side, screen);
    return { ...others, objects: objects.map((each) => (each.name === name ? { ...each, flipX, flipY } : each)) };
  };
  const changed = (project: Project) =>
    mapPages(project, (page) => {
      const place = { project, page, product: session.product() };
      const printed = sidesOf(project, page, place.product);
      const grounded = picture ? withSameGround(page, picture, printed) : page;
      const all = (page.kind === 'spread' ? printed : (['spread'] as const)).reduce(dressed, grounded);
      return withKeptGrounds(all, place);
    });
  await changePages(session, 'background_all', changed, { question });
}

/**
 * The overlay of this page as the customer has changed it, for use on other pages. Also works if it comes from another
 * pack.
 */
function likeScreen(screen: Overlay, { objects }: Page, overlays: Pack['overlays']): PackOverlay {
  const { currentImageName: file = '', opacity = 1, imageWidth, imageHeight, isSpread } = screen;
  const size = { width: imageWidth ?? screen.width, height: imageHeight ?? screen.height };
  const plain = {
    file,
    size,
    suits: isSpread ? 'S' : 'LR',
    suitsCover: true,
    across: 'middle',
    down: 'middle',
  } as const;
  const photo = objects.findIndex(({ elementType }) => elementType === 'image');
  const known = overlays.find((each) => each.file === file);
  const isBehind = photo < 0 ? !!known?.isBehind : objects.indexOf(screen) < photo;
  return { ...plain, isAutomatic: false, ...known, opacity, isBehind };
}

/** Puts a sticker in the middle of the open side. */
export function putSticker(session: ProjectSession, drawn: PackSticker): void {
  const { editor, product, view } = session;
  const page = editor.page();
  if (!page) return;
  const { width, height } = fitSize(drawn.size, { width: page.width / 5, height: page.height / 4 });
  const side = sideFor(editor.project(), page, product(), view.side());
  const middle = page.width * (!hasHalves(page, product()) ? 0.5 : side === 'left' ? 0.25 : 0.75);
  const sticker = stickerIn(drawn, { left: middle - width / 2, top: (page.height - height) / 2, width, height });
  editor.change('objectadd', (project) =>
    withPage(project, page.id, (each) => ({ ...each, objects: [...each.objects, sticker] })),
  );
  editor.selection.set([sticker.elementId]);
}
