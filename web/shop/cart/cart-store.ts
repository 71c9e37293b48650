import { computed, inject, Injectable, Injector, signal } from '@angular/core';
import { addLines, cartLineOf, codesOfLine, printUnchanged } from '#web/api/cart-line';
import { DataService } from '#web/api/data-service';
import type { NewDates } from '#web/api/operations/cart';
import { optionCodes, type OptionKind, optionKinds, productOptions } from '#web/api/options';
import { leastCopies } from '#web/api/price';
import type { CartItem } from '#web/api/records/cart';
import type { ProductPriceInfo } from '#web/api/records/price';
import { productPriceInfo } from '#web/api/records/price';
import type { ProductInformation } from '#web/api/records/product';
import { problemOf, type Refusal, type Reply } from '#web/api/reply';
import type { SendOptions } from '#web/api/send';
import { Counts } from '#web/api/session/counts';
import { latestProjects } from '#web/api/stored-projects';
import { noteProducts } from '#web/core/analytics';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import { pricedPages } from '#web/document/product-rules';
import type { CheckReason } from '#web/projects/confirm-stored';
import { type CartLine, isDesigned, projectTitle } from './model/cart-line';
import { lineProblem } from './model/line-problem';
import { soldItem } from './model/sold-item';
import { OlderProjects } from './older-projects';

interface Cart {
  /** Time at which the cart was loaded, in milliseconds. */
  readonly loaded: number;
  readonly items: readonly CartItem[];
  /** The projects' stored documents by album code. */
  readonly documents: ReadonlyMap<string, string>;
  readonly products: readonly ProductInformation[];
  /** Prices by line id. */
  readonly prices: ReadonlyMap<number, ProductPriceInfo>;
  readonly showsTax: boolean;
  readonly takesCoupons: boolean;
  readonly takesSeveralCoupons: boolean;
  /** Ids of the lines whose project has to be saved by its owner first. */
  readonly unfinished: ReadonlySet<number>;
}

const emptyCart: Cart = {
  loaded: 0,
  items: [],
  documents: new Map(),
  products: [],
  prices: new Map(),
  showsTax: true,
  takesCoupons: true,
  takesSeveralCoupons: false,
  unfinished: new Set(),
};

/** The customer's cart. Changes are sent to the shop first and shown once the shop has accepted them. */
@Injectable()
export class CartStore {
  private readonly shop = inject(DataService);
  private readonly counts = inject(Counts);
  private readonly toasts = inject(Toasts);
  private readonly olderProjects = inject(OlderProjects);
  private readonly injector = inject(Injector);
  private readonly cart = signal(emptyCart);
  /** Changes that the shop hasn't answered yet, by line id. */
  private readonly changes = signal<ReadonlyMap<number, Promise<Reply>>>(new Map());
  /** Steps up or down in quantity that wait for the shop, by line id. */
  private readonly steps = new Map<number, number>();
  private newestLoad = 0;
  /** Ends when the projects in the cart are stored with the options that were chosen here. */
  optionsStored: Promise<unknown> = Promise.resolve();

  readonly state = signal<'loading' | 'failed' | 'ready'>('loading');
  readonly settings = this.cart.asReadonly();
  /**
   * The lines in the shop's order. Prices depend on this order: of equally expensive products, the first is charged the
   * full postage.
   */
  readonly lines = computed<readonly CartLine[]>(() => {
    const { items, products, prices, unfinished } = this.cart();
    return items.map((item) => {
      const price = prices.get(item.id);
      const product = products.find(({ productCode }) => productCode === item.productCode);
      // A product without a price in the catalogue is no longer available.
      return price
        ? { item, product, prices: price, isUnfinished: unfinished.has(item.id) }
        : { item: { ...item, productStatus: 'Notavailable' }, product, prices: productPriceInfo.read({}) };
    });
  });
  /** The lines in display order, with the latest addition first. */
  readonly newestFirst = computed(() => this.lines().toSorted((one, other) => other.item.id - one.item.id));
  readonly isBusy = computed(() => this.changes().size > 0);
  /** Whether every line is available, has all options chosen and has a price. */
  readonly canOrder = computed(() => this.lines().length > 0 && !this.lines().some(lineProblem));

  /** Waits for pending changes. Returns whether the shop accepted them. */
  async areChangesAccepted(): Promise<boolean> {
    const replies = await Promise.all(this.changes().values());
    return replies.every(({ success }) => success);
  }

