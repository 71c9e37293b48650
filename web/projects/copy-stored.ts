import type { DataService } from '#web/api/data-service';
import { problemOf, evenIfLost } from '#web/api/reply';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { noAnswer } from '#web/core/no-answer';
import type { Toasts } from '#web/core/toasts';
import { albumName, joinAlbums, partAlbums, withNewAlbums } from '#web/document/prints/formats';
import { Pictures } from '#web/photos/pictures/pictures';
import { problemOfAnswers } from './ask-for-project';
import { type AlbumAddress, openAlbums } from './open-albums';
import { saveProject } from './save-project';

/** The album of the copy, or why there is none. `albums` has the copies of all formats, by the copied album. */
export type Copy =
  | { readonly albumCode: string; readonly albums: ReadonlyMap<string, string>; readonly problem?: undefined }
  | {
      readonly albumCode?: undefined;
      readonly problem: string;
      /** The project belongs to somebody else, who doesn't allow copies. */
      readonly isForbidden?: true;
    };

export interface NewCopy {
  readonly projectName: string;
  readonly copyIdPages?: boolean;
}

/**
 * Copies a stored project with all its photos and formats. The shop copies only one album, which would lose its
 * connection to the others, so prints in several formats are saved as new albums. `toasts` name formats that are no
 * longer sold.
 */
export async function copyStored(
  shop: DataService,
  source: AlbumAddress,
  { projectName, copyIdPages = false }: NewCopy,
  toasts?: Pick<Toasts, 'error'>,
): Promise<Copy> {
  const albumCode = crypto.randomUUID();
  const [inFormats, rights] = await Promise.all([
    hasFormats(shop, source.albumCode),
    shop.showpreview({ albumCode: source.albumCode }),
  ]);
  // The shop can't refuse a copy that is saved as new albums, because they look like the customer's own.
  if (rights.success && rights.data.allowDuplicate === 'No')
    return { problem: 'web.my_projects_copy_not_allowed', isForbidden: true };
  if (inFormats === undefined) return { problem: noAnswer() };
  if (inFormats) return copyFormats(shop, source, projectName, toasts);
  const asked = await shop.setCopyProject({
    projectName,
    oldAlbum: source.albumCode,
    newAlbum: albumCode,
    productCode: source.productCode,
    copyIdPage: copyIdPages ? 'Yes' : 'No',
  });
  const reply = await evenIfLost(asked, () => isStored(shop, albumCode));
  return reply.success
    ? { albumCode, albums: new Map([[source.albumCode, albumCode]]) }
    : { problem: problemOf(reply) };
}

async function isStored(shop: DataService, albumCode: string): Promise<boolean> {
  const reply = await shop.getMyProjectDetail({ albumCode, onlyAlbumMaster: 'Yes' });
  return reply.success && !!reply.data;
}

/** Whether the album belongs to an order of prints in several formats. Undefined if the shop doesn't answer. */
export async function hasFormats(shop: DataService, albumCode: string): Promise<boolean | undefined> {
  const reply = await shop.getMyProjectDetail({ albumCode, onlyAlbumMaster: 'Yes' });
  if (!reply.success) return undefined;
  return !!reply.data?.relatedAlbumID.some(({ isDeleted }) => isDeleted === 'No');
}

async function copyFormats(
  shop: DataService,
  source: AlbumAddress,
  projectName: string,
  toasts?: Pick<Toasts, 'error'>,
): Promise<Copy> {
  const opened = await openAlbums(shop, source, toasts);
  if (typeof opened === 'string') return { problem: problemOfAnswers[opened] };
  const [first, ...others] = opened;
  const contextOf = (code: string) => opened.find(({ context }) => context.product.productCode === code)?.context;
  const albums = partAlbums(withNewAlbums(joinAlbums(first!, others)), ({ projectId, productCode }) => {
    const context = contextOf(productCode);
    return context && { ...context, albumCode: projectId };
  });
  const pictures = new Pictures(EnvironmentConfig);
  try {
    for (const [index, album] of albums.entries()) {
      const saved = await saveProject(shop, {
        ...album,
        projectName: albumName(projectName, album.context, !index),
        editor: 'VIREO-LITE',
        pictures,
        isUploading: false,
      });
      if (saved.kind === 'saved') continue;
      // Deletes an incomplete copy, which would look like a complete one. If the shop didn't answer, this album may
      // exist as well.
      await Promise.all(
        albums.slice(0, index + 1).map(({ context }) => shop.deleteProject({ projectId: context.albumCode })),
      );
      return { problem: saved.kind === 'refused' ? problemOf(saved) : noAnswer() };
    }
  } finally {
    pictures.dispose();
  }
  return {
    albumCode: albums[0]!.context.albumCode,
    albums: new Map(
      albums.map(({ context }) => [contextOf(context.product.productCode)!.albumCode, context.albumCode]),
    ),
  };
}
