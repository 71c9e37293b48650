import type { TranslateService } from '@ngx-translate/core';
import type { Refusal } from '#web/api/reply';
import { textFinder } from '#web/core/language/find-text';

/** The only reason that may pass by itself. Its text has no code. */
const PASSING = 'failed_to_save_project_layout';

/** What the shop's texts say about a refused save, by its detail and code; undefined where they don't know it. */
export function reasonInTexts(texts: TranslateService, { detail, code }: NonNullable<Refusal['error']> = {}) {
  const reason = detail?.toLowerCase();
  if (!reason) return undefined;
  const mayPass = reason === PASSING;
  const name = `se.modal.project_${mayPass ? reason : `${reason}_${code}`}`;
  const [title, text] = ['title', 'message'].map((part) => textFinder(texts)(`${name}_${part}`));
  return text ? { title, text, mayPass } : undefined;
}
