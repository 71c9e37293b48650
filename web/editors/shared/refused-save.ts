import type { TranslateService } from '@ngx-translate/core';
import type { Refusal } from '#web/api/reply';
import { textFinder } from '#web/core/language/find-text';

/** The only reason that may be temporary. The key of its text contains no code. */
const PASSING = 'failed_to_save_project_layout';

/** The shop's texts about a refused save, chosen by its detail and code. Undefined if there are none. */
export function reasonInTexts(texts: TranslateService, { detail, code }: NonNullable<Refusal['error']> = {}) {
  const reason = detail?.toLowerCase();
  if (!reason) return undefined;
  const mayPass = reason === PASSING;
  const name = `se.modal.project_${mayPass ? reason : `${reason}_${code}`}`;
  const [title, text] = ['title', 'message'].map((part) => textFinder(texts)(`${name}_${part}`));
  return text ? { title, text, mayPass } : undefined;
}
