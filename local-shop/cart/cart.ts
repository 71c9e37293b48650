import type { Area, Shop, User } from '../area';
import { productOf } from '../catalogue/catalogue';
import { deliveryTimes } from '../catalogue/postage';
import { type CatalogPrices, priceRecord } from '../catalogue/prices';
import type { Product } from '../catalogue/products/product';
import { type Fields, Refusal, yes } from '../fields';
import { confirmDue, releaseProjects } from '../payment/ledger';
import { optionCodes, optionKinds, options, type Options } from '../prices/options';
import { existingProject } from '../projects/access';
import { cartLinesOf, cartOf, fittingOptions, type PricedLine, pricedLine } from './priced-line';
import { type CartLine, isInCart } from './tables';

export const cart: Area = {
  'cart/add': {
    token: 'user',
    isOnce: true,
    handle({ data, user, language }, shop) {
      const items = data.record('cartData').list('items');
      if (!items.length) throw new Refusal('There is nothing to put into the cart.');
      for (const item of items) addLine(shop, user, item, language);
      return {};
    },
  },

  'cart/load': {
    token: 'user',
    handle({ user, language }, shop) {
      // Confirms late payments first, so that paid products leave the cart.
      confirmDue(shop);
      releaseProjects(shop, user);
      return {
        data: {
          couponDisabled: 'No',
          displayTaxinfo: 'Yes',
          multyCoupon: 'No',
          cartData: { items: cartOf(shop, user, language).map(cartItem) },
        },
      };
    },
  },

  'cart/itemcount': {
    token: 'user',
    handle({ user }, shop) {
      const items = cartLinesOf(shop, user).length;
      return { data: { items, count: items } };
    },
  },

  'cart/updateitems': {
    token: 'user',
    handle({ list, user, language }, shop) {
      const { database } = shop;
      const [change] = list;
      if (!change) throw new Refusal('The change of the cart is missing.');
      const stored = database.owned<CartLine>(user, 'cartLines', { id: change.count('cartId') });
      const { line, product, record } = pricedLine(shop, user, stored, language);
      const chosen = {
        ...optionsOf(record, change, line, true),
        quantity: change.has('Quantity') ? quantityFor(product, change.count('Quantity')) : line.quantity,
        isOptimize: change.word('isOptimize', ['Yes', 'No'], line.isOptimize === 'No' ? 'No' : 'Yes'),
      };
      database.update('cartLines', line.id, chosen);
      const { productionTimeDays, deliveryDays, xmas_order_deadline } = deliveryTimes(product, 'DE').MAIL![0]!;
      return {
        data: { productionTimeDays, normalDeliveryDays: deliveryDays, xmas_order_deadline, shippingDaysOffset: 0 },
      };
    },
  },

  'cart/deleteitem': {
    token: 'user',
    isOnce: true,
    handle({ data, user }, { database }) {
      const { id } = database.owned<CartLine>(user, 'cartLines', { id: data.count('cartId') });
      database.run('delete from cartLines where id = ?', id);
      return {};
    },
  },

  /** Delivery times by shipping type, for each product that can be sent that way. */
  'cart/deliverydates': {
    token: 'user',
    handle({ data }) {
      const times = data
        .list('cartItem')
        .map((item) => deliveryTimes(productOf(item.text('productCode')), data.text('countryCode', '')));
      const types = new Set(times.flatMap((each) => Object.keys(each)));
      return {
        data: Object.fromEntries([...types].map((type) => [type, times.flatMap((each) => each[type] ?? [])])),
      };
    },
  },
};

