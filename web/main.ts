import { bootstrapApplication } from '@angular/platform-browser';
import { config } from '#web/app/config';
import { restoreSession } from '#web/app/desktop/restore-session';
import { prepareDocument } from '#web/app/prepare-document';
import { NimbraComponent } from '#web/app/root';

prepareDocument();
void restoreSession()
  .then(() => bootstrapApplication(NimbraComponent, config))
  .then(async ({ injector }) => {
    if (!window.desktopBridge) return;
    // The first page comes first.
    await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 3000 }));
    const { CommonDesktopAppInitService } = await import('#web/app/desktop/common-desktop-app-init-service');
    await injector.get(CommonDesktopAppInitService).initDesktopAppFeatures();
  });
