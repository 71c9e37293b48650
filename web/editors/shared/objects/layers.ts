import { sourceOf } from '#web/canvas/objects/picture-loading';
import { withPage } from '#web/document/changes';
import { type PageObject, SPINE_TEXT } from '#web/document/project';
import type { PhotoStore } from '#web/photos/photo-store';
import type { ProjectSession } from '../project-session';
import { hasDepth } from './stacking';

type Layer = Exclude<PageObject, { elementType: 'calendar-grid' }>;

/** The layers that the customer sees, topmost first. Plain page colours and months aren't layers. */
export const layersOf = (objects: readonly PageObject[]): readonly Layer[] =>
  objects
    .filter(
      (object): object is Layer =>
        object.elementType !== 'calendar-grid' &&
        object.name !== SPINE_TEXT &&
        (object.elementType !== 'background' || !!object.currentImageName),
    )
    .toReversed();

/** Moves a layer to the place of another one. Nothing can be moved below a background. */
export function withLayerMoved(objects: readonly PageObject[], from: number, to: number): readonly PageObject[] {
  const layers = layersOf(objects);
  const [moved, target] = [layers[from], layers[to]];
  if (!moved || !target || moved === target || !hasDepth(moved) || !hasDepth(target)) return objects;
  const place = objects.indexOf(target);
  return objects.toSpliced(objects.indexOf(moved), 1).toSpliced(place, 0, moved);
}

export function moveLayer({ editor, view }: ProjectSession, from: number, to: number): void {
  editor.change('object_depth', (project) =>
    withPage(project, view.page(), (each) => {
      const objects = withLayerMoved(each.objects, from, to);
      return objects === each.objects ? each : { ...each, objects };
    }),
  );
}

/** Name of an object for the customer, or a text key if the object has no text or file name of its own. */
export function layerTitle(object: Layer, photos: Pick<PhotoStore, 'photo'>): string {
  if (object.elementType === 'text') return object.text.trim() || 'resources.layer_text';
  if (object.elementType !== 'image') return `resources.layer_${object.elementType}`;
  const name = object.currentImageName;
  if (!name) return 'topmenu.selected_object_type_placeholder';
  return photos.photo(name)?.imageName || 'topmenu.selected_object_type_image';
}

/** Address of a thumbnail for layers that show a picture. */
export function pictureOf(object: Layer, { context, pictures }: ProjectSession): string | undefined {
  if (!('currentImageName' in object)) return undefined;
  const source = sourceOf(object, context());
  return typeof source === 'object' ? pictures.address(source, 100) : undefined;
}
