import { bootstrapApplication } from '@angular/platform-browser';
import { config } from './config';
import { NimbraComponent } from './root';

export async function startProgram(): Promise<void> {
  const { injector } = await bootstrapApplication(NimbraComponent, config);
  if (!window.desktopBridge) return;
  // The first page comes first.
  await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 3000 }));
  const { CommonDesktopAppInitService } = await import('./desktop/common-desktop-app-init-service');
  await injector.get(CommonDesktopAppInitService).initDesktopAppFeatures();
}
