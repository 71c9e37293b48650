import { byOptionKind } from '#web/api/options';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { applyRules } from '#web/document/after-change';
import { mapPages } from '#web/document/changes';
import type { ProductInfo } from '#web/document/context';
import { convertToProduct, orderableAs } from '#web/document/layout/change-product';
import { pricedChoice } from '#web/document/priced-choice';
import { getPageCount, customerPageCount } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import type { Page, Project } from '#web/document/project';
import { readProduct } from '#web/document/read-product';
import { loadForConversion } from '#web/projects/load-for-conversion';
import { askForFamily } from '../calendar/members-dialog';
import { occupy } from '../occupy';
import { isOffered } from '../offered';
import type { ProjectSession } from '../project-session';
import type { Option, OptionPicker } from './option-picker';

/** A product to which the project can be changed. */
export interface Alternative extends Option {
  readonly product: ProductInfo;
}

/** The products to which the project can be changed and that this editor can open, including the current one. */
export async function alternateProducts(session: ProjectSession): Promise<readonly Alternative[]> {
  const { shop } = session;
  const own = session.product();
  const reply = await shop.getAlternateProducts({ productCode: own.productCode });
  if (!reply.success || !Array.isArray(reply.data)) return [];
  const offered = await Promise.all(
    reply.data.map(async ({ oemProductCode: productCode }) => {
      if (productCode === own.productCode) return own;
      const [offer, details] = await Promise.all([
        isOffered(session, productCode),
        shop.getEditorProductDetail({ productCode }),
      ]);
      return offer === 'offered' && details.success && details.data[0] ? readProduct(details.data[0]) : undefined;
    }),
  );
  const { RESOURCE_URL_AMAZON, AMAZON_MOBILEIMAGE_FOLDER_PATH } = EnvironmentConfig;
  const groups = reply.data.map(({ onlineTitle }) => onlineTitle);
  return reply.data
    .flatMap(
      (
        { oemProductCode: code, onlineTitle: group, online_title: name, online_text: text, thumb_image: picture },
        index,
      ) => {
        const product = offered[index];
        const address = picture && RESOURCE_URL_AMAZON + AMAZON_MOBILEIMAGE_FOLDER_PATH + picture;
        return product ? { code, group, name, text, picture: address, product } : [];
      },
    )
    .toSorted((a, b) => groups.indexOf(a.group) - groups.indexOf(b.group));
}

interface Original {
  readonly project: Project;
  readonly product: ProductInfo;
}

/**
 * How each page was before a change of the product converted it, and the whole project that the change made. An edited
 * page is another value, so that only untouched pages are found here.
 */
const originals = new WeakMap<Page, Original & { readonly converted: Project }>();

/**
 * The project from which a change of the product starts. If the last change was another product, that was only tried
 * out, and the pages that it added don't stay. If the project was edited since, it starts as it is, but with the former
 * options where the change had replaced them.
 */
function originalOf({ context, editor }: Pick<ProjectSession, 'context' | 'editor'>): Original {
  const project = editor.project();
  const found = project.pages.flatMap((page) => originals.get(page) ?? []);
  const [first] = found;
  if (!first) return { project, product: context().product };
  const { converted } = first;
  if (converted === project && found.every((each) => each.project === first.project)) return first;
  const options = byOptionKind((kind) => (project[kind] === converted[kind] ? first.project : project)[kind]);
  return { project: { ...project, ...options }, product: context().product };
}

/** The products that are sold with as many pages or months as the project has, each with the project's pages. */
export function orderableAmong({ context, editor }: ProjectSession, alternatives: readonly Alternative[]) {
  const original = originalOf({ context, editor });
  return alternatives.flatMap((option) => {
    const { product } = option;
    const taken =
      product === context().product
        ? editor.project()
        : orderableAs(original.project, original.product, { ...context(), product });
    return taken ? { ...option, taken } : [];
  });
}

/**
 * Lets the customer choose another product for the project. Shows the pages that the project would have then, and what
 * it would cost.
 */
