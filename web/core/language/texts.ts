import { inject, Injectable, InjectionToken } from '@angular/core';
import { loadTranslations } from '@angular/localize';
import {
  MissingTranslationHandler,
  type MissingTranslationHandlerParams,
  TranslateLoader,
  TranslateService,
  type TranslationObject,
} from '@ngx-translate/core';
import { firstValueFrom, from, type Observable } from 'rxjs';
import { atMost } from '../at-most';
import { EnvironmentConfig } from '../edition/environment';
import { AppGlobals } from '../edition/globals';

const { RESOURCE_CONTAINER, oemCode } = EnvironmentConfig;
const { lang } = AppGlobals;

/** The name under which the translation service has the program's own texts, for all that the shop doesn't say itself. */
export const builtIn = 'built-in';

/** How long the first page waits for the shop's own words. */
const patienceMs = 1500;

const buildTranslationUrl = (language: string): string =>
  `${EnvironmentConfig.RESOURCE_URL_AMAZON}${RESOURCE_CONTAINER}${oemCode}/keywords-desktop-${language}.json`;

async function fetchTexts(address: string): Promise<TranslationObject> {
  const reply = await fetch(address, { signal: AbortSignal.timeout(30_000) });
  if (!reply.ok) throw new Error(`No texts at ${address}: ${reply.status}`);
  return (await reply.json()) as TranslationObject;
}

/** As they were at the build, from `web/texts/`. */
async function ownTexts(name: string): Promise<TranslationObject> {
  const texts = await fetchTexts(`assets/texts/${name}.json`);
  if (EnvironmentConfig.defaultCountryCode !== 'CH') return texts;
  // Switzerland knows no "ß", and quotes «so».
  const swiss = JSON.stringify(texts)
    .replaceAll('ß', 'ss')
    .replace(/„([^“]*)“/g, '«$1»');
  return JSON.parse(swiss) as TranslationObject;
}

/** An update's dialog has to be read: where the shop leaves its words empty, those of the program stand. */
async function shopTexts(language: string): Promise<TranslationObject> {
  const { web, ...others } = await fetchTexts(buildTranslationUrl(language));
  const said = Object.entries(web ?? {}).filter(([key, text]) => text || !key.startsWith('desktop_'));
  return { ...others, web: Object.fromEntries(said) as TranslationObject };
}

/** The calendar comes from a library, which has its words under its own names for them. */
function tellLibrary(texts: TranslationObject): TranslationObject {
  const words = Object.entries(texts as Record<string, string>).filter(([key]) => key.startsWith('ngb.'));
  loadTranslations(Object.fromEntries(words));
  return texts;
}

@Injectable()
export class TranslationLoader extends TranslateLoader {
  getTranslation(language: string): Observable<TranslationObject> {
    return from(language === builtIn ? ownTexts(lang).then(tellLibrary) : shopTexts(language));
  }
}

/** Until texts are there, their places stay empty: no customer can read the names of texts. */
@Injectable()
export class MissingTexts extends MissingTranslationHandler {
  handle({ key, translateService }: MissingTranslationHandlerParams): string {
    return key.startsWith('web.') && !translateService.getTranslations(builtIn) ? '' : key;
  }
}

/** Settles when the program's texts are there, and those of the shop, unless the first page should no longer wait for them. */
export const SHOP_TEXTS = new InjectionToken<Promise<unknown>>('the texts of the shop', {
  providedIn: 'root',
  factory: () => {
    const translations = inject(TranslateService);
    const own = firstValueFrom(translations.setFallbackLang(builtIn));
    return Promise.allSettled([own, atMost(patienceMs, loadShopTexts(translations))]);
  },
});

/** A failure ends the first page's wait, and the texts are asked for again behind its back. */
async function loadShopTexts(translations: TranslateService, attempt = 1): Promise<void> {
  try {
    await firstValueFrom(translations.use(lang));
  } catch (error) {
    console.warn('The texts of the shop are missing.', error);
    if (attempt < 6) setTimeout(() => void loadShopTexts(translations, attempt + 1), attempt * 3000);
  }
}

let editorTexts: Promise<TranslationObject> | undefined;

/**
 * Adds the editors' texts to the program's own, and over them what the shop says of its own there. For the routes of
 * editors and previews, which wait for it.
 */
export async function loadEditorTexts(): Promise<void> {
  const translations = inject(TranslateService);
  const texts = inject(SHOP_TEXTS);
  editorTexts ??= fetchTexts(`${EnvironmentConfig.RESOURCE_URL_AMAZON}editorKeys/editor/${lang}.json`);
  const fromShop = editorTexts.catch((error: unknown) => {
    console.warn('The shop has no texts for the editors.', error);
    // The next editor asks again.
    editorTexts = undefined;
    return {};
  });
  const [table, own] = await Promise.all([fromShop, ownTexts(`editors.${lang}`), texts]);
  // What both have stays as the shop says it: its pages are open again after the editor.
  for (const part of [own, table]) translations.setTranslation(builtIn, part, true);
}
