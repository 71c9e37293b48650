import type { Pictured } from '#web/canvas/objects/picture-box';
import type { StepName } from '#web/canvas/step-name';
import { mapPages, withObjects } from '#web/document/changes';
import { layGround, withKeptGrounds } from '#web/document/designs/grounds';
import { sidesOf } from '#web/document/layout/sides';
import { spineOf } from '#web/document/pages/spine';
import { type PhotoRecord, photoSize } from '#web/document/photo-record';
import { coverHolder, fitHolder, refillHolder, turnPicture, zoomTo } from '#web/document/placement/placement';
import { maxZoom, printQuality } from '#web/document/placement/resolution';
import { hasHalves } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import {
  type Background,
  type Box,
  isContentLocked,
  isLocked,
  type Page,
  type PageObject,
  type Photo,
} from '#web/document/project';
import { newBackground, type Side } from '#web/document/templates';
import { photoSource } from '#web/photos/pictures/addresses';
import { averageColour } from '#web/photos/pictures/picture-colour';
import { selectedObjects } from '../objects/rights';
import type { ProjectSession } from '../project-session';
import { halfAt } from './placing';

/** The one selected object, if it shows a picture. */
export function selectedPicture(session: ProjectSession): Pictured | undefined {
  const [object, more] = selectedObjects(session);
  return object && !more && 'currentImageName' in object && object.currentImageName ? object : undefined;
}

export function selectedPhoto(session: ProjectSession): Photo | undefined {
  const picture = selectedPicture(session);
  return picture?.elementType === 'image' ? picture : undefined;
}

function change<T extends Pictured>(
  session: ProjectSession,
  step: StepName,
  object: T | undefined,
  next: (object: T) => PageObject,
  group?: object,
): void {
  if (!object) return;
  if (isContentLocked(object)) return session.toasts.info('toaster.toast_object_content_locked');
  const anew = (each: PageObject) => next(each as T);
  session.editor.change(step, (project) => withObjects(project, [object.elementId], anew), group);
}

/** Turns the picture to the left within its holder. */
export const rotateImage = (session: ProjectSession): void =>
  change(session, 'rotate_photo', selectedPicture(session), (picture) => turnPicture(picture, -90));

export const applyMirrorEffect = (session: ProjectSession, side: 'flipX' | 'flipY'): void =>
  change(session, 'mirror_object', selectedPicture(session), (picture) => ({ ...picture, [side]: !picture[side] }));

/** Switches between showing the whole photo and filling its holder. */
export const setFillFitImage = (session: ProjectSession): void =>
  reshape(session, 'modified', (photo) => (photo.isFitImage ? refillHolder(photo) : fitHolder(photo)));

/** Makes the photo as large as its page. */
export const setFitToPageImage = (session: ProjectSession): void =>
  reshape(session, 'photo_fit_to_page', (photo) => {
    const area = pageAround(session, session.editor.page()!, photo);
    return refillHolder({ ...photo, ...area, angle: 0, isFitImage: false });
  });

function reshape(session: ProjectSession, step: StepName, next: (photo: Photo) => Photo): void {
  const photo = selectedPhoto(session);
  if (photo && isLocked(photo)) return session.toasts.info('toaster.need_to_unlock_it_first');
  change(session, step, photo, next);
}

/** The area of the single page on which an object lies. On a cover, this is without the spine. */
function pageAround({ editor, product }: ProjectSession, page: Page, { left, width }: Box): Box {
  if (!hasHalves(page, product())) return { left: 0, top: 0, width: page.width, height: page.height };
  const spine = page.kind === 'cover' ? spineOf(page, editor.project(), product()).width : 0;
  const half = (page.width - spine) / 2;
  const isRight = halfAt(page, left + width / 2) === 'right';
  return { left: isRight ? page.width - half : 0, top: 0, width: half, height: page.height };
}

