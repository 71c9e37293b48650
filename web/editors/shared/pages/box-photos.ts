import { textSize } from '#web/canvas/texts/text-layout';
import { withPage } from '#web/document/changes';
import { addWithAutoLayout } from '#web/document/layout/add-photos';
import { type Moving, movePhoto, type SideOf, takeOff, whyRefused } from '#web/document/layout/move-photos';
import type { PhotoRecord } from '#web/document/photo-record';
import type { Dragged } from '../photos/dragging';
import type { ProjectSession } from '../project-session';

/** What the customer does with photos while all pages are looked over. Each side is laid out for what it shows then. */

export const moving = ({ product, layouts }: ProjectSession): Moving => ({
  product: product(),
  layouts: layouts(),
  random: Math.random,
  measure: textSize,
});

/** Puts a photo of the panel on a side, or brings one there from another side. */
export function dropOnSide(session: ProjectSession, { kind, id }: Dragged, to: SideOf): void {
  const { editor, photos, product, toasts } = session;
  const project = editor.project();
  const placed =
    kind === 'placed' && project.pages.flatMap(({ objects }) => objects).find((each) => each.elementId === id);
  const image = placed ? (placed.elementType === 'image' && placed.currentImageName) || '' : id;
  const photo = photos.photo(image);
  if (!photo) return;
  const refused = whyRefused(project, product(), to, image);
  if (refused) return toasts.info(`toaster.${refused}`);
  if (placed) editor.change('photomove', (each) => movePhoto(each, id, to, moving(session)));
  else addToSide(session, [photo], to);
  session.page.set(to.pageId);
  session.side.set(to.side);
}

export function addToSide(session: ProjectSession, photos: readonly PhotoRecord[], { pageId, side }: SideOf): void {
  session.editor.change('add_image', (project) =>
    withPage(project, pageId, (page) =>
      addWithAutoLayout({ project, page, side, product: session.product() }, photos, moving(session)),
    ),
  );
}

/** Takes a photo off its page. It stays in the project. */
export function takeOffPage(session: ProjectSession, photoId: string): void {
  session.editor.change('object_delete', (project) => takeOff(project, photoId, moving(session)));
}
