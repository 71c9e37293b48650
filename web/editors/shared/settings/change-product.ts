import { getPlatformForPayload } from '#web/core/platform';
import { withMonthsOf } from '#web/document/layout/automatic/calendar-pages';
import { layoutsOf } from '#web/document/layout/beside-months';
import { takeOver } from '#web/document/layout/change-product';
import { readProduct } from '#web/document/read-product';
import type { ProjectSession } from '../project-session';
import { productPicture } from './change-options';
import type { Option, OptionPicker } from './option-picker';

/** The products that the project can be taken over into and that this editor can open, the one in use among them. */
export async function alternateProducts({ shop, product, editorName }: ProjectSession): Promise<readonly Option[]> {
  const { productCode } = product();
  const reply = await shop.getAlternateProducts({ productCode });
  if (!reply.success || !Array.isArray(reply.data)) return [];
  const platform = getPlatformForPayload() ?? '';
  // The shop has no word for the easy editor, which opens what the pro editor does.
  const editor = editorName === 'VIREO-EASY-EDITOR' ? 'VIREO-PRO' : editorName;
  const offered = await Promise.all(
    reply.data.map(async ({ oemProductCode: code }) => {
      if (code === productCode) return true;
      const editors = await shop.getAvailableEditor({ productCode: code, platform });
      return editors.success && !!editors.data.availableEditors?.[editor];
    }),
  );
  return reply.data
    .filter((_, index) => offered[index])
    .map(({ oemProductCode: code, online_title: name, online_text: text, thumb_image: picture }) => ({
      code,
      name,
      text,
      picture: picture && productPicture(picture),
    }));
}

/** Another size or kind for the project. Nothing of it can be undone, so that the customer is asked once more. */
export async function changeProduct(session: ProjectSession, options: readonly Option[]): Promise<void> {
  const { product, pageCount, ask } = session;
  const chosen = product().productCode;
  const prices = Promise.all(
    options.map(async ({ code }) => [code, await session.prices.calculateProductPrice(code, pageCount())] as const),
  ).then((found) => new Map(found.flatMap(([code, price]) => (price.success ? [[code, price] as const] : []))));
  const [title, button] = ['settings.change_product_title', 'settings.save_btn'];
  const { OptionPicker: Picker } = await import('./option-picker');
  const code = await session.dialog<string, OptionPicker>(Picker, { size: 'lg', scrollable: true }, (dialog) =>
    dialog.begin({ title, button, options, chosen, prices, mustDiffer: true }),
  );
  if (!code) return;
  const answer = await ask({
    title: 'settings.product_change_confirmation_title',
    text: 'settings.product_change_confirmation_desc',
    buttons: [
      { answer: 'keep', text: 'settings.product_change_confirmation_cancel' },
      { answer: 'change', text: 'settings.product_change_confirmation_ok' },
    ],
  });
  if (answer === 'change') await takeProduct(session, code);
}

/** The product changes once all that its pages need is there; until then, and if the shop doesn't answer, nothing does. */
async function takeProduct(session: ProjectSession, productCode: string): Promise<void> {
  const { shop, editor, context, layouts, busy, toasts, router, view } = session;
  if (busy()) return;
  const former = session.product().productCode;
  busy.set('designing');
  try {
    const reply = await shop.getEditorProductDetail({ productCode });
    if (!reply.success || !reply.data[0]) return toasts.error('web.network_status_message');
    const next = { ...context(), product: readProduct(reply.data[0]) };
    const index = await layoutsOf(shop, next.product, editor.project().calendar);
    editor.settle();
    const project = editor.project();
    editor.open(withMonthsOf(takeOver(project, context().product, next), next, index), next);
    // The shop still has the other one.
    editor.markSaved(project);
    layouts.set(index);
    view.set('page');
    toasts.success('settings.product_changed');
  } finally {
    busy.set('');
  }
  // Whoever loads the window anew gets the product that is on the screen. Nothing is left for that.
  const address = router.url.replace(`/${former}/`, `/${productCode}/`);
  await router.navigateByUrl(address, { replaceUrl: true, info: session });
}
