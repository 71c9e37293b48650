import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { DOORS } from '#web/core/doors';
import { pageRoute } from '#web/core/edition/globals';
import { Toasts } from '#web/core/toasts';
import { OwnScreens } from '../own-screens';
import { CmsCta, listOf, OneOrMany } from '../page';
import { CtaKind, ctaKind } from './kind';

/** What the buttons of the content pages do beyond leading somewhere. */
@Injectable({ providedIn: 'root' })
export class CtaActions {
  private readonly doors = inject(DOORS, { optional: true });
  private readonly router = inject(Router);
  private readonly shop = inject(DataService);
  private readonly session = inject(UserSessionService);
  private readonly toasts = inject(Toasts);
  private readonly screens = inject(OwnScreens);

  /** What a press on the button does; null when there is nothing that it could do. */
  kindOf(cta: CmsCta): CtaKind | null {
    const kind = ctaKind(cta);
    if (kind === 'link' && !this.screens.isOffered(cta.link)) return null;
    if (kind === 'cart' && !this.screens.has('CART_PREVIEW')) return null;
    return kind === 'editor' && !this.doors ? null : kind;
  }

  /** The buttons of a block that do something. */
  shown(ctas: OneOrMany<CmsCta> | undefined): readonly CmsCta[] {
    return listOf(ctas).filter((cta) => this.kindOf(cta));
  }

  async openEditor({ productCode = '', projectId, preview }: CmsCta): Promise<void> {
    await this.doors?.openEditor({ productCode, albumCode: projectId, preview });
  }

  /** Puts a product that needs no design into the cart, and shows the cart once it is there. */
  async addToCart({ productCode = '' }: CmsCta): Promise<void> {
    const session = await this.session.ensureSession();
    const reply = session.success
      ? await this.shop.addToCart({ cartData: { items: [undesigned(productCode)] } })
      : session;
    if (!reply.success) return this.toasts.error(reply.message || 'web.network_status_message');
    await this.router.navigateByUrl(pageRoute('CART_PREVIEW'));
  }
}

/** One copy with the product's usual options; the shop knows the prices. */
const undesigned = (productCode: string) => ({
  productCode,
  albumCode: productCode,
  quantity: 1,
  projectPrice: 0,
  coverCode: '',
  coverPrice: 0,
  total: 0,
  paperCode: '',
  paperPrice: 0,
  caseCode: '',
  casePrice: 0,
  envelopesCode: '',
  envelopesPrice: 0,
  totalImages: 0,
  totalPrints: 0,
});
