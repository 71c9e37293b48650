import { Injectable } from '@angular/core';
import { TranslateLoader, TranslationObject } from '@ngx-translate/core';
import { from, Observable } from 'rxjs';
import { EnvironmentConfig } from '../edition/environment';

const { RESOURCE_URL_AMAZON, RESOURCE_CONTAINER, oemCode } = EnvironmentConfig;

/** Where the shop keeps its texts of a language. */
export const buildTranslationUrl = (language: string): string =>
  `${RESOURCE_URL_AMAZON}${RESOURCE_CONTAINER}${oemCode}/keywords-desktop-${language}.json`;

/** Where it keeps those of the editors. */
export const editorTranslationUrl = (language: string): string =>
  `${RESOURCE_URL_AMAZON}editorKeys/editor/${language}.json`;

export async function fetchTexts(address: string): Promise<TranslationObject> {
  const reply = await fetch(address);
  if (!reply.ok) throw new Error(`No texts at ${address}: ${reply.status}`);
  return (await reply.json()) as TranslationObject;
}

@Injectable()
export class TranslationLoader extends TranslateLoader {
  getTranslation(language: string): Observable<TranslationObject> {
    return from(fetchTexts(buildTranslationUrl(language)));
  }
}
