import { type ErrorHandler, inject, Injectable, Injector } from '@angular/core';
import { Router } from '@angular/router';
import { ASK } from '#web/core/ask';
import { services } from '#web/core/edition/environment';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import { reloadOnce } from './reload-once';

/** Whether a part of the program that is loaded on demand failed to load. */
const isFailedLoad = (error: unknown): boolean =>
  /loading chunk|ChunkLoadError|dynamically imported module|Importing a module script failed/i.test(
    error instanceof Error ? `${error.name} ${error.message}` : String(error),
  );

/**
 * Writes uncaught errors to the console. If a part of the program failed to load, the page reloads, but asks first if
 * the customer may be in the middle of something.
 */
@Injectable({ providedIn: 'root' })
export class GlobalErrorHandler implements ErrorHandler {
  // Services are only injected when an error occurs, because they need this handler themselves.
  private readonly injector = inject(Injector);
  private isRecovering = false;

  handleError(error: unknown): void {
    if (services.crashReports)
      void import('./crash-reports').then(({ report }) => report(error, this.injector.get(Router).url)).catch(() => {});
    if (!isFailedLoad(error)) console.error('[GlobalErrorHandler]', error);
    else if (!this.isRecovering) void this.recover(this.injector.get(Router).url, true);
  }

  /** Called when a route couldn't be opened. Its guards have allowed the customer to leave, so no work is at risk. */
  navigationFailed(route: string, error: unknown): void {
    if (isFailedLoad(error)) void this.recover(route, false);
  }

  private async recover(route: string, asksFirst: boolean): Promise<void> {
    this.isRecovering = true;
    try {
      if ((asksFirst && !(await this.mayReload())) || reloadOnce(route)) return;
      this.injector.get(Toasts).error(noAnswer());
    } finally {
      this.isRecovering = false;
    }
  }

  private async mayReload(): Promise<boolean> {
    const answer = await this.injector.get(ASK)({
      title: 'web.network_status_title',
      text: 'web.page_reload_disc_info',
      buttons: [
        { answer: 'later', text: 'web.page_reload_cancel_btn' },
        { answer: 'reload', text: 'web.page_reload_ok_btn' },
      ],
    });
    return answer === 'reload';
  }
}
