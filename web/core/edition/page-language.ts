import type { Edition } from '#editions/editions';
import { isSupportedLanguage } from '#editions/pages';

const validLanguages = new Set(
  ['en', 'zh-hk', 'de', 'zh-cn', 'zh-tw', 'nl', 'fr', 'it', 'sv', 'dk', 'es', 'dvde-de', 'dvat-de'], // Danish is "dk"
);

/** Whether part of an address is a language code. Expects lower case. */
const isValidLang = (code: string): boolean => validLanguages.has(code);

export interface PageLanguage {
  /** Lower case. */
  lang: string;
  /** Prefix of every route: "/vkde/fr", or "/" for the edition's default language. */
  urlSuffix: string;
  /** The route without the language prefix. */
  route: string;
}

/**
 * Reads the language from the URL hash, such as "#/vkde/fr/app/konto". The code of this edition has to come first,
 * because a page's path may contain a similar word. Links to the simple editor have the language in the query, which
 * only counts if the edition has it.
 */
export function readHash(hash: string, environmentType: string, languages: Edition['languages']): PageLanguage {
  const [defaultLang] = languages;
  const route = hash.replace(/^#?\/*/, '/');
  const [, environment = '', language = ''] = route.split(/[/?]/);
  const lang = language.toLowerCase();
  if (environment.toLowerCase() !== environmentType || !(lang === defaultLang || isValidLang(lang))) {
    const named = /^\/editor\?(?:.*&)?lang=([\w-]+)/.exec(route)?.[1]?.toLowerCase() ?? defaultLang;
    return named === defaultLang || !languages.includes(named)
      ? { lang: defaultLang, urlSuffix: '/', route }
      : { lang: named, urlSuffix: `/${environmentType}/${named}`, route };
  }
  const rest = route.slice(`/${environment}/${language}`.length).replace(/^\/*/, '/');
  return lang === defaultLang || !isSupportedLanguage(lang)
    ? { lang: defaultLang, urlSuffix: '/', route: rest }
    : { lang, urlSuffix: `/${environmentType}/${lang}`, route: rest };
}
