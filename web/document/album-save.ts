import type { ShopEditor } from '#web/api/operations/catalogue';
import type { projects } from '#web/api/operations/projects';
import { photoUses, printCount } from './changes';
import type { ProjectContext } from './context';
import { coverOf, getPageCount, hasCover } from './product-rules';
import { productKind } from './product-traits';
import type { Project } from './project';

/** The argument of `DataService.getAlbumSave`. */
export type AlbumSaveRequest = NonNullable<(typeof projects.getAlbumSave)['types']>[0];

export interface AlbumSave {
  readonly project: Project;
  readonly context: ProjectContext;
  readonly projectName: string;
  /** The result of `writeProject`. */
  readonly xml: string;
  /** JPEG of the first page in Base64, without the prefix of a data URL. Missing if no picture could be made. */
  readonly thumbnail?: string;
  readonly editor: ShopEditor | 'VIREO-EASY-EDITOR';
  /** The program that made the project, for saves from outside an editor. It decides which editors open it. */
  readonly appVersion?: string;
  readonly platform: string;
  /** Version of the installed program. */
  readonly shellVersion?: string;
  /** Unix time in whole seconds. */
  readonly clientSaveTime: number;
  readonly isUploading: boolean;
}

/** The request that stores a project. It is the same for every editor. */
export function albumSaveRequest(save: AlbumSave): AlbumSaveRequest {
  const { project, context, thumbnail, shellVersion } = save;
  const { preview, productCode } = context.product;
  const editorType = productKind(preview);
  const isPrint = isPrintBox(project, context);
  const appVersion = save.appVersion || `${save.editor}_${save.platform}${shellVersion ? ` ${shellVersion}` : ''}`;
  const hasFront = editorType === 'BOOK' || editorType === 'CALENDAR';
  return {
    pid: productCode,
    numberOfPages: isPrint ? 1 : getPageCount(project.pages.length, preview),
    ...countsInShop(save, appVersion, isPrint),
    albumName: save.projectName,
    projectImages: project.photos.map((image) => context.photo(image)?.ID || image).join(','),
    lastsequencetype: isPrint ? '' : 'manual',
    coverCode: hasCover(preview) ? (project.cover ?? coverOf(context.product)?.code ?? '') : '',
    orientation: project.orientation === 'landscape' ? 'landscape' : 'portrait',
    appVersion,
    platformName: save.editor === 'VIREO-LITE' ? save.platform : undefined,
    albumCode: context.albumCode,
    albumXml: base64(save.xml),
    themeCode: project.design?.themeId,
    clientSaveTime: String(save.clientSaveTime),
    uploadInProgress: save.isUploading ? 'Yes' : 'No',
    ...(project.packageIds ? relatedProjects(project.packageIds, project.paper, context.albumCode) : {}),
    ...(thumbnail
      ? {
          byteArrayImage: hasFront ? [thumbnail, thumbnail] : [thumbnail],
          fileindex: hasFront ? ['frontcover', '1'] : ['1'],
        }
      : {}),
  };
}

/**
 * Projects of the simple editor have always reported the number of photos as the number of prints, and keep doing so
 * when they are saved from outside the editor.
 */
function countsInShop(
  { project, context }: AlbumSave,
  appVersion: string,
  isPrint: boolean,
): ReturnType<typeof countsOf> {
  const counts = countsOf(project, context);
  return appVersion.startsWith('VIREO-LITE') && !isPrint ? { ...counts, totalPrints: counts.totalImages } : counts;
}

const isPrintBox = ({ packageIds }: Project, { product }: Pick<ProjectContext, 'product'>): boolean =>
  productKind(product.preview) === 'PRINT' || !!packageIds;

/** The number of photos and prints in a project. Further copies of a print don't count as photos. */
export function countsOf(
  project: Project,
  context: Pick<ProjectContext, 'product'>,
): { readonly totalImages: number; readonly totalPrints: number } {
  const prints = printCount(project);
  if (isPrintBox(project, context)) return { totalImages: project.pages.length, totalPrints: prints };
  if (productKind(context.product.preview) === 'RETRO') return { totalImages: prints, totalPrints: prints };
  return { totalImages: photoUses(project).size, totalPrints: 1 };
}

const relatedProjects = (
  packageIds: NonNullable<Project['packageIds']>,
  paperCode: string | undefined,
  albumCode: string,
) => ({
  relatedAlbumID: packageIds
    .filter(({ projectId }) => projectId !== albumCode)
    .map(({ projectId: AlbumId, productCode }) => ({ AlbumId, productCode })),
  // The first of the projects that are ordered together is the master of the others.
  masterProject: packageIds[0]?.projectId === albumCode,
  paperCode,
  envelopesCode: '' as const,
});

/** Base64 of the text's UTF-8 bytes, in pieces, because a function call takes a limited number of arguments. */
function base64(text: string): string {
  const bytes = new TextEncoder().encode(text);
  const pieces: string[] = [];
  for (let start = 0; start < bytes.length; start += PIECE)
    pieces.push(String.fromCharCode(...bytes.subarray(start, start + PIECE)));
  return btoa(pieces.join(''));
}
const PIECE = 0x8000;
