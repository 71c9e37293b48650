import { routeAddress } from './routes';

/** Where each edition has its cart; the others call it "warenkorb". */
const cartSlugs: Readonly<Record<string, string>> = {
  nrabe: 'winkelwagen',
  nranl: 'winkelwagen',
  nradk: 'varekurv',
  nraes: 'carro-de-compras',
  nrafr: 'panier',
  nraie: 'cart',
  nrauk: 'cart',
  nrait: 'carrello',
  nrase: 'varukorg',
};

/**
 * The cart's address when a payment provider sends the customer back with a result, which the cart then completes.
 * Undefined for every other address, so for the cart itself.
 */
export function paymentReturn(target: string, appUrl: string, oemCode: string): string | undefined {
  if (!URL.canParse(target) || new URL(target).origin === appUrl) return undefined;
  const result = new URL(target).searchParams.get('redirectResult');
  if (result === null) return undefined;
  const slug = cartSlugs[oemCode.replaceAll('-', '').toLowerCase()] ?? 'warenkorb';
  return routeAddress(appUrl, `/app/${slug}?redirectResult=${encodeURIComponent(result)}`);
}
