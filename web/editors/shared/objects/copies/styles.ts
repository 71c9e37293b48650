/*
 * Copies the look of a text, a photo or a whole page to the session's clipboard and gives it to
 * other objects or pages. Copying picks look properties out of an object; pasting first drops
 * those that the product's settings forbid, then spreads the rest over the target, whose content
 * stays. Single objects and pages use separate clipboard slots, so copying one leaves the other in
 * place. A page style also carries ornaments, which are laid on the target page as copies.
 */
import type { Right } from '#web/api/records/product-settings';
import { mapObjects, withObjects, withPage } from '#web/document/changes';
import { withKeptGrounds } from '#web/document/designs/grounds';
import { isShaped } from '#web/document/placement/looks';
import { isContentLocked, isFilled, type Page, type PageObject, type Photo, SPINE_TEXT } from '#web/document/project';
import { bringPhotos, photosOf } from '../../photos/bring-photos';
import type { ProjectSession } from '../../project-session';
import { hasFixedDesign, isAllowed, mayAdd, selectedObjects } from '../rights';
import type { PhotoStyle, Style, TextStyle } from './clipboard';
import { copyOf } from './copy-of';
import { isDesign, layCopies } from './take-copies';

/**
 * Every listed property becomes a key, even if its value is undefined. Pasting therefore also
 * clears what the source doesn't have: a photo without a border takes the border off the target.
 */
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

/** Gives an object the look of another one of its kind. */
function styled(object: PageObject, { text, photo }: Style): PageObject {
  // The target's own styles value is dropped, so that it can't linger beside the pasted look.
  if (object.elementType === 'text' && text && object.name !== SPINE_TEXT)
    return { ...object, ...text, styles: undefined };
  // Handing back the very same object means that nothing applied. The takers function relies on
  // this identity, so don't return a fresh copy here.
  return object.elementType === 'image' && photo ? { ...object, ...photo } : object;
}

/** The properties of a style that each product setting lets customers change. */
const changeable: Partial<Record<Right, readonly (keyof TextStyle | keyof PhotoStyle)[]>> = {
  TX_font: ['fontFamily'],
  TX_size: ['fontSize'],
  TX_color: ['fill'],
  TX_fill: ['backgroundColor'],
  TX_bold: ['fontWeight'],
  TX_italic: ['fontStyle'],
  TX_align: ['textAlign'],
  PH_brd_color: ['stroke', 'borderWidth', 'roundCorners', 'isDressedByDesign'],
  PH_alpha: ['opacity'],
  PH_filter: ['filters'],
  isMaskAllowed: ['maskImage'],
  isFrameAllowed: ['frameOverlayImage', 'frameOrientations'],
};

/** The part of a style that the customer may apply. All other properties of an object stay as they are. */
function allowedOf(session: ProjectSession, { text, photo }: Style): Style {
  // Only fields listed in the table can be forbidden; others, such as textEffects, always pass.
  // Names count for both kinds: without PH_alpha, opacity is dropped from texts as well as photos.
  const forbidden = new Set<string>(
    Object.entries(changeable).flatMap(([right, fields]) => (isAllowed(session, right as Right) ? [] : fields)),
  );
  const allowed = <Look extends object>(look: Look = {} as Look) => {
    const fields = Object.entries(look).filter(([field]) => !forbidden.has(field));
    // An empty look must become undefined, because styled would treat an empty object as a style
    // and return a changed copy.
    return fields.length ? (Object.fromEntries(fields) as Look) : undefined;
  };
  return { text: allowed(text), photo: allowed(photo) };
}

export const hasStyle = ({ elementType, name }: PageObject): boolean =>
  (elementType === 'text' || elementType === 'image') && name !== SPINE_TEXT;

export function copyStyle(session: ProjectSession): void {
  // With several objects selected, the first one that has a style wins. If none has, the clipboard
  // keeps its earlier style.
  const object = selectedObjects(session).find(hasStyle);
  if (object) session.clipboard.style.set(styleOf(object));
}

