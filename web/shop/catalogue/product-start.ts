/*
 * Takes a chosen product to the place where it can be made. `createAction` decides between the
 * desktop program, the cart and an editor, and `begin` carries that out. The signal `running` is
 * shared by all callers of this root service, so one start blocks another for as long as its
 * customer still waits.
 */
import { inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { DataService } from '#web/api/data-service';
import type { ProductDetail } from '#web/api/records/product';
import { themeOf } from '#web/api/stored-projects';
import type { OpenEditorOutcome, OpenEditorRequest } from '#web/core/doors';
import { isDesktopProgram } from '#web/core/edition/environment';
import { watchPage } from '#web/core/leaving';
import { getPlatformForPayload } from '#web/core/platform';
import { dateForName } from '#web/core/today';
import { CtaActions } from '#web/shop/content/cta/actions';
import { openProgram } from '#web/shop/content/cta/open-program';
import { createAction } from './create-action';
import { EditorRedirectionService } from './editors/editor-redirection-service';

/** Starts the product that the customer has chosen: in an editor, or in the cart if there is nothing to design. */
@Injectable({ providedIn: 'root' })
export class ProductStart {
  private readonly shop = inject(DataService);
  private readonly editors = inject(EditorRedirectionService);
  private readonly cart = inject(CtaActions);
  private readonly router = inject(Router);

  /** The start that is still running, and whether the customer still waits for it. */
  private readonly running = signal<(() => boolean) | undefined>(undefined);
  /**
   * Also false if the customer has left the page of a start that is still running, so that a new
   * one can begin.
   */
  readonly isBusy = (): boolean => !!this.running()?.();

  actionOf(detail: ProductDetail) {
    const isPhone = getPlatformForPayload() === 'WebMobile';
    return createAction(detail, isDesktopProgram ? 'program' : isPhone ? 'phone' : 'browser');
  }

  async begin(detail: ProductDetail, choice: Partial<OpenEditorRequest> = {}): Promise<OpenEditorOutcome> {
    if (this.isBusy()) return 'cancelled';
    // A caller can bring its own test of whether the customer still waits. Otherwise leaving the
    // page ends the wait.
    const isWanted = choice.isWanted ?? watchPage(this.router);
    this.running.set(isWanted);
    try {
      const { productCode, preview } = detail;
      const action = this.actionOf(detail);
      if (action === 'program') {
        await openProgram(this.shop);
        return 'opened';
      }
      if (action !== 'cart') {
        const projectName = `${detail.ProductCatLabelText}_${dateForName()}`;
        const themeId = themeOf(choice.themeId);
        // The order matters: `choice` can replace the product code and preview, but not the theme,
        // name and test worked out here.
        return await this.editors.openEditor({ productCode, preview, ...choice, themeId, projectName, isWanted });
      }
      await this.cart.addToCart({ productCode }, choice.copies);
      return 'opened';
    } finally {
      // Runs after failures too. It clears only its own entry, because a later start may have put
      // its function there after the customer left this one.
      this.running.update((running) => (running === isWanted ? undefined : running));
    }
  }
}
