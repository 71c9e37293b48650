import type { DataService } from '#web/api/data-service';
import type { EditorProductDetail } from '#web/api/records/product';
import type { Refusal, Reply } from '#web/api/reply';
import { type PhotoOfProject, withOtherPhotos } from './photos-of-project';

/** Everything that the shop has stored about a project, in the shop's own format. */
export interface ProjectAnswers {
  readonly albumCode: string;
  readonly product: EditorProductDetail;
  readonly xml: string;
  /** Missing if the project was never saved. */
  readonly record?: ProjectRecord;
  readonly photos: readonly PhotoOfProject[];
}

interface ProjectRecord {
  readonly ProductName: string;
  readonly AppVersion: string;
  readonly Page: number;
  readonly projectImages: string;
  /** Albums of the other formats in the same order of prints. */
  readonly relatedAlbumID?: readonly {
    readonly AlbumId: string;
    readonly productCode: string;
    readonly isDeleted: 'Yes' | 'No';
  }[];
}

/** Why a project can't be opened: it is somebody else's, its product is gone, or an answer is missing. */
export type NoAnswers = 'refused' | 'no-product' | 'unanswered';

/** Messages for a project that can't be opened, where no dialog explains more. */
export const problemOfAnswers: Readonly<Record<NoAnswers, string>> = {
  refused: 'web.shop_refused',
  'no-product': 'web.myproject_product_not_available_desc',
  unanswered: 'web.shop_silent',
};

/** Requests everything that is needed to open a project, all at the same time. */
export async function askForProject(
  shop: DataService,
  { albumCode, productCode }: { albumCode: string; productCode: string },
  /** Whether the customer may open the project for this purpose. */
  mayOpen: Promise<Reply> = shop.showeditor({ albumCode }),
): Promise<ProjectAnswers | NoAnswers> {
  const [right, product, record, document, photos] = await Promise.all([
    mayOpen,
    shop.getEditorProductDetail({ productCode }),
    shop.getMyProjectDetail({ albumCode, onlyAlbumMaster: 'Yes' }),
    shop.getProjectXml({ albumCode }),
    shop.getprojectImages({ albumCode }),
  ]);
  if (!right.success) return isNo(right) ? 'refused' : 'unanswered';
  // Only an empty list means that the product is gone.
  if (!product.success) return 'unanswered';
  if (!product.data[0]) return 'no-product';
  if (!record.success || !document.success) return 'unanswered';
  // The shop refuses to list photos of a project that was never saved.
  if (!photos.success && (record.data || !isNo(photos))) return 'unanswered';
  const named = (record.data?.projectImages ?? '').split(',').map((name) => name.trim());
  const onPages = [...document.text.matchAll(/<source>(PHOTO_[^<]+)</g)].map(([, name]) => name!);
  const names = new Set([...named, ...onPages]);
  const all = photos.success ? await withOtherPhotos(shop, photos.data ?? [], names) : [];
  if ('success' in all) return 'unanswered';
  return {
    albumCode,
    product: product.data[0],
    xml: document.text,
    record: record.data,
    photos: all,
  };
}

/** Whether the shop answered with a refusal. After any other failure, another attempt may succeed. */
const isNo = (reply: Reply): reply is Refusal => !reply.success && reply.reason === 'refused';