/** The selected objects that can take the copied style, or a part of it. */
function takers(session: ProjectSession): readonly PageObject[] {
  // An empty clipboard gives a style without text and photo, so no object qualifies and pasting is
  // unavailable.
  const allowed = allowedOf(session, session.clipboard.style() ?? {});
  return selectedObjects(session).filter((object) => !isContentLocked(object) && styled(object, allowed) !== object);
}

export const canPasteStyle = (session: ProjectSession): boolean => takers(session).length > 0;

export function pasteStyle(session: ProjectSession): void {
  const { editor, clipboard } = session;
  editor.settle();
  const allowed = allowedOf(session, clipboard.style() ?? {});
  const ids = takers(session).map(({ elementId }) => elementId);
  editor.change('object_style', (project) => withObjects(project, ids, (object) => styled(object, allowed)));
}

const ornaments = ['background', 'overlay', 'clipart'];

/** The style of a page. Its last text and its last photo represent all others. */
function pageStyleOf({ objects }: Page): Style | undefined {
  const kept = objects.filter(({ elementType }) => ornaments.includes(elementType));
  const text = objects.findLast((object) => object.elementType === 'text' && hasStyle(object));
  const photo = objects.findLast(isFilled);
  if (!kept.length && !text && !photo) return undefined;
  // Each styleOf result fills only its own key, text or photo, so the two spreads can't overwrite
  // each other.
  return { ...(text && styleOf(text)), ...(photo && styleOf(photo)), ornaments: kept };
}

export function copyPageStyle(session: ProjectSession): void {
  const { editor, clipboard, toasts } = session;
  editor.settle();
  const style = pageStyleOf(editor.page()!);
  if (!style) toasts.info('toaster.blank_page_to_copy_page_style');
  // For a blank page this stores undefined, which also removes a page style copied earlier. Only
  // photos used by the ornaments are collected, since the page's own photos aren't pasted.
  clipboard.pageStyle.set(style && { ...style, photos: photosOf(session, style.ornaments ?? []) });
}

/** A photo keeps its effects, and its mask or frame, unless it gets others. */
function likePhoto(photo: Photo, { photo: style }: Style): Photo {
  if (!style) return photo;
  const { filters, opacity, ...look } = style;
  const like = {
    ...photo,
    opacity: 'opacity' in style ? opacity : photo.opacity,
    filters: filters?.length ? filters : photo.filters,
  };
  const dressed = { ...like, ...look };
  // If the look would take the mask or frame away, all of it is skipped, including the border;
  // only opacity and filters are applied.
  return isShaped(photo) && !isShaped(dressed) ? like : dressed;
}

/** Gives the open page the look of the copied one. Its texts and photos stay. */
export function pastePageStyle(session: ProjectSession): void {
  const { editor, clipboard, product } = session;
  editor.settle();
  const style = clipboard.pageStyle();
  const page = editor.page();
  if (!style || !page) return;
  // The result has no ornaments; whether those may be pasted is decided separately by isReplaced.
  const allowed = allowedOf(session, style);
  // A ready-made design keeps its backgrounds and everything that belongs to them.
  const isFixed = hasFixedDesign(session, page);
  // Used both for choosing the copies and for clearing the page, so a background that the customer
  // couldn't add isn't removed either.
  const isReplaced = (object: PageObject) => !isFixed && mayAdd(session, object.elementType);
  const copies = (style.ornaments ?? [])
    .filter(isReplaced)
    .map((object) => copyOf(session, object, page, { x: 0, y: 0 }));
  if (copies.length) bringPhotos(session, style.photos);
  editor.change('page_style', (project) => {
    const cleared = mapObjects(project, (object, { id }) => {
      if (id !== page.id) return object;
      // Old backgrounds and overlays go even if the copied page has none. Stickers aren't designs
      // in this sense: those on the page stay, and the copied ones are added.
      if (isDesign(object)) return isReplaced(object) ? undefined : object;
      if (isContentLocked(object)) return object;
      return object.elementType === 'image' ? likePhoto(object, allowed) : styled(object, allowed);
    });
    return withPage(cleared, page.id, (each) =>
      withKeptGrounds(layCopies(session, each, copies), { project, page, product: product() }),
    );
  });
}
