/*
 * Provides the DOORS token with an object whose methods import a feature on demand and then start
 * it. The factory runs once in an injection context and captures its injector. The methods run
 * later, outside that context, so they take their services from the captured injector or pass it
 * on.
 */
import {
  type EnvironmentProviders,
  inject,
  Injector,
  makeEnvironmentProviders,
  runInInjectionContext,
} from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { type Doors, DOORS } from '#web/core/doors';
import { ContentService } from '#web/shop/content/pages/content-service';

/** Implements `web/core/doors.ts`. The code behind each door is loaded when the door is opened. */
export const provideDoors = (): EnvironmentProviders =>
  makeEnvironmentProviders([
    {
      provide: DOORS,
      useFactory: (): Doors => {
        const injector = inject(Injector);
        return {
          async signIn(request) {
            const { openSignIn } = await import('#web/account/sign-in/open-sign-in');
            // The injection context doesn't outlast the await above, so it's opened again here. It
            // covers only the synchronous part of `openSignIn`, up to its first await.
            return runInInjectionContext(injector, () => openSignIn(request));
          },
          async openEditor(request) {
            const { EditorRedirectionService } = await import('#web/shop/catalogue/editors/editor-redirection-service');
            return injector.get(EditorRedirectionService).openEditor(request);
          },
          async chooseProduct(choice) {
            const { openThemeSelectorModal } = await import('#web/shop/catalogue/themes/theme-dialog');
            // The dialog service is handed over as an argument, so no injection context is opened
            // here.
            await openThemeSelectorModal(injector.get(NgbModal), choice);
          },
          async inviteFriends() {
            const { inviteFriends } = await import('#web/account/referral/referral-dialog');
            await runInInjectionContext(injector, () => inviteFriends());
          },
          async showPage(slug) {
            const { showPageDialog } = await import('#web/shop/content/pages/page-dialog');
            await showPageDialog(injector.get(NgbModal), injector.get(ContentService), slug);
          },
        };
      },
    },
  ]);
