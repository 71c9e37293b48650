/*
 * Answers the requests for a customer's project overview: pages of own or shared projects, the
 * counts, and the projects that contain photos. The first two accept pending invitations before
 * they query, so that newly shared projects appear at once. Both use the same SQL conditions,
 * which keeps the counts in step with the lists. For a page of projects, orders and cart lines are
 * fetched in one query each and then joined in memory by project code.
 */
import type { Area, Shop, User } from '../area';
import { isInCart } from '../cart/tables';
import { conversions } from '../catalogue/categories';
import { productNamed } from '../catalogue/products/products';
import { say } from '../catalogue/words';
import { dayText } from '../dates';
import { themeName } from '../design/themes';
import { yes } from '../fields';
import { orderCount } from '../orders/credit';
import { photosInProject } from '../photos/project-photos';
import { dayRange, noTime } from '../photos/records';
import type { StoredPhoto } from '../photos/tables';
import { members } from '../sharing/invitations';
import { acceptProjects, isOwner, orderedProjects } from './access';
import type { StoredProject } from './tables';

/**
 * Conditions for the customer's own projects, and for projects that are shared with or by the customer. `?1` is the
 * customer's id.
 */
const own = 'userId = ?1 and deleted is null and isMaster = 1';
/**
 * Covers both directions: projects whose invitation this customer accepted, and own projects with
 * an invitation, even one that nobody has accepted yet. The latter can therefore appear in both
 * lists and both counts. Unlike `own`, it has no condition on `isMaster`.
 */
const shared = `deleted is null and
  (id in (select sharedId from invitations where kind = 'project' and userId = ?1)
  or (userId = ?1 and id in (select sharedId from invitations where kind = 'project')))`;

/** Columns for the list. The documents are left out, because reading hundreds of them would be slow. */
const listed = `id, albumCode, userId, projectName, productCode, appVersion, pageCount, totalImages, totalPrints, coverCode,
  themeCode, uploadInProgress, allowEdit, allowDuplicate, allowOrder, textMessages, created, changed,
  exists (select 1 from invitations where kind = 'project' and sharedId = projects.id) as isShared`;

/**
 * Has to follow the columns in `listed`, because the type of a query's rows isn't checked against
 * its SQL.
 */
type ListedProject = Omit<StoredProject, 'document' | 'photos' | 'paperCode' | 'related' | 'isMaster'> & {
  /**
   * 1 or 0, as SQLite has no booleans.
   */
  readonly isShared: number;
};

/**
 * A project can be in the cart several times: `id` is the highest id of its lines and `lines`
 * their number.
 */
interface InCart {
  readonly albumCode: string;
  readonly id: number;
  readonly lines: number;
}

export const projectLists: Area = {
  'account/myprojectnew': {
    token: 'user',
    handle({ data, user, language }, shop) {
      acceptProjects(shop, user);
      const isShared = data.flag('isShared', false);
      // Pages count from 0: with a limit of 100, page 2 skips 200 projects.
      const limit = data.count('limit', 100);
      const condition = isShared ? shared : own;
      // The id decides between projects changed at the same time, so that their order is the same
      // on each page.
      const list = shop.database.all<ListedProject>(
        `select ${listed} from projects where ${condition} order by changed desc, id desc limit ?2 offset ?3`,
        ...[user.id, limit, data.count('page', 0) * limit],
      );
      const ordered = orderedProjects(
        shop,
        list.map(({ albumCode }) => albumCode),
      );
      const lines = shop.database.all<InCart>(
        `select albumCode, max(id) id, count(*) lines from cartLines where userId = ? and ${isInCart} group by albumCode`,
        user.id,
      );
      const inCart = new Map(lines.map((line) => [line.albumCode, line]));
      // The total covers all projects that meet the condition, not just this page, so that the
      // client can work out the number of pages.
      return {
        data: list.map((project) =>
          listEntry(shop, user, project, language, ordered.get(project.albumCode), inCart.get(project.albumCode)),
        ),
        totalRecord: count(shop, user, condition),
      };
    },
  },

  'account/counts': {
    token: 'user',
    handle({ user }, shop) {
      acceptProjects(shop, user);
      return {
        projectCount: count(shop, user, own),
        shareProjectCount: count(shop, user, shared),
        orderCount: orderCount(shop, user),
      };
    },
  },

  /** All projects with photos, each with its first photo. */
  'user/projectphotos': {
    token: 'user',
    handle({ user }, shop) {
      // Collects the photos of all projects, because the range of days spans every photo and not
      // only the first ones shown.
      const all: StoredPhoto[] = [];
      const list = shop.database.all<StoredProject>(`select * from projects where ${own} order by id desc`, user.id);
      const data = list.flatMap((project) => {
        const photos = photosInProject(shop, project);
        all.push(...photos);
        const [first] = photos;
        // An empty list makes `flatMap` drop a project without photos.
        if (!first) return [];
        return {
          Album: project.albumCode,
          Image: first.image,
          Preview: productNamed(project.productCode)?.kind ?? '',
          ProductName: project.projectName,
          imageCount: photos.length,
          imageDate: first.taken || noTime,
          rotationAngle: first.rotation,
          isFavourite: first.isFavourite,
        };
      });
      return { data, ...dayRange(all) };
    },
  },
};

