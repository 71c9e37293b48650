/*
 * Applies resources to pages and photos, whether they are chosen by reach or dropped at a point.
 * Targets are determined first, then the files are test-loaded and colours gathered, and only then
 * is the document changed, because the callbacks that rebuild pages are synchronous and can't wait
 * for pictures. Masks and frames go on to changeLooks, stickers to addSticker, and backgrounds and
 * overlays are laid page by page. A drop is translated into a reach or a photo and takes the same
 * path, except that a sticker goes directly to addSticker with its point.
 */
import { mapPages } from '#web/document/changes';
import { withKeptGrounds } from '#web/document/designs/grounds';
import { withReadableTexts } from '#web/document/designs/readable-texts';
import { newSticker } from '#web/document/designs/resources/place-sticker';
import { putGround } from '#web/document/designs/resources/put-ground';
import type { Resource } from '#web/document/designs/resources/read-resources';
import { sideFor } from '#web/document/layout/sides';
import { moveInto } from '#web/document/placement/bounds';
import { withFrame, withMask } from '#web/document/placement/looks';
import { fittingVariant } from '#web/document/placement/shape-variants';
import { hasHalves } from '#web/document/product-rules';
import { isFilled, type Page, type Photo, type Point, type Project } from '#web/document/project';
import type { PictureSource } from '#web/photos/pictures/addresses';
import { lookAtOrnament } from '#web/photos/pictures/ornament-colours';
import { averageColour } from '#web/photos/pictures/picture-colour';
import { changePages } from '../pages/asked-changes';
import { partsOf, type Reach } from '../pages/page-selection';
import { changeLooks, type LookChange, photosIn, selectedPhotos } from '../photos/borders';
import { halfAt, halfOf, photoAt, printedArea } from '../photos/placing';
import type { ProjectSession } from '../project-session';

/** Where to load the picture of a resource from. */
export const resourceSource = ({ kind, file, albumCode }: Resource): PictureSource =>
  albumCode
    ? { kind: 'photo', name: file, albumCode }
    : { kind: kind === 'background' ? kind : 'ornament', name: file };

/**
 * Applies a resource to the chosen pages or photos as one step. Returns whether it was applied. If its files can't be
 * loaded, shows a message and changes nothing.
 */
export async function putResource(
  session: ProjectSession,
  resource: Resource,
  reach: Reach,
  { photos = selectedPhotos(session), question }: Pick<LookChange, 'photos' | 'question'> = {},
): Promise<boolean> {
  const { editor, product, toasts } = session;
  const { kind } = resource;
  const isLook = kind === 'mask' || kind === 'frame';
  if (isLook && reach === 'single' && !photos.length) {
    toasts.error('toaster.toast_photo_object_not_selected');
    return false;
  }
  // A single photo isn't a part of a page, so the open page stands in for it here.
  const parts = reach === 'single' ? partsOf(session, 'page') : partsOf(session, reach);
  if (!parts.length) {
    toasts.info('toaster.toast_page_not_selected');
    return false;
  }
  // Masks and frames come in variants by photo shape, so the check needs the photos that will wear
  // them: the given ones for 'single', otherwise those within the reach.
  if (!(await isThere(session, resource, reach === 'single' ? photos : photosIn(session, reach)))) return false;
  // A background that brings its own colour saves the averaging. For overlays this stays
  // undefined.
  const colour =
    kind === 'background'
      ? resource.colour || (await averageColour(session.pictures, resourceSource(resource)))
      : undefined;
  if (!isLook) await lookAtOrnament(session.pictures, resourceSource(resource));
  editor.settle();
  if (isLook) {
    const next = (photo: Photo) => wearing(photo, resource);
    return changeLooks(session, { step: `${kind}apply`, next, reach, photos, question });
  }
  if (kind === 'clipart') return addSticker(session, resource, parts);
  return changePages(session, `add_${kind}`, (project) =>
    mapPages(project, (page) => {
      // Pages without a part are returned as they are. If a page has several parts, the first one
      // decides the side.
      const part = parts.find(({ pageId }) => pageId === page.id);
      if (!part) return page;
      const place = { project, page, product: product() };
      const covered = putGround(place, resource, part.side);
      const laid = parts.length > 1 ? withKeptGrounds(covered, place) : covered;
      // An unchanged page is recognised by identity, which skips the text adjustment and keeps the
      // same object.
      if (laid === page) return page;
      // Tells the colour behind a text. With a point, the context is asked for the ornament's
      // colour there; without one, only the file just applied has a known colour, and other files
      // give undefined.
      return withReadableTexts(laid, (file, at) =>
        at ? editor.context().ornamentColour?.(file, at) : file === resource.file ? colour : undefined,
      );
    }),
  );
}

/**
 * Applies a resource that was dropped on the open page: to the side or photo under the pointer, or exactly there for
 * stickers.
 */
