import { inject } from '@angular/core';
import { type ResolveFn, Router } from '@angular/router';
import { UserSessionService } from '#web/api/session/user-session-service';
import { pageRoute } from '#web/core/edition/globals';
import { SHOP_TEXTS } from '#web/core/language/texts';
import { linkCoupon } from '#web/shop/cart/link-coupon';
import { ContentService } from '#web/shop/content/pages/content-service';
import type { CmsPage } from '#web/shop/content/pages/page';
import { pageSlugs } from './page-slugs';

/**
 * Loads the content page of a route, with its header and footer, before the route is shown. It is that of the address,
 * unless the route names another `page`. Null when there is none.
 */
export const resolvePage: ResolveFn<CmsPage | null> = async ({ data }, { url }) => {
  const content = inject(ContentService);
  const router = inject(Router);
  const texts = inject(SHOP_TEXTS);
  const navigation = router.currentNavigation()?.id;

  // A coupon that a link brings waits for the cart. The pages that thank for an order name the one that it had.
  const { couponcode } = router.parseUrl(url).queryParams;
  const address = (data['page'] as string | undefined) ?? url;
  const isOfOrder = address.startsWith(`${pageRoute('CART_PREVIEW')}/`);
  if (couponcode && !isOfOrder) linkCoupon.keep(String(couponcode));

  const slugs = pageSlugs(address, inject(UserSessionService).user() !== null);
  // The customer may have gone elsewhere meanwhile; that page must stay.
  const isOnItsWay = () => router.currentNavigation()?.id === navigation;
  const page = await content.showPage(slugs, isOnItsWay);
  if (!isOnItsWay()) return null;
  const slug = page?.page_slug ?? slugs[0]!;
  if (window.phoneShell)
    void import('#web/core/phone/screen-orientation-service').then((phone) => phone.detectAndSetOrientation(slug));
  // Both are on their way together. Without a page there is nothing that needs the shop's texts.
  if (page) await texts;
  return page;
};