/**
 * The condition becomes part of the SQL, so pass only constants such as `own` and `shared`, never
 * text from a request. It may use no parameter but `?1`. A count without grouping returns a row
 * even if nothing matches, hence the `!`.
 */
const count = ({ database }: Shop, user: User, condition: string): number =>
  database.get<{ count: number }>(`select count(*) count from projects where ${condition}`, user.id)!.count;

/**
 * Combines the stored row with what the caller has looked up. A missing order date or cart line
 * means not ordered or not in the cart, and is reported as "No", an empty text or 0.
 */
function listEntry(
  shop: Shop,
  user: User,
  project: ListedProject,
  language: string,
  orderedDate?: string,
  cartLine?: InCart,
) {
  const product = productNamed(project.productCode);
  const isMine = isOwner(user, project);
  // If the theme has no name, its code is left out too.
  const theme = themeName(project.themeCode, language);
  // Members are queried separately for each project, so projects that aren't shared skip it.
  const email = project.isShared ? members(shop, 'project', project.id, String(project.userId)) : [];
  return {
    ID: String(project.id),
    albumCode: project.albumCode,
    projectName: project.projectName,
    albumName: project.projectName,
    productCode: project.productCode,
    productOnlineText: product ? say(product.name, language) : project.productCode,
    preview: product?.kind ?? '',
    appVersion: project.appVersion,
    themeInfo: { themeName: theme, themeCode: theme && project.themeCode },
    isOwner: yes(isMine),
    isShared: yes(project.isShared),
    allowEdit: project.allowEdit,
    allowDuplicate: project.allowDuplicate,
    allowOrder: project.allowOrder,
    projectCreationDate: project.created,
    lastUpdateDate: project.changed,
    deletionDate: twoYearsAfter(project.changed),
    // A product with a successor isn't reported as discontinued, because its projects can be converted.
    productStatus: product ? 'Yes' : 'discontinued',
    pageCount: project.pageCount,
    photoCount: project.totalImages,
    totalPrints: project.totalPrints,
    coverCode: project.coverCode,
    conversionProduct: product?.gone ?? '',
    conversionGroup: Object.keys(conversions).find((group) => conversions[group]!.includes(project.productCode)) ?? '',
    productionChanged: product?.gone ? 'true' : '',
    uploadInProgress: project.uploadInProgress,
    email: email.length ? email : '',
    displayEmail: email[0]?.displayEmail ?? user.email,
    textMessages: project.textMessages,
    ordered: orderedDate === undefined ? 'No' : 'Yes',
    orderedDate: orderedDate ?? '',
    cartId: cartLine?.id ?? 0,
    existInCart: cartLine?.lines ?? 0,
  };
}

/** Projects that nobody touches are kept for two years. */
function twoYearsAfter(time: string): string {
  // The time of day is dropped: a project changed on 10 March 2024 at 14:20 gets 10 March 2026 at
  // midnight. 29 February moves to 1 March, since the year two years later has no such day.
  const date = new Date(time);
  date.setFullYear(date.getFullYear() + 2);
  return `${dayText(date)} 00:00:00`;
}