export async function dropResource(session: ProjectSession, resource: Resource, point: Point): Promise<void> {
  const { editor } = session;
  const page = editor.page();
  if (!page) return;
  if (resource.kind === 'background' || resource.kind === 'overlay') {
    // Only a spread with halves is split by the pointer. A cover or a single page takes the
    // resource as a whole.
    const isSpread = page.kind === 'spread' && hasHalves(page, session.product());
    const side = sideFor(editor.project(), page, session.product(), halfAt(page, point.x));
    await putResource(session, resource, isSpread ? side : 'page');
  } else if (resource.kind === 'clipart') {
    // This route bypasses putResource, so the files have to be checked here.
    if (await isThere(session, resource)) await addSticker(session, resource, [{ pageId: page.id }], point);
  } else {
    const photo = photoAt(page, point);
    // A drop beside all photos clears the selection. In that case, as for an unfilled place,
    // undefined is passed on below, and putResource falls back to whatever counts as selected
    // after this line.
    editor.selection.set(photo ? [photo.elementId] : []);
    // The photo is passed on, because nothing counts as selected in the overview of all pages.
    await putResource(session, resource, 'single', { photos: photo && isFilled(photo) ? [photo] : undefined });
  }
}

/** Gives a photo a mask or a frame. */
export const wearing = (photo: Photo, { file, frame }: Resource): Photo =>
  frame ? withFrame(photo, frame) : withMask(photo, file);

/**
 * Adds one sticker to each page named in the parts, and selects the one on the open page. Without
 * a point, newSticker's position is kept unless it has to be moved into the printed area.
 */
async function addSticker(
  session: ProjectSession,
  resource: Resource,
  parts: ReturnType<typeof partsOf>,
  point?: Point,
): Promise<boolean> {
  const { editor, product, view } = session;
  const [selected] = editor.selected();
  const before = selected?.elementType === 'clipart' ? selected : undefined;
  const added = new Map<string, string>();
  const withSticker = (project: Project, page: Page): Page => {
    const printed = printedArea(page, project, editor.context());
    const half = parts.find(({ pageId }) => pageId === page.id)?.side ?? view.side();
    const area = hasHalves(page, product()) ? halfOf(printed, page, half) : printed;
    // The selected sticker is passed on only for the page that contains it, so other pages get
    // their sticker without reference to it.
    const placed = newSticker(page, resource, area, page.objects.includes(before!) ? before : undefined);
    // The point becomes the centre: a sticker of 80 by 40 dropped at 300, 200 gets left 260 and
    // top 180.
    const at = point && { left: point.x - placed.width / 2, top: point.y - placed.height / 2 };
    // The limit is the whole printed area and not the half, so a sticker may be dropped across the
    // middle of a spread.
    const sticker = moveInto({ ...placed, ...at }, printed);
    added.set(page.id, sticker.elementId);
    return { ...page, objects: [...page.objects, sticker] };
  };
  // A set of pages, so that two parts of the same page give one sticker and not two.
  const wanted = new Set(parts.map(({ pageId }) => pageId));
  const isAdded = await changePages(session, 'add_clipart', (project) =>
    mapPages(project, (page) => (wanted.has(page.id) ? withSticker(project, page) : page)),
  );
  // The map is filled while the pages are rebuilt, so it can only be read after changePages has
  // finished. It has no entry for the open page if that wasn't among the parts.
  const here = added.get(editor.pageId());
  if (isAdded && here) editor.selection.set([here]);
  return isAdded;
}

/**
 * Whether all files of a resource can be loaded in the variants that the photos need. Shows a single message if not.
 */
async function isThere(session: ProjectSession, resource: Resource, shapes: readonly Photo[] = []): Promise<boolean> {
  const { frame, kind } = resource;
  const variants = (file: string, offered?: string) => shapes.map((shape) => fittingVariant(file, shape, offered));
  // A frame needs two files for each photo, its mask and its overlay, so three photos give six
  // names. For masks and frames without photos the list is empty and the check passes.
  const files = frame
    ? [...variants(frame.maskFile, frame.orientations), ...variants(frame.overlayFile, frame.orientations)]
    : kind === 'mask'
      ? variants(resource.file)
      : [resource.file];
  const missing = await missingPictures(
    session,
    files.map((name) => ({ ...resourceSource(resource), name })),
  );
  if (missing.length) session.toasts.error('web.resource_missing', { value1: resource.name || resource.file });
  return !missing.length;
}

/** Names of the pictures that the shop doesn't have, or that can't be read. */
export async function missingPictures(
  { pictures }: Pick<ProjectSession, 'pictures'>,
  sources: readonly PictureSource[],
): Promise<readonly string[]> {
  // Keyed by address, so that photos sharing a variant cause one load and one reported name.
  const addresses = new Map(sources.map((source) => [pictures.address(source, 200), source.name]));
  // Each failure is turned into a value, so the loads are all awaited and none rejects the whole.
  // If the second of three fails, the result is [], [name], [], which flattens to that one name.
  const missing = await Promise.all(
    [...addresses].map(([address, name]) =>
      pictures.load(address).then(
        () => [],
        () => [name],
      ),
    ),
  );
  return missing.flat();
}
