import type { Page, PageObject, Project } from './project';

/**
 * Functions that return a changed project. They keep the records that a change doesn't affect, so that comparing
 * records tells what to redraw. A change without effect returns the given project.
 */

/** Replaces each object by the result of `change`. `undefined` removes the object from its page. */
export function mapObjects(
  project: Project,
  change: (object: PageObject, page: Page) => PageObject | undefined,
): Project {
  return mapPages(project, (page) => {
    const objects = page.objects.map((object) => change(object, page));
    return withObjectsOf(
      page,
      objects.filter((object) => object !== undefined),
    );
  });
}

/** The page with other objects. Returns the same page if they are the objects it already has. */
export function withObjectsOf(page: Page, objects: readonly PageObject[]): Page {
  const isSame = objects.length === page.objects.length && objects.every((each, index) => each === page.objects[index]);
  return isSame ? page : { ...page, objects };
}

/** Whether two versions of an object are the same apart from some fields. */
export function differsOnlyIn<T extends PageObject>(fields: readonly (keyof T)[], one: PageObject, other: T): boolean {
  const same = Object.fromEntries(fields.map((field) => [field, other[field]]));
  return JSON.stringify({ ...one, ...same }) === JSON.stringify(other);
}

export function mapPages(project: Project, change: (page: Page, index: number) => Page): Project {
  const pages = project.pages.map(change);
  return pages.every((page, index) => page === project.pages[index]) ? project : { ...project, pages };
}

export function withPage(project: Project, pageId: string, change: (page: Page) => Page): Project {
  return mapPages(project, (page) => (page.id === pageId ? change(page) : page));
}

export function withObjects(
  project: Project,
  ids: readonly string[],
  change: (object: PageObject, page: Page) => PageObject | undefined,
): Project {
  const wanted = new Set(ids);
  return mapObjects(project, (object, page) => (wanted.has(object.elementId) ? change(object, page) : object));
}

/** Changes one object. Its kind `T` isn't checked: the caller knows it from the origin of the id. */
export function withObject<T extends PageObject>(project: Project, id: string, change: (object: T) => T): Project {
  return withObjects(project, [id], (object) => change(object as T));
}

/** Adds photos to the project. Photos that it already has keep their place. */
export function withPhotos(project: Project, photos: readonly { readonly Image: string }[]): Project {
  const known = new Set(project.photos);
  const added = photos.flatMap(({ Image }) => (known.has(Image) ? [] : [Image]));
  return added.length ? { ...project, photos: [...project.photos, ...new Set(added)] } : project;
}

/**
 * Where two versions of a project differ: the open page if it has changed, or else the first changed page, and all new
 * or changed objects of `to`.
 */
export function differences(from: Project, to: Project, open?: string): { pageId?: string; objectIds: string[] } {
  const former = new Map(from.pages.map((page) => [page.id, page]));
  const there = new Set(to.pages.map((page) => page.id));
  const differing = to.pages.filter((page) => former.get(page.id) !== page);
  const known = new Set(differing.flatMap((page) => former.get(page.id)?.objects ?? []));
  // A deleted page is represented by the page that took its place.
  const gone = from.pages.findIndex((page) => !there.has(page.id));
  const first = differing.find(({ id }) => id === open) ?? differing[0];
  return {
    pageId: first?.id ?? (gone < 0 ? undefined : to.pages[Math.min(gone, to.pages.length - 1)]?.id),
    objectIds: differing.flatMap((page) =>
      page.objects.filter((object) => !known.has(object)).map((object) => object.elementId),
    ),
  };
}

/** The number of printed copies of all pages together. */
export const printCount = ({ pages }: Pick<Project, 'pages'>): number =>
  pages.reduce((sum, { quantity = 1 }) => sum + quantity, 0);

/**
 * The `Image` of the photo that an object shows, also as a background. Empty for everything else, including pictures
 * that were uploaded as backgrounds: they belong to the project without being photos of it.
 */
export function photoOn(object: PageObject): string {
  if (object.elementType !== 'image' && object.elementType !== 'background') return '';
  const { currentImageName: image = '', elementType, owner } = object;
  return elementType === 'image' || (owner === 'user' && image.startsWith('PHOTO_')) ? image : '';
}

/** How often each photo is used on the pages, by its `Image`. */
export function photoUses(project: Pick<Project, 'pages'>): ReadonlyMap<string, number> {
  const uses = new Map<string, number>();
  for (const page of project.pages) {
    for (const object of page.objects) {
      const image = photoOn(object);
      if (image) uses.set(image, (uses.get(image) ?? 0) + 1);
    }
  }
  return uses;
}
