import { mapObjects, withObjects, withPage } from '#web/document/changes';
import { isShaped } from '#web/document/placement/looks';
import { isContentLocked, isFilled, type Page, type PageObject, type Photo, SPINE_TEXT } from '#web/document/project';
import type { ProjectSession } from '../../project-session';
import { selectedObjects } from '../rights';
import type { Style } from './clipboard';
import { bringPhotos, copyOf, photosOf, withCopies } from './copying';

function styleOf(object: PageObject): Style {
  if (object.elementType === 'text') {
    const { fontFamily, fontSize, fontWeight, fontStyle, textAlign, fill, backgroundColor, opacity, textEffects } =
      object;
    const letters = { fontFamily, fontSize, fontWeight, fontStyle, textEffects };
    return { text: { ...letters, textAlign, fill, backgroundColor, opacity } };
  }
  if (object.elementType !== 'image') return {};
  const { stroke, borderWidth, roundCorners, isDressedByDesign, opacity, maskImage, frameOverlayImage } = object;
  const { frameOrientations, filters } = object;
  const border = { stroke, borderWidth, roundCorners, isDressedByDesign };
  return { photo: { ...border, maskImage, frameOverlayImage, frameOrientations, opacity, filters } };
}

/** The object looking like another of its kind. */
export function styled(object: PageObject, { text, photo }: Style): PageObject {
  if (object.elementType === 'text' && text && object.name !== SPINE_TEXT)
    return { ...object, ...text, styles: undefined };
  return object.elementType === 'image' && photo ? { ...object, ...photo } : object;
}

export const hasStyle = ({ elementType, name }: PageObject): boolean =>
  (elementType === 'text' || elementType === 'image') && name !== SPINE_TEXT;

export function copyStyle(session: ProjectSession): void {
  const object = selectedObjects(session).find(hasStyle);
  if (object) session.clipboard.style.set(styleOf(object));
}

export function pasteStyle(session: ProjectSession): void {
  const { editor, clipboard } = session;
  const style = clipboard.style();
  if (!style) return;
  editor.settle();
  const ids = selectedObjects(session)
    .filter((object) => !isContentLocked(object))
    .map(({ elementId }) => elementId);
  editor.change('object_style', (project) => withObjects(project, ids, (object) => styled(object, style)));
}

const ornaments = ['background', 'overlay', 'clipart'];

/** What gives a page its look; the last text and photo speak for all. */
function pageStyleOf({ objects }: Page): Style | undefined {
  const kept = objects.filter(({ elementType }) => ornaments.includes(elementType));
  const text = objects.findLast((object) => object.elementType === 'text' && hasStyle(object));
  const photo = objects.findLast(isFilled);
  if (!kept.length && !text && !photo) return undefined;
  return { ...(text && styleOf(text)), ...(photo && styleOf(photo)), ornaments: kept };
}

export function copyPageStyle(session: ProjectSession): void {
  const { editor, clipboard, toasts } = session;
  editor.settle();
  const style = pageStyleOf(editor.page()!);
  if (!style) toasts.info('toaster.blank_page_to_copy_page_style');
  clipboard.pageStyle.set(style && { ...style, photos: photosOf(session, style.ornaments ?? []) });
}

/** A photo keeps its effects, and its mask or frame, unless it gets others. */
function likePhoto(photo: Photo, { photo: style }: Style): Photo {
  if (!style) return photo;
  const { filters, opacity, ...look } = style;
  const like = { ...photo, opacity, filters: filters?.length ? filters : photo.filters };
  const dressed = { ...like, ...look };
  return isShaped(photo) && !isShaped(dressed) ? like : dressed;
}

/** Gives the open page the look of the copied one. What it says and shows stays. */
export function pastePageStyle(session: ProjectSession): void {
  const { editor, clipboard } = session;
  const style = clipboard.pageStyle();
  const page = editor.page();
  if (!style || !page) return;
  editor.settle();
  bringPhotos(session, style.photos);
  const copies = (style.ornaments ?? []).map((object) => copyOf(object, page, { x: 0, y: 0 }));
  editor.change('page_style', (project) => {
    const cleared = mapObjects(project, (object, { id }) => {
      if (id !== page.id) return object;
      const isReplaced = object.elementType === 'background' || object.elementType === 'overlay';
      if (isReplaced) return undefined;
      return object.elementType === 'image' ? likePhoto(object, style) : styled(object, style);
    });
    return withPage(cleared, page.id, (each) => withCopies(session, each, copies));
  });
}
