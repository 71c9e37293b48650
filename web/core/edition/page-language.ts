import { isSpoken } from '#editions/pages';

const validLanguages = new Set(
  ['en', 'zh-hk', 'de', 'zh-cn', 'zh-tw', 'nl', 'fr', 'it', 'sv', 'dk', 'es', 'dvde-de', 'dvat-de'], // Danish is "dk"
);

/** Whether a word of an address can be a language; compared as given, so callers pass lower case. */
const isValidLang = (code: string): boolean => validLanguages.has(code);

export interface PageLanguage {
  /** Lower case. */
  lang: string;
  /** What stands in front of every route: "/vkde/fr", or "/" for the edition's default language. */
  urlSuffix: string;
  /** The route without the language's prefix. */
  route: string;
}

/**
 * Reads the language from the hash of the address: "#/vkde/fr/app/konto". Only the edition's own code makes a prefix, so
 * that a page whose second word looks like a language keeps its path. Links to the simple editor name theirs in the query.
 */
export function readHash(hash: string, environmentType: string, defaultLang: string): PageLanguage {
  const route = hash.replace(/^#?\/*/, '/');
  const [, environment = '', language = ''] = route.split(/[/?]/);
  const lang = language.toLowerCase();
  if (environment.toLowerCase() !== environmentType || !(lang === defaultLang || isValidLang(lang))) {
    const named = /^\/editor\?(?:.*&)?lang=([\w-]+)/.exec(route)?.[1]?.toLowerCase() ?? defaultLang;
    return named === defaultLang || !isValidLang(named) || !isSpoken(named)
      ? { lang: defaultLang, urlSuffix: '/', route }
      : { lang: named, urlSuffix: `/${environmentType}/${named}`, route };
  }
  const rest = route.slice(`/${environment}/${language}`.length).replace(/^\/*/, '/');
  return lang === defaultLang || !isSpoken(lang)
    ? { lang: defaultLang, urlSuffix: '/', route: rest }
    : { lang, urlSuffix: `/${environmentType}/${lang}`, route: rest };
}
