import { provideHttpClient } from '@angular/common/http';
import { ApplicationConfig, provideZonelessChangeDetection } from '@angular/core';
import { provideRouter, withComponentInputBinding, withHashLocation } from '@angular/router';
import {
  provideTranslateCompiler,
  provideTranslateLoader,
  provideTranslateParser,
  provideTranslateService,
} from '@ngx-translate/core';
import { provideToastr } from 'ngx-toastr';
import { MessageCompiler, MessageFiller } from '#web/core/language/messages';
import { TranslationLoader } from '#web/core/language/texts';

export const config: ApplicationConfig = {
  providers: [
    provideZonelessChangeDetection(),
    provideHttpClient(),
    provideRouter([], withHashLocation(), withComponentInputBinding()),
    provideTranslateService({
      loader: provideTranslateLoader(TranslationLoader),
      compiler: provideTranslateCompiler(MessageCompiler),
      parser: provideTranslateParser(MessageFiller),
    }),
    provideToastr({ timeOut: 10_000, positionClass: 'toast-top-right', preventDuplicates: true, closeButton: true }),
  ],
};
