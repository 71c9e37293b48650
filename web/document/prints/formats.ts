import type { ProductInfo, ProjectContext } from '../context';
import { photoSize } from '../photo-record';
import { coverHolder, resizeHolder, turnHolder } from '../placement/placement';
import { optionOf } from '../product-rules';
import type { Page, PageObject, Project } from '../project';
import { onPaper, photoOf, withEdges } from './prints';

/**
 * Photo prints in several formats are one project while they are open, with one history and one list of photos. The
 * shop has an album for each format; the first one is the master of the others.
 */

/** The album of one format, which is saved and ordered separately. */
export interface PrintAlbum {
  readonly project: Project;
  readonly context: ProjectContext;
}

type Format = NonNullable<Project['packageIds']>[number];

const formatOf = ({ project, context }: PrintAlbum): Format => ({
  projectId: context.albumCode,
  productCode: context.product.productCode,
  paper: project.paper,
});

/**
 * Joins the albums into one project, based on the one that was opened first. Formats that the shop lists but that have
 * no album here keep their place in the list. If the shop has replaced a format by another one of the project, the first
 * of both albums takes over all prints.
 */
export function joinAlbums(first: PrintAlbum, others: readonly PrintAlbum[] = []): Project {
  const albums = [first, ...others];
  const open = new Map(albums.map((album) => [album.context.albumCode, formatOf(album)]));
  const listed = first.project.packageIds?.filter(({ projectId }) => projectId !== first.context.albumCode) ?? [];
  const sizes = albums.map(({ context }) => context.product.productCode);
  const joined = albums.filter((_, index) => sizes.indexOf(sizes[index]!) < index);
  const isJoined = ({ projectId }: Format) => joined.some(({ context }) => context.albumCode === projectId);
  const formats = [formatOf(first), ...listed, ...others.map(formatOf)].filter((format) => !isJoined(format));
  return {
    ...first.project,
    pages: albums.flatMap(({ project, context }) =>
      project.pages.map((stored) => {
        const page = withUprightPaper(stored);
        const objects = page.objects.map((object) => upright(object, context));
        return withEdges({ ...page, productCode: context.product.productCode, objects }, context.product);
      }),
    ),
    photos: [...new Set(albums.flatMap(({ project }) => project.photos))],
    packageIds: [
      ...new Map(formats.map((format) => [format.projectId, open.get(format.projectId) ?? format])).values(),
    ],
  };
}

/**
 * Splits the project into an album for each format, the first one first. A format for which `contextOf` returns nothing
 * was never read. It gets no album, so that a save doesn't overwrite the stored one.
 */
export function partAlbums(
  project: Project,
  contextOf: (format: Format) => ProjectContext | undefined,
): readonly PrintAlbum[] {
  return (project.packageIds ?? []).flatMap((format) => {
    const context = contextOf(format);
    if (!context) return [];
    const pages = project.pages
      .filter(({ productCode }) => productCode === format.productCode)
      .map(({ productCode: _format, ...page }) => page);
    return [{ project: { ...project, pages, paper: format.paper }, context }];
  });
}

/** Gives the project's albums new codes, for a copy that the shop doesn't have yet. */
export const withNewAlbums = (project: Project): Project => ({
  ...project,
  packageIds: project.packageIds?.map((format) => ({ ...format, projectId: crypto.randomUUID() })),
});

/** The first album has the name of the project. The names of later albums also contain their format. */
export const albumName = (projectName: string, { product }: ProjectContext, isFirst: boolean): string =>
  isFirst ? projectName : `${projectName}_${product.shortName}`;

export function addFormat(project: Project, format: Format): Project {
  const formats = project.packageIds ?? [];
  const isThere = formats.some(({ productCode }) => productCode === format.productCode);
  return isThere ? project : { ...project, packageIds: [...formats, format] };
}

/** Removes a format with its prints. The last format stays, but without prints. */
export function removeFormat(project: Project, productCode: string): Project {
  const formats = project.packageIds ?? [];
  const others = formats.filter((format) => format.productCode !== productCode);
  const pages = project.pages.filter((page) => page.productCode !== productCode);
  return { ...project, pages, packageIds: others.length ? others : formats };
}

/**
 * Moves a format's prints to another one, which takes over the album and must be new in the project. A paper that the
 * customer could choose stays, and returns after formats without it.
 */
export function exchangeFormat(project: Project, from: ProductInfo, product: ProductInfo): Project {
  const { productCode } = product;
  const { productCode: former, papers } = from;
  return {
    ...project,
    pages: project.pages.map((page) => (page.productCode === former ? onPaper(page, product) : page)),
    packageIds: project.packageIds?.map((format) => {
      if (format.productCode !== former) return format;
      const chosenPaper = format.chosenPaper ?? (papers.length > 1 ? format.paper : undefined);
      return { ...format, productCode, paper: optionOf(product.papers, chosenPaper)?.code, chosenPaper };
    }),
  };
}

export const withPaper = (project: Project, productCode: string, paper: string): Project => ({
  ...project,
  packageIds: project.packageIds?.map((format) =>
    format.productCode === productCode ? { ...format, paper, chosenPaper: paper } : format,
  ),
});

/**
 * Turns the paper of a print upright. Where the paper has the shape of its photo, older programs stored upright photos
 * with an angle of 90 degrees on paper that lies on its side.
 */
function withUprightPaper(page: Page): Page {
  const photo = photoOf(page);
  if (photo?.angle !== 90 || photo.height <= photo.width || page.height >= page.width) return page;
  const { width, height } = photo;
  const objects = page.objects.map((object) => {
    if (object === photo) return { ...photo, left: 0, top: 0, angle: 0 };
    return object.elementType === 'background' ? { ...resizeHolder(object, width, height), left: 0, top: 0 } : object;
  });
  return { ...page, width, height, objects };
}

/** Makes a holder upright. Older programs stored landscape holders with an angle of 90 degrees. */
function upright(object: PageObject, context: ProjectContext): PageObject {
  if (object.elementType !== 'image' || object.angle !== 90) return object;
  const { left, top, width, height, currentImageName = '', imageWidth = 0, imageHeight = 0 } = object;
  const place = { left: left + (width - height) / 2, top: top + (height - width) / 2, angle: 0 };
  const known = context.photo(currentImageName);
  const size = known && photoSize(known);
  // Portrait photos were stored unrotated and would end up on their side, so they are placed again.
  if (size && size.height > size.width && imageHeight > imageWidth) {
    const paper = { width: height, height: width };
    return { ...object, ...place, ...paper, ...coverHolder(size, paper) };
  }
  return { ...turnHolder(object, 90), ...place };
}
