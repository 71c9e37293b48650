import { provideHttpClient } from '@angular/common/http';
import { ApplicationConfig, provideZonelessChangeDetection } from '@angular/core';
import { provideRouter, withComponentInputBinding, withHashLocation } from '@angular/router';
import { provideTranslateCompiler, provideTranslateService } from '@ngx-translate/core';
import { provideToastr } from 'ngx-toastr';
import { MessageCompiler } from '#web/core/language/messages';

export const config: ApplicationConfig = {
  providers: [
    provideZonelessChangeDetection(),
    provideHttpClient(),
    provideRouter([], withHashLocation(), withComponentInputBinding()),
    provideTranslateService({ compiler: provideTranslateCompiler(MessageCompiler) }),
    provideToastr(),
  ],
};