  isLineBusy(id: number): boolean {
    return this.changes().has(id);
  }

  /** Loads the cart and everything that its lines need. Only the latest load takes effect. */
  async load(): Promise<void> {
    const load = ++this.newestLoad;
    const isOld = () => load !== this.newestLoad;
    this.state.set('loading');
    const reply = await this.shop.loadCart();
    if (isOld()) return;
    if (!reply.success) return this.state.set('failed');
    const { items } = reply.data.cartData;
    localStorage.setItem('guestCartData', items.length ? 'Yes' : 'No');
    this.counts.cartHas(items.length);
    const reading = this.readDocuments(items);
    const codes = [...new Set(items.map(({ productCode }) => productCode))].join(',');
    const products = items.length ? await this.shop.getProductInformation({ productCode: codes }) : null;
    if (isOld()) return;
    // The front page of a calendar isn't charged as a page.
    const paidPages = ({ pageCount, productCode }: CartItem) => {
      const product = products?.success && products.data.find((each) => each.productCode === productCode);
      return pricedPages(Number(pageCount), (product || undefined)?.preview ?? '');
    };
    const prices = products?.success
      ? await this.shop.productInfoMulti({
          productCode: items.map(({ productCode }) => productCode).join(','),
          pageCount: items.map(paidPages).join(','),
        })
      : null;
    if (isOld()) return;
    const documents = await reading;
    if (isOld()) return;
    if (!documents || (products && !products.success) || (prices && !prices.success)) return this.state.set('failed');
    this.cart.set({
      loaded: Date.now(),
      items,
      documents,
      products: products?.data ?? [],
      prices: new Map(
        items.flatMap(({ id, productCode }, index) => {
          const price = prices?.data.productInfo[index]?.[productCode];
          return price ? [[id, price] as const] : [];
        }),
      ),
      showsTax: reply.data.displayTaxinfo === 'Yes',
      takesCoupons: reply.data.couponDisabled !== 'Yes',
      takesSeveralCoupons: reply.data.multyCoupon === 'Yes',
      unfinished: new Set(),
    });
    const older = await this.olderProjects.among(items, documents).catch(() => undefined);
    if (isOld()) return;
    // The connection may fail while this part of the program is loading.
    if (!older) return this.state.set('failed');
    const outcomes = await this.settle(older);
    if (isOld()) return;
    if (outcomes.includes('unanswered')) return this.state.set('failed');
    // Storing a project may have changed its pages, pictures and album code.
    if (outcomes.includes('stored')) return this.load();
    const unfinished = new Set(older.flatMap(({ id }, index) => (outcomes[index] === 'lacking' ? id : [])));
    this.cart.update((cart) => ({ ...cart, unfinished }));
    this.state.set('ready');
    for (const line of this.lines())
      if (Number(line.item.quantity) < leastCopies(line.prices)) void this.setQuantity(line, leastCopies(line.prices));
  }

  /** Reads the documents of all projects in the cart. Returns `undefined` if the shop doesn't answer. */
  private async readDocuments(
    items: readonly CartItem[],
    options?: SendOptions,
  ): Promise<ReadonlyMap<string, string> | undefined> {
    const codes = [...new Set(items.filter(isDesigned).map(({ albumCode }) => albumCode))];
    const replies = await Promise.all(codes.map((albumCode) => this.shop.getProjectXml({ albumCode }, options)));
    if (replies.some((reply) => !reply.success && reply.reason !== 'refused')) return undefined;
    return new Map(replies.map((reply, index) => [codes[index]!, reply.success ? reply.text : '']));
  }

  /**
   * Makes sure that older projects are printed as they are shown. One after the other, because copies may replace lines
   * of the cart.
   */
  private async settle(older: readonly CartItem[]) {
    const outcomes = [];
    for (const item of older)
      outcomes.push(await this.olderProjects.settle(item, (copied, copies) => this.replace(copied, copies)));
    return outcomes;
  }

  /**
   * Checks projects before they are paid for. Returns whether the customer can and wants to order them as they are.
   */
  async confirmProjects(lines: readonly CartLine[], reason: CheckReason): Promise<boolean> {
    const projects = lines
      .filter(({ item }) => isDesigned(item))
      .map((line) => ({ ...line.item, name: projectTitle(line) || (line.product?.online_text ?? '') }));
    if (!projects.length) return true;
    try {
      const { confirmStored } = await import('#web/projects/confirm-stored');
      return (await confirmStored(this.injector, projects, reason)) !== undefined;
    } catch {
      // The connection may fail while this part of the program or its texts are loading.
      this.toasts.error(noAnswer());
      return false;
    }
  }

