import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { addLines, cartLineOf } from '#web/api/cart-line';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { isMeasured } from '#web/core/analytics';
import { DOORS } from '#web/core/doors';
import { isDesktopProgram } from '#web/core/edition/environment';
import { pageRoute } from '#web/core/edition/globals';
import { watchPage } from '#web/core/leaving';
import { getPlatformForPayload } from '#web/core/platform';
import { Toasts } from '#web/core/toasts';
import { OwnScreens } from '../own-screens';
import { type CmsCta, asList, type OneOrMany } from '../pages/page';
import { categoryOf, type CtaKind, ctaKind, productOf } from './kind';
import { openProgram } from './open-program';

/** Actions that other parts of the program perform. */
const behindDoors: readonly (CtaKind | null)[] = ['editor', 'product', 'referral'];

/** Performs the actions of buttons on content pages that do more than open a link. */
@Injectable({ providedIn: 'root' })
export class CtaActions {
  private readonly doors = inject(DOORS, { optional: true });
  private readonly router = inject(Router);
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly toasts = inject(Toasts);
  private readonly screens = inject(OwnScreens);

  /** Returns what a click on the button does, or `null` if it can't do anything here. */
  kindOf(cta: CmsCta): CtaKind | null {
    const kind = ctaKind(cta);
    if (kind === 'link' && !this.screens.isOffered(cta.link)) return null;
    // The desktop program is already open, and phones can't run it.
    if (kind === 'program' && (isDesktopProgram || getPlatformForPayload() === 'WebMobile'))
      return this.screens.isOffered(cta.link) ? 'link' : null;
    if (kind === 'upload' && !this.screens.has('PHOTOS_PREVIEW')) return null;
    if (kind === 'cart' && !this.screens.has('CART_PREVIEW')) return null;
    return behindDoors.includes(kind) && !this.doors ? null : kind;
  }

  /** Returns the buttons of a block that have a function. */
  shown<Cta extends CmsCta>(ctas: OneOrMany<Cta> | undefined): readonly Cta[] {
    return asList(ctas).filter((cta) => this.kindOf(cta));
  }

  /** Performs the action of a button that isn't a link. */
  async act(cta: CmsCta): Promise<void> {
    switch (this.kindOf(cta)) {
      case 'upload':
        // Photos for a specific product are uploaded in its editor.
        if (productOf(cta)) return this.openEditor(cta);
        // My Photos takes photos from this computer and from a phone.
        await this.router.navigateByUrl(`${pageRoute('PHOTOS_PREVIEW')}?action=upload`);
        return;
      case 'product':
        return this.doors?.chooseProduct({ categoryCode: categoryOf(cta), productCode: productOf(cta) });
      case 'program':
        return openProgram(this.shop);
      case 'referral':
        return this.doors?.inviteFriends();
      case 'cart':
        return this.addToCart(cta);
      case 'editor':
        return this.openEditor(cta);
    }
  }

  async openEditor(cta: CmsCta): Promise<void> {
    const { projectId: albumCode, preview, type: editor, categoryCode: themeId } = cta;
    await this.doors?.openEditor({ productCode: productOf(cta), albumCode, preview, editor, themeId });
  }

  /** Adds a product that needs no design to the cart, and then opens the cart. */
  async addToCart(cta: CmsCta, quantity = 1): Promise<void> {
    const productCode = productOf(cta);
    const isHere = watchPage(this.router);
    const session = await this.customer.ensureSession();
    const reply = session.success
      ? await addLines(this.shop, [cartLineOf({ productCode, albumCode: productCode, quantity })])
      : session;
    if (!reply.success) return this.toasts.error(problemOf(reply));
    if (isMeasured)
      void import('#web/api/note-cart-entry').then((notes) => notes.noteCartEntry(this.shop, { code: productCode }));
    if (isHere()) await this.router.navigateByUrl(pageRoute('CART_PREVIEW'));
  }
}
