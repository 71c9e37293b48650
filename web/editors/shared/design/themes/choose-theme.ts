import { productKind } from '#web/document/product-traits';
import { isProjectNotEmpty } from '../../auto-design/auto-design';
import { canChangeNow } from '../../occupy';
import type { ProjectSession } from '../../project-session';
import { saveFirst } from '../../saving';
import { chooseTheme, putTheme } from '../apply-theme';
import type { DesignStore } from '../design-store';
import type { ChosenTheme } from './theme-dialog';

/** Whether the customer can choose a theme. Products that start with a theme can get another one, too. */
export const hasThemes = ({ product, user }: ProjectSession): boolean =>
  product().settings['isThemeAllowed'] === true || user.user()?.isDesigner === 'Yes';

/**
 * Lets the customer choose a theme and applies it to the pages, after a warning if they have content. Returns whether
 * it was applied.
 */
export async function showThemes(session: ProjectSession, store: DesignStore): Promise<boolean> {
  const { editor, product, ask, toasts } = session;
  if (!(await canChangeNow(session))) {
    toasts.info('toaster.loading-pages');
    return false;
  }
  editor.settle();
  const { ThemeDialog } = await import('./theme-dialog');
  const chosen = await session.dialog<ChosenTheme>(ThemeDialog, { size: 'xl', scrollable: true });
  if (!chosen) return false;
  if (!chosen.isForPages) {
    chooseTheme(session, chosen.theme);
    return false;
  }
  if (['BOOK', 'CALENDAR'].includes(productKind(product().preview)) && isProjectNotEmpty(session)) {
    const answer = await ask({
      title: 'modal.theme_change',
      text: 'modal.theme_change_msg',
      buttons: [{ answer: 'apply', text: 'modal.theme_change_yes' }],
    });
    if (!answer) return false;
  }
  const isWorn = await putTheme(session, store, chosen.theme, chosen.design);
  if (isWorn) await saveFirst(session);
  return isWorn;
}