  /**
   * Whether the shop's cart still is what the customer sees. Another window or a friend may have changed it, even at
   * the same price. If only projects were saved in the meantime, the customer can order them as they are now. Also true
   * if the shop doesn't answer or its cart is empty, because placing the order reveals these problems.
   */
  async isAsShown(options: () => SendOptions): Promise<boolean> {
    await this.optionsStored;
    const reply = await this.shop.loadCart(undefined, options());
    const items = reply.success ? reply.data.cartData.items : [];
    const documents = items.length ? await this.readDocuments(items, options()) : undefined;
    if (!documents) return true;
    const shown = this.cart();
    if (contentOf(items) !== contentOf(shown.items)) {
      this.toasts.error('web.cart_not_complete_title');
      return false;
    }
    const isNew = ({ item: { albumCode } }: CartLine) => documents.get(albumCode) !== shown.documents.get(albumCode);
    const newer = this.lines().filter(isNew);
    this.cart.update((cart) => ({ ...cart, documents }));
    // Checks again after the question, because a friend may be working on the project all the time.
    return !newer.length || ((await this.confirmProjects(newer, 'changed')) && this.isAsShown(options));
  }

  clear(): void {
    this.newestLoad++;
    this.cart.set(emptyCart);
    this.state.set('ready');
  }

  setQuantity({ item }: CartLine, quantity: number): Promise<void> {
    if (!(quantity >= 1)) return Promise.resolve();
    return this.change(item, { quantity }, () =>
      this.shop.updateCartItems({ ...codesOfLine(item), cartId: item.id, Quantity: quantity }),
    );
  }

  /** Changes the quantity by one. Adds up the steps that come while the shop is still answering. */
  async step({ item: { id } }: CartLine, by: 1 | -1): Promise<void> {
    this.steps.set(id, (this.steps.get(id) ?? 0) + by);
    await this.waitUntilFree(id);
    const [line, steps] = [this.lines().find(({ item }) => item.id === id), this.steps.get(id)];
    this.steps.delete(id);
    if (line && steps) await this.setQuantity(line, Math.max(1, Number(line.item.quantity) + steps));
  }

  setOptimised({ item }: CartLine, isOptimised: boolean): Promise<void> {
    const isOptimize = isOptimised ? 'Yes' : 'No';
    return this.change(item, { isOptimize }, () =>
      this.shop.updateCartItems({ ...codesOfLine(item), cartId: item.id, isOptimize }),
    );
  }

  choose({ item }: CartLine, kind: OptionKind, code: string): Promise<void> {
    const chosen = { [productOptions[kind].code]: code };
    const changed = this.change(item, chosen, () =>
      this.shop.updateProductItems({ ...codesOfLine({ ...item, ...chosen }), cartId: item.id }),
    );
    if (isDesigned(item))
      this.optionsStored = Promise.allSettled([changed, this.optionsStored]).then(() => this.storeOptions(item));
    return changed;
  }

  /** Stores the customer's own project with the options of its line, so that copies and later orders have them, too. */
  private async storeOptions({ id, albumCode }: CartItem): Promise<void> {
    const item = this.cart().items.find((each) => each.id === id);
    const project = (await latestProjects(this.shop)).find((each) => each.albumCode === albumCode);
    if (!item || project?.isOwner === 'No') return;
    const before = await this.readDocuments([item]);
    await this.olderProjects.store(item);
    // Another person's changes have to stay noticeable until the customer has seen them.
    if (before?.get(albumCode) !== this.cart().documents.get(albumCode)) return;
    const after = await this.readDocuments([item]);
    if (after) this.cart.update((cart) => ({ ...cart, documents: new Map([...cart.documents, ...after]) }));
  }

  rename({ item }: CartLine, projectName: string): Promise<void> {
    const { productCode: pid, albumCode, appVersion } = item;
    return this.change(
      item,
      { projectName },
      () => this.shop.saveCurrentProjectName({ pid, albumCode, appVersion, albumName: projectName }),
      // The project may be in the cart several times.
      (each) => each.albumCode === albumCode,
    );
  }

