import { bootstrapApplication } from '@angular/platform-browser';
import { config } from './config';
import { NimbraComponent } from './root';

export async function startProgram(): Promise<void> {
  const { injector } = await bootstrapApplication(NimbraComponent, config);
  if (!window.desktopBridge && !window.phoneShell) return;
  // The first page comes first.
  await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 3000 }));
  if (window.phoneShell) {
    const { CommonMobileAppInitService } = await import('./phone/common-mobile-app-init-service');
    await injector.get(CommonMobileAppInitService).initMobileAppFeatures();
  } else {
    const { CommonDesktopAppInitService } = await import('./desktop/common-desktop-app-init-service');
    await injector.get(CommonDesktopAppInitService).initDesktopAppFeatures();
  }
}