/** Puts a project, or a product without a design, into the cart. */
export function addLine(shop: Shop, user: User, item: Fields, language: string): void {
  const asked = item.filled('productCode');
  const albumCode = item.text('albumCode', '') || asked;
  const project = productOf(asked).plain ? undefined : existingProject(shop, user, albumCode, 'allowOrder');
  if (project && !project.document) throw new Refusal('projectEmpty');
  const productCode = project?.productCode ?? asked;
  const product = productOf(productCode);
  if (product.gone) throw new Refusal('productGone');
  // A deleted project can still be ordered again. This restores it to its owner's projects.
  if (project?.deleted) shop.database.update('projects', project.id, { deleted: null });
  // A project that returns from the editor keeps its line in the cart. Ordering again adds another copy.
  const known =
    project &&
    !item.has('reorderId') &&
    shop.database.get<CartLine>(
      `select * from cartLines where userId = ? and albumCode = ? and ${isInCart}`,
      ...[user.id, albumCode],
    );
  const saved = known || {
    ...optionCodes(() => ''),
    paperCode: project?.paperCode ?? '',
    coverCode: project?.coverCode ?? '',
  };
  const line = {
    userId: user.id,
    productCode,
    albumCode: project ? albumCode : productCode,
    quantity: quantityFor(product, Math.max(known ? known.quantity : 1, item.count('quantity', 1))),
    ...optionsOf(priceRecord(product, language, user.oemCode, { forCart: true }), item, saved, item.has('reorderId')),
  };
  if (known) shop.database.update('cartLines', known.id, line);
  else shop.database.insert('cartLines', line);
}

/**
 * Chooses options that the product is available with: the requested ones, else the previous ones, else the product's
 * defaults.
 */
const optionsOf = (record: CatalogPrices, asked: Fields, before: Options, keepsWithdrawn: boolean): Options =>
  fittingOptions(record, [optionCodes((_, name) => asked.text(name, '')), before], keepsWithdrawn);

/**
 * Number of copies: at least one, and for products sold in sets the next smaller set. Print orders are always one copy,
 * because the project counts its prints.
 */
function quantityFor({ sets, tiers, packs }: Product, asked: number): number {
  if (tiers ?? packs) return 1;
  if (asked > 10_000) throw new Refusal('tooMany');
  return sets ? (sets.findLast((set) => set <= asked) ?? sets[0]!) : Math.max(1, asked);
}

function cartItem({ line, product, record, project, choice }: PricedLine) {
  const name = <Entry>(entries: readonly Entry[], isChosen: (entry: Entry) => boolean, text: keyof Entry) => [
    { DisplayCoverName: String(entries.find(isChosen)?.[text] ?? '') },
  ];
  const time = deliveryTimes(product, 'DE').MAIL![0]!;
  return {
    id: line.id,
    productCode: line.productCode,
    albumCode: line.albumCode,
    thumbName: project ? thumbnailOf(product.kind) : '',
    appVersion: project?.appVersion ?? 'ONL v 1.0.0',
    previewURL: '',
    quantity: line.quantity,
    pageCount: choice.pageCount,
    totalPrints: choice.totalPrints,
    totalImages: project?.totalImages ?? 0,
    ...optionCodes((_, name) => line[name]),
    caseCode: record.cases[0]?.caseCode ?? '',
    paper: record.paper.length ? name(record.paper, (each) => each.paperCode === line.paperCode, 'paperName') : [],
    cover: record.cover.length ? name(record.cover, (each) => each.coverCode === line.coverCode, 'coverName') : [],
    ...mayChange(record),
    allowChangeCase: 'No',
    ...time,
    isOptimize: line.isOptimize,
    productStatus: product.gone ? 'Notavailable' : 'Active',
    envelopesPrice: 0,
    projectName: project?.projectName ?? '',
    productionChanged: product.gone ? 'true' : '',
    conversionProduct: product.gone ?? '',
  };
}

/** Tells which options have a choice in the cart. The design fits only its own cover. */
const mayChange = (record: CatalogPrices) =>
  Object.fromEntries(
    optionKinds.map((kind) => {
      const { mayChange: name, code } = options[kind];
      const rows: readonly Readonly<Record<string, unknown>>[] = record[kind];
      return [name, yes(kind !== 'cover' && new Set(rows.map((row) => row[code])).size > 1)];
    }),
  );

/** Thumbnail of a project. Books and calendars with a front page show their cover. */
export const thumbnailOf = (kind: string): string =>
  /BOOK|^(WALL|DESK)CALENDAR$/.test(kind) ? 'frontcover.jpg' : '1.jpg';