export async function changeProduct(session: ProjectSession, alternatives: readonly Alternative[]): Promise<void> {
  const { context, editor, prices: shopPrices, texts } = session;
  editor.settle();
  const own = session.product();
  const choices = orderableAmong(session, alternatives).map((option) => {
    const { product, taken } = option;
    if (productKind(product.preview) !== 'BOOK') return option;
    const count = customerPageCount(getPageCount(taken.pages.length, product.preview), product.preview);
    const pages = String(texts.instant('web.mycart_pages', { d: count }));
    return { ...option, text: [option.text, pages].filter(Boolean).join(', ') };
  });
  const prices = Promise.all(
    choices.map(async ({ code, product, taken }) => {
      const choice = pricedChoice(taken, { ...context(), product });
      return [code, await shopPrices.calculateProductPrice(code, choice)] as const;
    }),
  ).then((found) => new Map(found.flatMap(([code, price]) => (price.success ? [[code, price] as const] : []))));
  const [title, button] = ['settings.change_product_title', 'settings.save_btn'];
  const { OptionPicker: Picker } = await import('./option-picker');
  const code = await session.dialog<string, OptionPicker>(Picker, { size: 'lg', scrollable: true }, (dialog) =>
    dialog.begin({ title, button, options: choices, chosen: own.productCode, prices, mustDiffer: true }),
  );
  const chosen = choices.find((each) => each.code === code);
  if (chosen) await takeProduct(session, chosen.product);
}

/** The product with the fewest pages to which the project can be changed, if it has fewer than `pages`. */
export async function shortestProduct(session: ProjectSession, pages: number): Promise<ProductInfo | undefined> {
  const alternatives = await alternateProducts(session);
  return alternatives
    .map(({ product }) => product)
    .filter(({ minPage }) => minPage < pages)
    .toSorted((a, b) => a.minPage - b.minPage)[0];
}

/** Changes the product of the project, if the customer agrees. Returns whether it was changed. */
export async function takeProduct(session: ProjectSession, product: ProductInfo): Promise<boolean> {
  const answer = await session.ask({
    title: 'settings.product_change_confirmation_title',
    text: 'settings.product_change_confirmation_desc',
    buttons: [
      { answer: 'keep', text: 'settings.product_change_confirmation_cancel' },
      { answer: 'change', text: 'settings.product_change_confirmation_ok' },
    ],
  });
  if (answer !== 'change' || !(await convertProject(session, product)) || session.isOver) return false;
  await askForFamily(session);
  return true;
}

/** Changes the product once everything is loaded that its pages need. */
async function convertProject(session: ProjectSession, product: ProductInfo): Promise<boolean> {
  const { editor, layouts, toasts, view } = session;
  const isTaken = await occupy(session, 'designing', async () => {
    const taken = await asProduct(session, product);
    const [original, former] = [originalOf(session), originalsById(editor.project())];
    editor.changeWithContext('change_product', taken.project, taken.context);
    const converted = editor.project();
    for (const page of converted.pages) originals.set(page, { ...(former.get(page.id) ?? original), converted });
    // An automatic design that follows needs the new layouts at once.
    layouts.set(taken.layouts);
    view.mode.set('page');
    toasts.success('settings.product_changed');
    return true;
  });
  return !!isTaken;
}

const originalsById = ({ pages }: Project) => new Map(pages.map((page) => [page.id, originals.get(page)]));

/**
 * The open project converted to another product, and the layouts of that product. Pages that the customer hasn't edited
 * since the last change of the product are converted from how they were before it.
 */
export async function asProduct({ editor, context, months, shop }: ProjectSession, product: ProductInfo) {
  const next = { ...context(), product };
  const automatic = await loadForConversion(shop, editor.project(), product, months);
  editor.settle();
  const done = new Map<Project, Project>();
  const convert = ({ project, product: former }: Original): Project => {
    const converted = done.get(project) ?? convertToProduct(project, former, next, automatic);
    done.set(project, converted);
    return converted;
  };
  const taken = convert(originalOf({ context, editor }));
  const former = originalsById(editor.project());
  const restored = mapPages(taken, (page) => {
    const original = former.get(page.id);
    return (original && convert(original).pages.find(({ id }) => id === page.id)) ?? page;
  });
  return { project: applyRules(restored, taken, next), context: next, layouts: automatic.layouts };
}
