import type { DataService } from '#web/api/data-service';
import { textWidth } from '#web/canvas/texts/text-width';
import type { Toasts } from '#web/core/toasts';
import { MonthGrids } from '#web/document/calendar/month-grids';
import { PhotoStore } from '#web/photos/photo-store';
import { askForFormat, askForProject, type NoAnswers, type ProjectAnswers } from './ask-for-project';
import type { OpenProject } from './open-project';
import { openWhole } from './open-whole';
import { asInCart, cartLines } from './options-in-cart';

/** The album in which the shop stores a project, or one of its formats. */
export interface AlbumAddress {
  readonly albumCode: string;
  readonly productCode: string;
}

/**
 * Opens a stored project without an editor, in all formats that are still sold, to order or copy it. It has the
 * materials that the customer has chosen in the cart. `toasts` name the formats that are missing.
 */
export async function openAlbums(
  shop: DataService,
  address: AlbumAddress,
  toasts?: Pick<Toasts, 'error'>,
): Promise<readonly OpenProject[] | NoAnswers> {
  const photos = new PhotoStore();
  const [first, lines] = await Promise.all([openAlbum(shop, address, photos), cartLines(shop)]);
  if (typeof first === 'string') return first;
  const others = await Promise.all(first.others.map((other) => openAlbum(shop, other, photos, askForFormat)));
  if (toasts)
    for (const [index, album] of others.entries())
      if (album === 'no-product') void tellGoneFormat(shop, toasts, first.others[index]!);
  const opened = others.filter((album) => typeof album === 'object');
  const problem = others.find((album): album is NoAnswers => typeof album === 'string' && album !== 'no-product');
  return problem ?? [first, ...opened].map((album) => asInCart(lines.get(album.context.albumCode), album));
}

/** Names a print format that is no longer sold. Its album stays in the shop as it is. */
export async function tellGoneFormat(
  shop: DataService,
  toasts: Pick<Toasts, 'error'>,
  { albumCode, productCode }: AlbumAddress,
): Promise<void> {
  const record = await shop.getMyProjectDetail({ albumCode, onlyAlbumMaster: 'Yes' });
  const name = record.success && record.data?.ProductName.split('_').at(-1);
  toasts.error('se.prints.size_gone', { value1: name || productCode });
}

/** Opens a single album of a stored project. */
export async function openAlbum(
  shop: DataService,
  { albumCode, productCode }: AlbumAddress,
  photos: PhotoStore,
  askForAlbum = askForProject,
): Promise<(OpenProject & { readonly others: readonly AlbumAddress[] }) | NoAnswers> {
  const answers = await askForAlbum(shop, { albumCode, productCode }, shop.showpreview({ albumCode }));
  if (typeof answers === 'string') return answers;
  // Nobody reads this placeholder, but without one, the check before ordering wouldn't notice unwritten texts.
  const opening = { photos, newText: 'Text', months: new MonthGrids(shop, textWidth) };
  const opened = await openWhole(shop, answers, opening);
  return opened ? { ...opened, others: otherAlbums(answers, opened) } : 'unreadable';
}

/** The albums of a project's other formats. If the shop doesn't list them, documents of other programs do. */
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
