import { inject } from '@angular/core';
import { ResolveFn, Router } from '@angular/router';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals } from '#web/core/edition/globals';
import { SHOP_TEXTS } from '#web/core/language/texts';
import { ContentService } from '#web/shop/content/content-service';
import { CmsPage } from '#web/shop/content/page';
import { pageSlugs } from './page-slugs';

const { locales, defaultLocale } = EnvironmentConfig.STRAPI.SUPPORTED_LOCALE;
const locale = locales[AppGlobals.lang] ?? defaultLocale;

/** Loads the content page of a route, with its header and footer, before the route is shown. Null when there is none. */
export const resolvePage: ResolveFn<CmsPage | null> = async (_, { url }) => {
  const content = inject(ContentService);
  const router = inject(Router);
  const texts = inject(SHOP_TEXTS);
  const navigation = router.currentNavigation()?.id;

  const slugs = pageSlugs(url, !!localStorage.getItem('userInfo'));
  const pages = await Promise.all(slugs.map((slug) => content.fetchPage(slug, locale)));
  await texts;
  // The customer may have gone elsewhere meanwhile; that page must stay.
  if (router.currentNavigation()?.id !== navigation) return null;
  const found = slugs[pages.findIndex(Boolean)];
  if (found ?? !content.cmsUnavailable()) return content.showPage(found ?? '/404', locale);
  content.currentPageData.set(null);
  return null;
};
