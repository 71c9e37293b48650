import { problemOf } from '#web/api/reply';
import { textSize } from '#web/canvas/texts/text-layout';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { STAYS_OPEN } from '#web/core/leaving';
import { getPlatformForPayload } from '#web/core/platform';
import { withHolidays } from '#web/document/calendar/entries';
import type { ProductInfo } from '#web/document/context';
import { withMonthsOf } from '#web/document/layout/automatic/calendars/calendar-pages';
import { layoutsOf } from '#web/document/layout/beside-months';
import { takeOver } from '#web/document/layout/change-product';
import { pricedChoice } from '#web/document/priced-choice';
import { readProduct } from '#web/document/read-product';
import { askForFamily } from '../calendar/members-dialog';
import { occupy } from '../occupy';
import type { ProjectSession } from '../project-session';
import type { Option, OptionPicker } from './option-picker';

/** The products that the project can be taken over into and that this editor can open, the one in use among them. */
export async function alternateProducts({ kind, product, shop }: ProjectSession): Promise<readonly Option[]> {
  const { productCode } = product();
  const reply = await shop.getAlternateProducts({ productCode });
  if (!reply.success || !Array.isArray(reply.data)) return [];
  const platform = getPlatformForPayload() ?? '';
  // The shop has no word for the easy editor, which opens what the pro editor does.
  const editor = kind.name === 'VIREO-EASY-EDITOR' ? 'VIREO-PRO' : kind.name;
  const offered = await Promise.all(
    reply.data.map(async ({ oemProductCode: code }) => {
      if (code === productCode) return true;
      const editors = await shop.getAvailableEditor({ productCode: code, platform });
      return editors.success && editors.data.availableEditors?.[editor] === true;
    }),
  );
  const { RESOURCE_URL_AMAZON, AMAZON_MOBILEIMAGE_FOLDER_PATH } = EnvironmentConfig;
  const groups = reply.data.map(({ onlineTitle }) => onlineTitle);
  return reply.data
    .filter((_, index) => offered[index])
    .map(
      ({ oemProductCode: code, onlineTitle: group, online_title: name, online_text: text, thumb_image: picture }) => ({
        code,
        group,
        name,
        text,
        picture: picture && RESOURCE_URL_AMAZON + AMAZON_MOBILEIMAGE_FOLDER_PATH + picture,
      }),
    )
    .toSorted((a, b) => groups.indexOf(a.group) - groups.indexOf(b.group));
}

/** Another size or kind for the project. Nothing of it can be undone, so that the customer is asked once more. */
export async function changeProduct(session: ProjectSession, options: readonly Option[]): Promise<void> {
  const { editor, product } = session;
  const chosen = product().productCode;
  // What there is of them in the other product stays chosen.
  const choice = pricedChoice(editor.project(), product());
  const prices = Promise.all(
    options.map(async ({ code }) => {
      return [code, await session.prices.calculateProductPrice(code, choice)] as const;
    }),
  ).then((found) => new Map(found.flatMap(([code, price]) => (price.success ? [[code, price] as const] : []))));
  const [title, button] = ['settings.change_product_title', 'settings.save_btn'];
  const { OptionPicker: Picker } = await import('./option-picker');
  const code = await session.dialog<string, OptionPicker>(Picker, { size: 'lg', scrollable: true }, (dialog) =>
    dialog.begin({ title, button, options, chosen, prices, mustDiffer: true }),
  );
  if (code) await takeProduct(session, code);
}

/** The product that the project can become with the fewest pages, where those are fewer than `pages`. */
export async function shortestProduct(session: ProjectSession, pages: number): Promise<ProductInfo | undefined> {
  const options = await alternateProducts(session);
  const replies = await Promise.all(
    options.map(({ code }) => session.shop.getEditorProductDetail({ productCode: code })),
  );
  return replies
    .flatMap((reply) => (reply.success && reply.data[0] ? readProduct(reply.data[0]) : []))
    .filter(({ minPage }) => minPage < pages)
    .toSorted((a, b) => a.minPage - b.minPage)[0];
}

/** Another product for the project, once the customer has agreed. Answers whether it was taken. */
export async function takeProduct(session: ProjectSession, productCode: string): Promise<boolean> {
  const answer = await session.ask({
    title: 'settings.product_change_confirmation_title',
    text: 'settings.product_change_confirmation_desc',
    buttons: [
      { answer: 'keep', text: 'settings.product_change_confirmation_cancel' },
      { answer: 'change', text: 'settings.product_change_confirmation_ok' },
    ],
  });
  return answer === 'change' && openAs(session, productCode);
}

/** The product changes once all that its pages need is there; until then, and if the shop doesn't answer, nothing does. */
async function openAs(session: ProjectSession, productCode: string): Promise<boolean> {
  const { shop, editor, context, layouts, months, toasts, router, view } = session;
  const former = session.product().productCode;
  const isTaken = await occupy(session, 'designing', async () => {
    const reply = await shop.getEditorProductDetail({ productCode });
    if (!reply.success || !reply.data[0]) {
      toasts.error(problemOf(reply));
      return false;
    }
    const next = { ...context(), product: readProduct(reply.data[0]) };
    const index = await layoutsOf(shop, next.product, editor.project().calendar);
    editor.settle();
    const project = editor.project();
    const automatic = { layouts: index, random: Math.random, measure: textSize };
    const taken = withMonthsOf(takeOver(project, context().product, next, automatic), next, index);
    const { calendar } = taken;
    // Months that are drawn name their holidays.
    const isDrawnNow = calendar?.look && !project.calendar?.look;
    editor.become(isDrawnNow ? { ...taken, calendar: withHolidays(calendar, months.holidays(calendar)) } : taken, next);
    layouts.set(index);
    view.set('page');
    toasts.success('settings.product_changed');
    return true;
  });
  // Where the customer has left meanwhile, the address is that of another project.
  if (!isTaken || session.isOver) return false;
  // Whoever loads the window anew gets the product that is on the screen.
  const address = router.url.replace(`/${former}/`, `/${productCode}/`);
  await router.navigateByUrl(address, { replaceUrl: true, info: STAYS_OPEN });
  await askForFamily(session);
  return true;
}
