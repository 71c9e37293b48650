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
 * Loads the content page of a route, with its header and footer, before the route is shown. The page is that of the
 * address, unless the route names another `page`. Null if there is none.
 */
export const resolvePage: ResolveFn<CmsPage | null> = async ({ data }, { url }) => {
  const content = inject(ContentService);
  const router = inject(Router);
  const texts = inject(SHOP_TEXTS);
  const navigation = router.currentNavigation()?.id;

  // A coupon from a link is kept for the cart. The address of a thank-you page contains the coupon of the finished
  // order, which isn't kept.
  const { couponcode } = router.parseUrl(url).queryParams;
  const address = (data['page'] as string | undefined) ?? url;
  const isOfOrder = address.startsWith(`${pageRoute('CART_PREVIEW')}/`);
  if (couponcode && !isOfOrder) linkCoupon.keep(String(couponcode));

  const slugs = pageSlugs(address, inject(UserSessionService).user() !== null);
  // The customer may have opened another page in the meantime, which must stay.
  const isCurrent = () => router.currentNavigation()?.id === navigation;
  const page = await content.showPage(slugs, isCurrent);
  if (!isCurrent()) return null;
  const slug = page?.page_slug ?? slugs[0]!;
  if (window.phoneShell)
    void import('#web/core/phone/screen-orientation-service').then((phone) => phone.detectAndSetOrientation(slug));
  // The page and the texts load at the same time. Without a page, the texts of the shop aren't needed.
  if (page) await texts;
  return page;
};
