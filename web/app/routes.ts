import { inject } from '@angular/core';
import { type Route, Router, type Routes } from '@angular/router';
import { followMailLink } from '#web/account/email-links/follow-link';
import { mailLinkNames } from '#web/account/email-links/mail-link-names';
import { prefetchProjects } from '#web/account/projects/list-ahead';
import { followReferral } from '#web/account/referral/follow-referral';
import { getStaticPagesUrls, pageRoute } from '#web/core/edition/globals';
import { SHOP_TEXTS } from '#web/core/language/texts';
import { deletingInApp } from '#web/core/phone/app-window';
import { cartRoutes } from '#web/shop/cart/cart.routes';
import { PageHost } from '#web/shop/content/pages/page-host';
import { offersEditor, openAhead, openProduct } from './editor-guard';
import { mayLeavePage, mayLeaveTabs } from './leave-guard';
import { resolvePage } from './page-resolver';

const projectLists = [
  { path: `app/${getStaticPagesUrls().PROJECTS_PREVIEW}`, data: { view: 'own' } },
  { path: `app/${getStaticPagesUrls().PROJECT_SHARE}`, data: { view: 'shared' } },
].map((route): Route => ({
  ...route,
  canActivate: [prefetchProjects],
  loadComponent: async () => (await import('#web/account/projects/projects-page')).ProjectsPage,
}));

/** The shop's pages. Each shows its content page, or at least that page's header and footer. */
const shopPages: Routes = [
  ...cartRoutes,
  {
    path: `app/${getStaticPagesUrls().ORDERS_PREVIEW}`,
    loadComponent: async () => (await import('#web/account/orders/orders-page')).OrdersPage,
  },
  ...[pageRoute('ACCOUNT_PREVIEW').slice(1), pageRoute('DELETE_PROFILE').slice(1), deletingInApp].map(
    (path, index): Route => ({
      path,
      data: { deletes: index > 0 },
      loadComponent: async () => (await import('#web/account/profile/my-account-page')).MyAccountPage,
    }),
  ),
  {
    path: pageRoute('NEWSLETTER_UNSUBSCRIBE_PREVIEW').slice(1),
    loadComponent: async () => (await import('#web/account/newsletter/unsubscribe-page')).UnsubscribePage,
  },
  {
    path: pageRoute('NEWSLETTER_SUBSCRIBE').slice(1),
    loadComponent: async () => (await import('#web/account/newsletter/subscribe-page')).SubscribePage,
  },
  ...projectLists,
  ...['', '/:projectId'].map((project): Route => ({
    path: `app/${getStaticPagesUrls().PHOTOS_PREVIEW}${project}`,
    data: { fillsWindow: true },
    loadComponent: async () => (await import('#web/photos/my-photos/my-photos-page')).MyPhotosPage,
  })),
  {
    path: '**',
    component: PageHost,
  },
];

/** The editors take the whole window, without the shop's header and footer. */
const editors: Routes = [
  {
    path: 'pro/:productCode/:projectId',
    canActivate: [openAhead, offersEditor('pro')],
    canDeactivate: [mayLeavePage],
    data: { takesWindow: true },
    loadComponent: async () => (await import('#web/editors/pro/pro-editor')).ProEditor,
  },
  {
    path: 'editor',
    canActivate: [openAhead, offersEditor('editor')],
    canDeactivate: [mayLeaveTabs],
    // The open projects are in the query.
    runGuardsAndResolvers: 'paramsOrQueryParamsChange',
    data: { takesWindow: true },
    loadComponent: async () => (await import('#web/editors/simple/workspace/workspace-page')).WorkspacePage,
  },
  {
    path: 'lite/:productCode/:projectId',
    canActivate: [openAhead, offersEditor('lite')],
    canDeactivate: [mayLeavePage],
    data: { takesWindow: true },
    loadComponent: async () => (await import('#web/editors/instant/instant-editor')).InstantEditor,
  },
  {
    // Prints have their product in the query, because one project has several formats.
    path: 'lite/:projectId',
    canActivate: [openAhead, offersEditor('lite')],
    canDeactivate: [mayLeavePage],
    data: { takesWindow: true },
    loadComponent: async () => (await import('#web/editors/instant/prints/prints-editor')).PrintsEditor,
  },
  {
    path: 'create/easy/:productCode/:projectId',
    // The shop offers this editor wherever it offers the pro editor.
    canActivate: [openAhead, offersEditor('pro')],
    canDeactivate: [mayLeavePage],
    data: { takesWindow: true },
    loadComponent: async () => (await import('#web/editors/easy/easy-editor')).EasyEditor,
  },
  // Older links have values in the path that are now in the query: the one-time code and the product's orientation, or
  // the paper.
  ...[
    ['pro', ':sessionId'],
    ['pro', ':sessionId/:orientation'],
    ['create/easy', ':paperCode'],
  ].map(([editor, more]): Route => ({
    path: `${editor}/:productCode/:projectId/${more}`,
    redirectTo: ({ params, queryParams }) => {
      const { productCode, projectId, ...chosen } = params;
      return inject(Router).createUrlTree([editor, productCode, projectId], {
        queryParams: { ...queryParams, ...chosen },
      });
    },
  })),
];

/** The page that phones open with the QR code of the photo picker. The shop's website links to it without "app". */
const phoneUpload = [pageRoute('UPLOAD_FOTO').slice(1), getStaticPagesUrls().UPLOAD_FOTO].map((path): Route => ({
  path,
  data: { takesWindow: true },
  resolve: { texts: () => inject(SHOP_TEXTS) },
  loadComponent: async () => (await import('#web/photos/phone-upload/foto-upload')).FotoUpload,
}));

/** Previews of finished products, for links in mails and on the customer's pages. */
const previews: Routes = [
  {
    path: 'preview/:productCode/:projectId',
    data: { takesWindow: true },
    loadComponent: async () => (await import('#web/previews/project-preview')).ProjectPreview,
  },
  {
    path: 'threejs/:productCode',
    data: { takesWindow: true },
    loadComponent: async () => (await import('#web/previews/empty-product')).EmptyProduct,
  },
];

/** Targets of the links in the shop's mails. */
const mailLinks: Routes = mailLinkNames.map((link) => ({
  path: `app/${link}`,
  canActivate: [followMailLink(link)],
  children: [],
}));

/** Referral links of customers and partners. */
const referrals: Routes = ['referral', 'partnerreferral'].map((path) => ({
  path: `${path}/:code`,
  canActivate: [followReferral],
  children: [],
}));

/** Older links to screens that some products used to have. These products open in an editor now. */
export const productLinks: Routes = [
  'fotoabzuege/bestellen',
  'photo-prints/order',
  'app/product',
  'design-selector',
].map((screen) => ({
  path: `${screen}/:productCode`,
  data: { namesPaper: /^(fotoabzuege|photo-prints)/.test(screen) },
  canActivate: [openProduct],
  children: [{ path: '**', children: [] }],
}));

/** A page of the shop. The guards also run if only the query changes, because that closes the page's dialogs, too. */
const shopPage: Route = {
  resolve: { pageData: resolvePage },
  canDeactivate: [mayLeavePage],
  runGuardsAndResolvers: 'always',
};

export const routes: Routes = [
  ...editors,
  ...previews,
  ...phoneUpload,
  ...mailLinks,
  ...referrals,
  ...productLinks,
  ...shopPages.map((route): Route => (route.redirectTo ? route : { ...shopPage, ...route })),
];