  /**
   * Replaces projects that are printed as they were ordered with copies, and keeps the options of their lines. If a
   * project is in the cart several times, only the given line changes, and for prints the nearest lines of the other
   * formats.
   */
  async replace({ id: edited }: CartItem, copies: ReadonlyMap<string, string>): Promise<boolean> {
    const distance = ({ id }: CartItem) => Math.abs(id - edited);
    const items = this.lines().map(({ item }) => item);
    const former = [...copies.keys()].flatMap((code) =>
      items
        .filter(({ albumCode }) => albumCode === code)
        .toSorted((one, other) => distance(one) - distance(other))
        .slice(0, 1),
    );
    const copied = former.map((item) => {
      const { productCode, caseCode, totalImages, totalPrints } = item;
      return cartLineOf({
        productCode,
        albumCode: copies.get(item.albumCode)!,
        quantity: Number(item.quantity),
        ...optionCodes(item),
        caseCode,
        totalImages,
        totalPrints,
      });
    });
    const reply = await addLines(this.shop, copied);
    if (!reply.success) return this.failed(reply);
    await printUnchanged(
      this.shop,
      former.map(({ albumCode, isOptimize }) => ({ albumCode: copies.get(albumCode)!, isOptimize })),
    );
    for (const { id } of former) {
      const reply = await this.shop.deleteMycart({ cartId: id });
      if (reply.success) continue;
      // The cart now contains both lines and both would be charged, so it is reloaded to show them.
      await this.load();
      return this.failed(reply);
    }
    return true;
  }

  private failed(reply: Refusal): false {
    this.toasts.error(problemOf(reply));
    return false;
  }

  async remove(line: CartLine): Promise<void> {
    const { item } = line;
    const others = ({ id }: CartItem) => id !== item.id;
    const reply = await this.ask(item.id, async () => {
      const deleted = await this.shop.deleteMycart({ cartId: item.id });
      if (deleted.success) this.cart.update((cart) => ({ ...cart, items: cart.items.filter(others) }));
      return deleted;
    });
    // Another window may have removed the line already.
    if (!reply.success && reply.reason === 'refused') return this.load();
    if (!reply.success) return;
    void this.counts.countCart();
    void noteProducts('remove_from_cart', [{ ...soldItem(line), quantity: 1 }]);
  }

  private async change(
    item: CartItem,
    fields: Partial<CartItem>,
    send: () => Promise<Reply<{ data?: NewDates }>>,
    isMeant = ({ id }: CartItem) => id === item.id,
  ): Promise<void> {
    await this.ask(item.id, async () => {
      const reply = await send();
      if (!reply.success) return reply;
      const changed = (each: CartItem) => (isMeant(each) ? { ...each, ...fields, ...timesIn(reply.data) } : each);
      this.cart.update((cart) => ({ ...cart, items: cart.items.map(changed) }));
      return reply;
    });
  }

  private async waitUntilFree(id: number): Promise<void> {
    while (this.isLineBusy(id))
      await this.changes()
        .get(id)!
        .catch(() => {});
  }

  /** Sends the changes of a line one after the other. Shows an error if the shop refuses one. */
  private async ask<Answered extends Reply>(id: number, send: () => Promise<Answered>): Promise<Answered> {
    await this.waitUntilFree(id);
    const asked = send();
    this.changes.update((changes) => new Map(changes).set(id, asked));
    try {
      const reply = await asked;
      if (!reply.success) this.toasts.error(problemOf(reply));
      return reply;
    } finally {
      this.changes.update((changes) => new Map([...changes].filter(([line]) => line !== id)));
    }
  }
}

/**
 * The delivery times after a change, because another quantity or paper may take longer to produce. Some replies don't
 * contain them.
 */
const timesIn = (dates: NewDates | undefined): Partial<CartItem> =>
  dates?.productionTimeDays
    ? {
        productionTimeDays: dates.productionTimeDays,
        deliveryDays: dates.normalDeliveryDays,
        xmas_order_deadline: dates.xmas_order_deadline,
        shippingDaysOffset: dates.shippingDaysOffset,
      }
    : {};

const orderedParts = [
  ...(['id', 'albumCode', 'productCode', 'quantity', 'pageCount', 'totalPrints'] as const),
  ...optionKinds.map((kind) => productOptions[kind].code),
  'isOptimize',
] as const;

/**
 * What the cart orders, without the pages of its projects, as a string that doesn't depend on the order of the lines.
 */
const contentOf = (items: readonly CartItem[]): string =>
  items
    .map((item) => orderedParts.map((part) => item[part]).join())
    .toSorted()
    .join('\n');
