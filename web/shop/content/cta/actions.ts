import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { cartLineOf } from '#web/api/cart-line';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { isMeasured } from '#web/core/analytics';
import { DOORS } from '#web/core/doors';
import { isDesktopProgram } from '#web/core/edition/environment';
import { pageRoute } from '#web/core/edition/globals';
import { getPlatformForPayload } from '#web/core/platform';
import { Toasts } from '#web/core/toasts';
import { OwnScreens } from '../own-screens';
import { type CmsCta, asList, type OneOrMany } from '../pages/page';
import { categoryOf, type CtaKind, ctaKind, productOf } from './kind';
import { openProgram } from './open-program';

/** What other rooms of the program open. */
const behindDoors: readonly (CtaKind | null)[] = ['editor', 'product', 'referral'];

/** What the buttons of the content pages do beyond leading somewhere. */
@Injectable({ providedIn: 'root' })
export class CtaActions {
  private readonly doors = inject(DOORS, { optional: true });
  private readonly router = inject(Router);
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly toasts = inject(Toasts);
  private readonly screens = inject(OwnScreens);

  /** What a press on the button does; null when there is nothing that it could do. */
  kindOf(cta: CmsCta): CtaKind | null {
    const kind = ctaKind(cta);
    if (kind === 'link' && !this.screens.isOffered(cta.link)) return null;
    // Here is the program already, and phones can't run it.
    if (kind === 'program' && (isDesktopProgram || getPlatformForPayload() === 'WebMobile'))
      return this.screens.isOffered(cta.link) ? 'link' : null;
    if (kind === 'upload' && !this.screens.has('PHOTOS_PREVIEW')) return null;
    if (kind === 'cart' && !this.screens.has('CART_PREVIEW')) return null;
    return behindDoors.includes(kind) && !this.doors ? null : kind;
  }

  /** The buttons of a block that do something. */
  shown<Cta extends CmsCta>(ctas: OneOrMany<Cta> | undefined): readonly Cta[] {
    return asList(ctas).filter((cta) => this.kindOf(cta));
  }

  /** What a press does where the button isn't a link. */
  async act(cta: CmsCta): Promise<void> {
    switch (this.kindOf(cta)) {
      case 'upload':
        // Photos for a certain product are taken by its editor.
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

  /** Puts a product that needs no design into the cart, and shows the cart once it is there. */
  async addToCart(cta: CmsCta): Promise<void> {
    const productCode = productOf(cta);
    const session = await this.customer.ensureSession();
    const reply = session.success
      ? await this.shop.addToCart({ cartData: { items: [cartLineOf({ productCode, albumCode: productCode })] } })
      : session;
    if (!reply.success) return this.toasts.error(problemOf(reply));
    if (isMeasured)
      void import('#web/api/note-cart-entry').then((notes) => notes.noteCartEntry(this.shop, { code: productCode }));
    await this.router.navigateByUrl(pageRoute('CART_PREVIEW'));
  }
}