/** Zooms the picture in its holder. Changes with the same `group`, such as one movement of the slider, are one step. */
export const zoomPicture = (session: ProjectSession, zoom: number, group: object): void =>
  change(session, 'zoom_photo', selectedPicture(session), (picture) => zoomTo(picture, zoom), group);

/** How far a picture can be enlarged before it prints badly. A little is always possible. */
export function zoomLimit({ photos, resolutions }: ProjectSession, picture: Pictured): number {
  const photo = photos.photo(picture.currentImageName!);
  return photo ? Math.max(1.1, maxZoom(picture, photo, resolutions())) : 3;
}

/** Changes the opacity of the selected objects, from 0 to 1. Empty holders stay as they are. */
export function changeOpacity(session: ProjectSession, opacity: number, group: object): void {
  const ids = selectedObjects(session)
    .filter((object) => !('currentImageName' in object) || object.currentImageName)
    .map(({ elementId }) => elementId);
  session.editor.change(
    'object_opacity',
    (project) => withObjects(project, ids, (object) => ({ ...object, opacity })),
    group,
  );
}

type Ground = Side | 'all';

/** Uses the photo as the background of its page, in addition to its holder. Refused if it would print badly. */
export async function setImageAsBackground(session: ProjectSession): Promise<void> {
  const { editor, kind, product, toasts } = session;
  const holder = selectedPhoto(session);
  const photo = holder && session.photos.photo(holder.currentImageName!);
  const page = editor.page();
  if (!photo || !page) return;
  const choices = groundsFor(session, page);
  const ground =
    choices.length === 1
      ? choices[0]!.answer
      : await session.ask({
          title: 'right_click_menu.set_image_as_background_right_click',
          buttons: choices.map(({ answer, text }) => ({
            answer,
            text: `right_click_menu.bg_apply_${text}_right_click`,
          })),
        });
  if (!ground) return;
  const rotation = (holder.rotation ?? 0) as PhotoRecord['rotation'];
  const filters = kind.blursGround ? ([{ type: 'Blur', value: 0.9 }] as const) : undefined;
  const groundOf = (each: Page) => ({
    ...withPhoto(newBackground(each, ground === 'all' ? 'spread' : ground), { ...photo, rotation }),
    filters,
  });
  if (printQuality(groundOf(page), photo, product()) === 'bad')
    return toasts.error('ie_background_low_resolution_warning');
  // Stores the colour of the picture, so that texts and months on it stay readable, also when the project is opened
  // again.
  const pictureColour = await averageColour(session.pictures, photoSource(photo));
  editor.change('add_background', (project) =>
    mapPages(project, (each) => {
      if (each.id !== page.id && ground !== 'all') return each;
      const laid = layGround(each, { ...groundOf(each), pictureColour });
      return each.id === page.id ? laid : withKeptGrounds(laid, { project, page: each, product: product() });
    }),
  );
}

/** Where the photo can be a background: on a printed side of a spread or on both, or on one card or on all of them. */
function groundsFor({ editor, product }: ProjectSession, page: Page): readonly { answer: Ground; text: string }[] {
  const type = productKind(product().preview);
  const project = editor.project();
  if (type === 'BOOK' && page.kind === 'spread') {
    const sides = sidesOf(project, page, product()).map((side) => ({ answer: side, text: `${side}_page_to_page` }));
    return sides.length > 1 ? [...sides, { answer: 'spread', text: 'active_spread_to_page' }] : sides;
  }
  const here = { answer: 'spread', text: 'active_spread_to_inpage' } as const;
  const hasOthers = type === 'INPAGE' && project.pages.length > 1;
  return hasOthers ? [{ answer: 'all', text: 'all_spread_to_inpage' }, here] : [here];
}

function withPhoto(background: Background, photo: PhotoRecord): Background {
  const { Image, albumCode, imageName, rotation } = photo;
  return {
    ...background,
    currentImageName: Image,
    imageAlbumCode: albumCode,
    OriginalImageName: imageName,
    owner: 'user',
    rotation,
    ...coverHolder(photoSize(photo), background),
  };
}
