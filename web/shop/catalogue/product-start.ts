import { inject, Injectable, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import type { ProductDetail } from '#web/api/records/product';
import { themeOf } from '#web/api/stored-projects';
import type { OpenEditorOutcome, OpenEditorRequest } from '#web/core/doors';
import { isDesktopProgram } from '#web/core/edition/environment';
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

  private readonly busy = signal(false);
  readonly isBusy = this.busy.asReadonly();

  actionOf(detail: ProductDetail) {
    const isPhone = getPlatformForPayload() === 'WebMobile';
    return createAction(detail, isDesktopProgram ? 'program' : isPhone ? 'phone' : 'browser');
  }

  async begin(detail: ProductDetail, choice: Partial<OpenEditorRequest> = {}): Promise<OpenEditorOutcome> {
    if (this.busy()) return 'cancelled';
    this.busy.set(true);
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
        return await this.editors.openEditor({ productCode, preview, ...choice, themeId, projectName });
      }
      await this.cart.addToCart({ productCode }, choice.copies);
      return 'opened';
    } finally {
      this.busy.set(false);
    }
  }
}
