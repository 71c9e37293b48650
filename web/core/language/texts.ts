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
import { EnvironmentConfig } from '../edition/environment';
import { AppGlobals } from '../edition/globals';
import { withTimeout } from '../with-timeout';

const { RESOURCE_CONTAINER, oemCode } = EnvironmentConfig;
const { lang } = AppGlobals;

/** Name of the program's own texts in the translation service, the fallback where the shop has no text. */
export const builtIn = 'built-in';

/** How long the first page waits for the texts of the shop. */
const patienceMs = 1500;

const buildTranslationUrl = (language: string): string =>
  `${EnvironmentConfig.RESOURCE_URL_AMAZON}${RESOURCE_CONTAINER}${oemCode}/keywords-desktop-${language}.json`;

async function fetchTexts(address: string): Promise<TranslationObject> {
  const reply = await fetch(address, { signal: AbortSignal.timeout(30_000) });
  if (!reply.ok) throw new Error(`No texts at ${address}: ${reply.status}`);
  return (await reply.json()) as TranslationObject;
}

/** Loads the program's own texts, which the build takes from `web/texts/`. */
async function ownTexts(name: string): Promise<TranslationObject> {
  const texts = await fetchTexts(`assets/texts/${name}.json`);
  if (EnvironmentConfig.defaultCountryCode !== 'CH') return texts;
  // Swiss texts have "ss" instead of "ß", and «these» quotation marks.
  const swiss = JSON.stringify(texts)
    .replaceAll('ß', 'ss')
    .replace(/„([^“]*)“/g, '«$1»');
  return JSON.parse(swiss) as TranslationObject;
}

/** Loads the texts of the shop. Where its texts for the update dialog are empty, the program's own texts appear. */
async function shopTexts(language: string): Promise<TranslationObject> {
  const { web, ...others } = await fetchTexts(buildTranslationUrl(language));
  const said = Object.entries(web ?? {}).filter(([key, text]) => text || !key.startsWith('desktop_'));
  return { ...others, web: Object.fromEntries(said) as TranslationObject };
}

/** Passes the calendar's texts to the library that draws the calendar, which looks them up under its own names. */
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

/** Shows nothing in place of a text until the texts are loaded, because customers can't read text keys. */
@Injectable()
export class MissingTexts extends MissingTranslationHandler {
  handle({ key, translateService }: MissingTranslationHandlerParams): string {
    return key.startsWith('web.') && !translateService.getTranslations(builtIn) ? '' : key;
  }
}

/** Resolves when the program's texts are loaded, and those of the shop unless they take too long for the first page. */
export const SHOP_TEXTS = new InjectionToken<Promise<unknown>>('the texts of the shop', {
  providedIn: 'root',
  factory: () => {
    const translations = inject(TranslateService);
    const own = firstValueFrom(translations.setFallbackLang(builtIn));
    return Promise.allSettled([own, withTimeout(patienceMs, loadShopTexts(translations))]);
  },
});

/** If loading fails, the first page stops waiting and the texts are requested again in the background. */
async function loadShopTexts(translations: TranslateService, attempt = 1): Promise<void> {
  try {
    await firstValueFrom(translations.use(lang));
  } catch (error) {
    console.warn('The texts of the shop are missing.', error);
    if (attempt < 6) setTimeout(() => void loadShopTexts(translations, attempt + 1), attempt * 3000);
  }
}

let editorTexts: Promise<TranslationObject> | undefined;

/** Adds the editors' texts to the program's own, overridden by those of the shop. Routes of editors wait for this. */
export async function loadEditorTexts(): Promise<void> {
  const translations = inject(TranslateService);
  const texts = inject(SHOP_TEXTS);
  editorTexts ??= fetchTexts(`${EnvironmentConfig.RESOURCE_URL_AMAZON}editorKeys/editor/${lang}.json`);
  const fromShop = editorTexts.catch((error: unknown) => {
    console.warn('The shop has no texts for the editors.', error);
    // Lets the next editor request the texts again.
    editorTexts = undefined;
    return {};
  });
  const [table, own] = await Promise.all([fromShop, ownTexts(`editors.${lang}`), texts]);
  // Added to the fallback texts only, so that the shop's page texts still apply when the customer returns from the
  // editor.
  for (const part of [own, table]) translations.setTranslation(builtIn, part, true);
}
