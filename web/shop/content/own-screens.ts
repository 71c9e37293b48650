import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { PageKey } from '#editions/pages';
import { getStaticPagesUrls, localizedUrl, pageRoute } from '#web/core/edition/globals';
import { linkOf } from './values/links';

/** Pages that the program renders itself. The content server only provides their header and footer. */
const screens: readonly PageKey[] = [
  'CART_PREVIEW',
  'ACCOUNT_PREVIEW',
  'ORDERS_PREVIEW',
  'PROJECTS_PREVIEW',
  'PROJECT_SHARE',
  'PHOTOS_PREVIEW',
  'UPLOAD_FOTO',
  'NEWSLETTER_SUBSCRIBE',
];

/** Knows which of its own screens this program has, so that no link leads to an empty page. */
@Injectable({ providedIn: 'root' })
export class OwnScreens {
  private readonly routes = inject(Router).config;
  private readonly missing = new Set(
    screens.filter((key) => !this.has(key)).map((key) => localizedUrl(pageRoute(key))),
  );

  has(key: PageKey): boolean {
    const path = `app/${getStaticPagesUrls()[key]}`;
    return this.routes.some((route) => route.path === path);
  }

  /** Whether a link of the content server names a screen that the program doesn't have. */
  isMissing(link: unknown): boolean {
    const target = linkOf(link);
    return !!target && 'route' in target && this.missing.has(target.route.split('?')[0]!);
  }

  /** Whether a link is valid and doesn't lead to a missing screen. */
  isOffered(link: unknown): boolean {
    return !!linkOf(link) && !this.isMissing(link);
  }
}
