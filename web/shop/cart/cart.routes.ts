import type { Route, Routes } from '@angular/router';
import { edition } from '#web/core/edition/environment';
import { getStaticPagesUrls } from '#web/core/edition/globals';

const cart = `app/${getStaticPagesUrls().CART_PREVIEW}`;
/** The cart. Whatever its address, it has one content page: what an empty cart has to say. */
const cartPage: Route = {
  data: { page: `/${cart}` },
  loadComponent: async () => (await import('./cart-page')).CartPage,
};
const loadPayment = async () => (await import('./payment-page/payment-page')).PaymentPage;
const loadThankYou = async () => (await import('./thank-you/thank-you-page')).ThankYouPage;
const loadRating = async () => (await import('./thank-you/rate-us-page')).RateUsPage;

const payment = ['zahlung', 'checkout'];
const thanks = ['thank-you', 'danke', 'merci', 'bedankt', 'grazie', 'tak', 'tack', 'gracias'];

/** The cart and what follows an order, in every language's words: links of mails may be in another one. */
export const cartRoutes: Routes = [
  {
    ...cartPage,
    path: cart,
    ...(edition.hasPaymentPage && { children: payment.map((path) => ({ path, loadComponent: loadPayment })) }),
  },
  // There are no thanks without an order, and most editions are paid in the cart itself.
  ...[...(edition.hasPaymentPage ? [] : payment), ...thanks].map((word) => ({
    path: `${cart}/${word}`,
    redirectTo: cart,
    pathMatch: 'full' as const,
  })),
  ...thanks.map((word) => ({ path: `${cart}/${word}/:orderNo`, loadComponent: loadThankYou })),
  ...['rate-us', 'bewerte-uns'].map((word) => ({ path: `${cart}/${word}`, loadComponent: loadRating })),
  ...[':level1/:level2', ':level1/:level2/:level3', ':level1/:level2/:level3/:level4'].map((levels) => ({
    ...cartPage,
    path: `${cart}/${levels}`,
  })),
  // The editors' own ways into the cart, with or without their session.
  ...['app/mycart', 'app/mycart/:sessionID', 'mycart/:sessionID', `${cart}/:sessionID`].map((path) => ({
    ...cartPage,
    path,
  })),
];
