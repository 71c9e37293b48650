import type { DataService } from '#web/api/data-service';
import type { EditorProductDetail } from '#web/api/records/product';
import type { Refusal, Reply } from '#web/api/reply';
import { isDiscontinued, latestProjects } from '#web/api/stored-projects';
import { isDesigned } from '#web/document/read-project';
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
  /** The product for which the project was saved last. */
  readonly ProductCode: string;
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

/**
 * Why a project can't be opened: it is somebody else's, its product is gone, the shop refuses its content or this
 * program can't read it, or an answer is missing.
 */
export type NoAnswers = 'refused' | 'no-product' | 'unreadable' | 'unanswered';

/** Messages for a project that can't be opened, where no dialog explains more. */
export const problemOfAnswers: Readonly<Record<NoAnswers, string>> = {
  refused: 'web.shop_refused',
  'no-product': 'web.myproject_product_not_available_desc',
  unreadable: 'web.shop_refused',
  unanswered: 'web.shop_silent',
};

export interface AskedProject {
  readonly albumCode: string;
  /** The product of a new project. For a stored one just a guess, because addresses may name a former product. */
  readonly productCode: string;
  /** Whether a stored project is to be converted to `productCode`. */
  readonly isConversion?: boolean;
}

/** Requests everything that is needed to open a project, all at the same time. */
export async function askForProject(
  shop: DataService,
  asked: AskedProject,
  /** Whether the customer may open the project for this purpose. */
  mayOpen: Promise<Reply> = shop.showeditor({ albumCode: asked.albumCode }),
): Promise<ProjectAnswers | NoAnswers> {
  const { albumCode, productCode } = asked;
  const [right, details, record, document, photos] = await Promise.all([
    mayOpen,
    shop.getEditorProductDetail({ productCode }),
    shop.getMyProjectDetail({ albumCode, onlyAlbumMaster: 'Yes' }),
    shop.getProjectXml({ albumCode }),
    shop.getprojectImages({ albumCode }),
  ]);
  if (!right.success) return isNo(right) ? 'refused' : 'unanswered';
  if (!record.success) return lackOf(record);
  if (!document.success) return lackOf(document);
  const current = isDesigned(document.text) ? await productOf(shop, asked, record.data) : productCode;
  const product = current === productCode ? details : await shop.getEditorProductDetail({ productCode: current });
  // Only an empty list means that the product is gone.
  if (!product.success) return lackOf(product);
  if (!product.data[0]) return 'no-product';
  // The shop refuses to list photos of a project that was never saved.
  if (!photos.success && (record.data || !isNo(photos))) return lackOf(photos);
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

/**
 * Requests a further format of an order of prints, as its successor if the format was replaced. `no-product` if it is no
 * longer sold, even if the shop still describes it.
 */
export async function askForFormat(
  shop: DataService,
  { albumCode, productCode }: AskedProject,
  mayOpen?: Promise<Reply>,
): Promise<ProjectAnswers | NoAnswers> {
  const details = await shop.getProductDetail({ productCode });
  if (!details.success || !details.data.some(({ status }) => isDiscontinued(status)))
    return askForProject(shop, { albumCode, productCode }, mayOpen);
  const entry = (await latestProjects(shop)).find((project) => project.albumCode === albumCode);
  const successor = entry?.conversionProduct;
  return successor ? askForProject(shop, { albumCode, productCode: successor }, mayOpen) : 'no-product';
}

/** The product of a stored project. If it was replaced, the project may be opened for its successor. */
async function productOf(
  shop: DataService,
  { albumCode, productCode, isConversion }: AskedProject,
  { ProductCode: stored }: Partial<ProjectRecord> = {},
): Promise<string> {
  if (isConversion || !stored || stored === productCode) return productCode;
  const entry = (await latestProjects(shop)).find((project) => project.albumCode === albumCode);
  return entry?.conversionProduct === productCode ? productCode : stored;
}

/** Whether the shop answered with a refusal. After any other failure, another attempt may succeed. */
const isNo = (reply: Reply): reply is Refusal => !reply.success && reply.reason === 'refused';

const lackOf = (reply: Refusal): NoAnswers => (isNo(reply) ? 'unreadable' : 'unanswered');
