import type { Area, Shop, User } from '../area';
import { conversions } from '../catalogue/categories';
import { products } from '../catalogue/products/products';
import { say } from '../catalogue/words';
import { dayText } from '../dates';
import { orderCount } from '../orders/credit';
import { photosInProject } from '../photos/project-photos';
import { dayRange, noTime } from '../photos/records';
import type { StoredPhoto } from '../photos/tables';
import { members } from '../sharing/invitations';
import { acceptProjects, isOwner, orderedAt } from './access';
import type { StoredProject } from './tables';

/** Projects of the customer, and those that others share with them. `?1` is the customer. */
const own = 'userId = ?1 and deleted is null and isMaster = 1';
const shared = `deleted is null and
  (id in (select sharedId from invitations where kind = 'project' and userId = ?1)
  or (userId = ?1 and id in (select sharedId from invitations where kind = 'project')))`;

export const projectLists: Area = {
  'account/myprojectnew': {
    token: 'user',
    handle({ data, user, language }, shop) {
      acceptProjects(shop, user);
      const isShared = data.flag('isShared', false);
      const limit = data.count('limit', 100);
      const condition = isShared ? shared : own;
      const list = shop.database.all<StoredProject>(
        `select * from projects where ${condition} order by changed desc, id desc limit ?2 offset ?3`,
        ...[user.id, limit, data.count('page', 0) * limit],
      );
      return {
        data: list.map((project) => listEntry(shop, user, project, language)),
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

  /** Each project that has photos, with the first of them. */
  'user/projectphotos': {
    token: 'user',
    handle({ user }, shop) {
      const all: StoredPhoto[] = [];
      const list = shop.database.all<StoredProject>(`select * from projects where ${own} order by id desc`, user.id);
      const data = list.flatMap((project) => {
        const photos = photosInProject(shop, project);
        all.push(...photos);
        if (!photos.length) return [];
        const [first] = photos;
        return {
          Album: project.albumCode,
          Image: first.image,
          Preview: products[project.productCode]?.kind ?? '',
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

const count = ({ database }: Shop, user: User, condition: string): number =>
  database.get<{ count: number }>(`select count(*) count from projects where ${condition}`, user.id)!.count;

function listEntry(shop: Shop, user: User, project: StoredProject, language: string) {
  const { database } = shop;
  const product = Object.hasOwn(products, project.productCode) ? products[project.productCode] : undefined;
  const isMine = isOwner(user, project);
  const email = members(shop, 'project', project.id, String(project.userId));
  const orderedDate = orderedAt(shop, user, project.albumCode);
  const cart = database.get<{ id: number | null; lines: number }>(
    'select max(id) id, count(*) lines from cartLines where albumCode = ? and userId = ?',
    ...[project.albumCode, user.id],
  )!;
  return {
    ID: String(project.id),
    albumCode: project.albumCode,
    projectName: project.projectName,
    albumName: project.projectName,
    productCode: project.productCode,
    productOnlineText: product ? say(product.name, language) : project.productCode,
    preview: product?.kind ?? '',
    appVersion: project.appVersion,
    themeInfo: { themeName: project.themeCode, themeCode: project.themeCode },
    isOwner: isMine ? 'Yes' : 'No',
    isShared: email.length > 1 ? 'Yes' : 'No',
    allowEdit: project.allowEdit,
    allowDuplicate: project.allowDuplicate,
    allowOrder: project.allowOrder,
    ordered: orderedDate ? 'Yes' : 'No',
    orderedDate,
    cartId: cart.id ?? 0,
    existInCart: cart.lines,
    projectCreationDate: project.created,
    lastUpdateDate: project.changed,
    deletionDate: twoYearsAfter(project.changed),
    productStatus: product && !product.gone ? 'Yes' : 'discontinued',
    pageCount: project.pageCount,
    photoCount: project.totalImages,
    totalPrints: project.totalPrints,
    coverCode: project.coverCode,
    conversionProduct: product?.gone ?? '',
    conversionGroup: Object.keys(conversions).find((group) => conversions[group].includes(project.productCode)) ?? '',
    productionChanged: product?.gone ? 'true' : '',
    uploadInProgress: project.uploadInProgress,
    email: email.length > 1 ? email : '',
    displayEmail: email[0].displayEmail,
    textMessages: project.textMessages,
  };
}

/** Projects that nobody touches are kept for two years. */
function twoYearsAfter(time: string): string {
  const date = new Date(time);
  date.setFullYear(date.getFullYear() + 2);
  return `${dayText(date)} 00:00:00`;
}
