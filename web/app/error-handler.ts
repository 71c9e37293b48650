import { type ErrorHandler, inject, Injectable, Injector } from '@angular/core';
import { Router } from '@angular/router';
import { ASK } from '#web/core/ask';
import { services } from '#web/core/edition/environment';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import { reloadOnce } from './reload-once';

/** Whether a part of the program that is loaded on demand didn't arrive. */
const isFailedLoad = (error: unknown): boolean =>
  /loading chunk|ChunkLoadError|dynamically imported module|Importing a module script failed/i.test(
    error instanceof Error ? `${error.name} ${error.message}` : String(error),
  );

/**
 * Writes what nobody caught to the console. When a part of the program could not be loaded, the page is loaded anew; in
 * the middle of something only after asking.
 */
@Injectable({ providedIn: 'root' })
export class GlobalErrorHandler implements ErrorHandler {
  // The handler's services need it themselves, so they are asked for when there is an error.
  private readonly injector = inject(Injector);
  private isRecovering = false;

  handleError(error: unknown): void {
    if (services.crashReports)
      void import('./crash-reports').then(({ report }) => report(error, this.injector.get(Router).url)).catch(() => {});
    if (!isFailedLoad(error)) console.error('[GlobalErrorHandler]', error);
    else if (!this.isRecovering) void this.recover(this.injector.get(Router).url, true);
  }

  /** A route that could not be opened. Its guards have let the customer go, so no work is at risk. */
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
