import type { DataService } from '#web/api/data-service';
import { PhotoStore } from '#web/photos/photo-store';
import { askForProject, type NoAnswers, type ProjectAnswers } from './ask-for-project';
import { openProject, type OpenProject } from './open-project';

/** Where the shop keeps a project, or one format of it. */
export interface AlbumAddress {
  readonly albumCode: string;
  readonly productCode: string;
}

/** A stored project in all its formats that are still sold: whoever only orders or copies it needs no editor. */
export async function openAlbums(
  shop: DataService,
  address: AlbumAddress,
): Promise<readonly OpenProject[] | NoAnswers> {
  const photos = new PhotoStore();
  const first = await openAlbum(shop, address, photos);
  if (typeof first === 'string') return first;
  const others = await Promise.all(first.others.map((other) => openAlbum(shop, other, photos)));
  const sold = others.filter((album) => album !== 'no-product');
  const opened = sold.filter((album) => typeof album === 'object');
  return opened.length < sold.length ? 'unanswered' : [first, ...opened];
}

async function openAlbum(
  shop: DataService,
  { albumCode, productCode }: AlbumAddress,
  photos: PhotoStore,
): Promise<(OpenProject & { readonly others: readonly AlbumAddress[] }) | NoAnswers> {
  const answers = await askForProject(shop, { albumCode, productCode }, shop.showpreview({ albumCode }));
  if (typeof answers === 'string') return answers;
  const opened = openProject(answers, { photos, newText: '' });
  return opened ? { ...opened, others: otherAlbums(answers, opened) } : 'unanswered';
}

/** Where the other formats of a project lie. Documents of other programs name them, where the shop doesn't. */
function otherAlbums(
  { albumCode, record }: Pick<ProjectAnswers, 'albumCode' | 'record'>,
  { project }: Pick<OpenProject, 'project'>,
): readonly AlbumAddress[] {
  const listed = record?.relatedAlbumID?.filter(({ isDeleted }) => isDeleted === 'No');
  return (
    listed?.map(({ AlbumId, productCode }) => ({ albumCode: AlbumId, productCode })) ??
    (project.packageIds ?? []).map(({ projectId, productCode }) => ({ albumCode: projectId, productCode }))
  ).filter((other) => other.albumCode !== albumCode);
}
