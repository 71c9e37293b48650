import type { TranslateService } from '@ngx-translate/core';

/** Finds a text of the shop by its key. Returns undefined if there is none. */
export type FindText = (key: string) => string | undefined;

export const textFinder =
  (texts: TranslateService): FindText =>
  (key) => {
    const text = String(texts.instant(key));
    return text === key ? undefined : text;
  };
