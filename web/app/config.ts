/*
 * Assembles the providers with which the application starts: change detection without zones, error
 * handling, content blocks, the router and the translations. Errors of navigation and errors from
 * elsewhere go to the same `GlobalErrorHandler`.
 */
import { APP_BASE_HREF } from '@angular/common';
import {
  type ApplicationConfig,
  ErrorHandler,
  inject,
  provideBrowserGlobalErrorListeners,
  provideZonelessChangeDetection,
} from '@angular/core';
import {
  provideRouter,
  RouteReuseStrategy,
  withComponentInputBinding,
  withHashLocation,
  withInMemoryScrolling,
  withNavigationErrorHandler,
} from '@angular/router';
import {
  provideMissingTranslationHandler,
  provideTranslateCompiler,
  provideTranslateLoader,
  provideTranslateParser,
  provideTranslateService,
} from '@ngx-translate/core';
import { AppGlobals } from '#web/core/edition/globals';
import { MessageCompiler, MessageFiller } from '#web/core/language/messages';
import { builtIn, MissingTexts, TranslationLoader } from '#web/core/language/texts';
import { BLOCKS, type BlockTable, lateBlocks } from '#web/shop/content/block-registry';
import { provideDoors } from './doors';
import { GlobalErrorHandler } from './error-handler';
import { routes } from './routes';
import { ScreenReuse } from './screen-reuse';

/**
 * Blocks of shop content by name. Entries written here win over those of `lateBlocks` with the
 * same name, because they follow the spread. Each is a function with a dynamic import, so a
 * component's code is loaded only when its block is asked for.
 */
const blocks: BlockTable = {
  ...lateBlocks,
  cancellation_form: async () =>
    (await import('#web/account/orders/cancel-request/cancellation-form')).CancellationForm,
  // Two spellings of the name lead to the same component, so content may use either.
  product_pricelist: async () => (await import('#web/shop/catalogue/prices/price-list')).PriceList,
  product_price_list: async () => (await import('#web/shop/catalogue/prices/price-list')).PriceList,
  'Text-12-v1': async () => (await import('#web/shop/catalogue/delivery/delivery-times')).DeliveryTimesBlock,
  theme_selector: async () => (await import('#web/shop/catalogue/themes/theme-selector')).ThemeSelector,
  product_selector: async () => (await import('#web/shop/catalogue/selector/product-selector')).ProductSelector,
};

/**
 * `useExisting` hands out the instance that is also injected under its own class. With `useClass`,
 * Angular would create a second one with its own state. The handler of navigation errors may call
 * `inject`, because the router runs it in an injection context.
 */
export const config: ApplicationConfig = {
  providers: [
    provideZonelessChangeDetection(),
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useExisting: GlobalErrorHandler },
    provideDoors(),
    { provide: BLOCKS, useValue: blocks },
    { provide: APP_BASE_HREF, useValue: AppGlobals.urlSuffix },
    provideRouter(
      routes,
      withHashLocation(),
      withComponentInputBinding(),
      withInMemoryScrolling({ scrollPositionRestoration: 'top' }),
      withNavigationErrorHandler(({ url, error }) => inject(GlobalErrorHandler).navigationFailed(url, error)),
    ),
    { provide: RouteReuseStrategy, useExisting: ScreenReuse },
    provideTranslateService({
      fallbackLang: builtIn,
      loader: provideTranslateLoader(TranslationLoader),
      compiler: provideTranslateCompiler(MessageCompiler),
      parser: provideTranslateParser(MessageFiller),
      missingTranslationHandler: provideMissingTranslationHandler(MissingTexts),
    }),
  ],
};
