import { inject } from '@angular/core';
import { type CanActivateFn, type CanMatchFn, Router, type Routes } from '@angular/router';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { edition } from '#web/core/edition/environment';
import { getStaticPagesUrls, pageRoute } from '#web/core/edition/globals';
import { orderUnderWay, readReturn } from '#web/shop/payment/payment-return';

const cart = `app/${getStaticPagesUrls().CART_PREVIEW}`;
const loadCart = async () => (await import('./cart-page')).CartPage;
const loadPaymentReturn = async () => (await import('./payment-return-page')).PaymentReturnPage;
const loadPayment = async () => (await import('./payment-page/payment-page')).PaymentPage;
const loadThankYou = async () => (await import('./thank-you/thank-you-page')).ThankYouPage;
const loadRating = async () => (await import('./thank-you/rate-us-page')).RateUsPage;

const payment = ['zahlung', 'checkout'];
const thanks = ['thank-you', 'danke', 'merci', 'bedankt', 'grazie', 'tak', 'tack', 'gracias'];

/** Whether a customer comes from a bank's page. */
const isPaymentReturn: CanMatchFn = () =>
  readReturn(String(inject(Router).currentNavigation()?.extractedUrl ?? '')) !== null;

/** Redirects to the cart's own address and takes over the session of the editor that opened it. */
const enterCart: CanActivateFn = async ({ params, queryParams }) => {
  const router = inject(Router);
  const customer = inject(UserSessionService);
  const code = params['sessionID'] as string | undefined;
  if (code && code !== customer.user()?.SSO_ID) await customer.takeOver(code);
  return router.createUrlTree([`/${cart}`], { queryParams });
};

/**
 * Only lets customers see the thank-you page of their own orders. An order that was just placed isn't checked with the
 * shop.
 */
const isOrdered: CanActivateFn = async ({ params }) => {
  const [router, orderNo] = [inject(Router), String(params['orderNo'])];
  if (orderNo === orderUnderWay()) return true;
  const reply = await inject(DataService).getOrderDetails({ orderid: orderNo });
  const isThere = reply.success ? reply.data.length > 0 : reply.reason !== 'refused';
  return isThere || router.parseUrl(`/${cart}`);
};

/**
 * Routes of the cart and of the pages after an order, in all languages, because links in e-mails may be in another
 * language.
 */
export const cartRoutes: Routes = [
  { path: cart, canMatch: [isPaymentReturn], data: { page: `/${cart}` }, loadComponent: loadPaymentReturn },
  {
    path: cart,
    // The content page for an empty cart.
    data: { page: `/${cart}` },
    loadComponent: loadCart,
    ...(edition.hasPaymentPage && { children: payment.map((path) => ({ path, loadComponent: loadPayment })) }),
  },
  // Without an order number there is no thank-you page, and most editions have the payment in the cart itself.
  ...[...(edition.hasPaymentPage ? [] : payment), ...thanks].map((word) => ({
    path: `${cart}/${word}`,
    redirectTo: cart,
    pathMatch: 'full' as const,
  })),
  ...thanks.map((word) => ({
    path: `${cart}/${word}/:orderNo`,
    // The content page has only one address, in the customer's language.
    data: { page: pageRoute('THANKYOU_PREVIEW') },
    canActivate: [isOrdered],
    loadComponent: loadThankYou,
  })),
  ...['rate-us', 'bewerte-uns'].map((word) => ({
    path: `${cart}/${word}`,
    data: { page: pageRoute('THANKYOU_RATING') },
    loadComponent: loadRating,
  })),
  // The addresses under which editors open the cart, with or without a session, and any other address below the cart.
  ...[
    ...['app/mycart', 'app/mycart/:sessionID', 'mycart/:sessionID', `${cart}/:sessionID`],
    ...[':level1/:level2', ':level1/:level2/:level3', ':level1/:level2/:level3/:level4'].map(
      (levels) => `${cart}/${levels}`,
    ),
  ].map((path) => ({ path, canActivate: [enterCart], children: [] })),
];
