/** Addresses of the payment providers' libraries. The page may only run scripts from the same folders. */
export interface PaymentLibraries {
  dropIn: string;
  dropInStyle: string;
  card: string;
  paypal: string;
  /** Space-separated hosts from which the libraries load more scripts, frames and data. */
  hosts: string;
}

/** Stage programs use the providers' test environment. */
export function publishedLibraries(isStage: boolean): PaymentLibraries {
  const dropIn = `https://checkoutshopper-${isStage ? 'test' : 'live'}.adyen.com/checkoutshopper/sdk/5.55.0`;
  return {
    dropIn: `${dropIn}/adyen.js`,
    dropInStyle: `${dropIn}/adyen.css`,
    card: 'https://js.stripe.com/v3',
    paypal: 'https://www.paypal.com/sdk/js',
    hosts: [
      ...['https://*.adyen.com', 'https://pay.google.com', 'https://*.klarnacdn.net'],
      ...['https://*.stripe.com', 'https://*.stripe.network', 'https://*.paypal.com', 'https://*.paypalobjects.com'],
    ].join(' '),
  };
}

/** The local shop also simulates the payment providers. */
export const localLibraries = (shop: string): PaymentLibraries => ({
  dropIn: `${shop}/payment/drop-in.js`,
  dropInStyle: `${shop}/payment/payment.css`,
  card: `${shop}/payment/card.js`,
  paypal: `${shop}/payment/paypal.js`,
  hosts: '',
});

/** Returns all folders and hosts that the libraries need, as sources for a content security policy. */
export const sourcesOf = ({ hosts, ...libraries }: PaymentLibraries): string =>
  [...new Set([...Object.values(libraries).map((address) => address.slice(0, address.lastIndexOf('/') + 1)), hosts])]
    .join(' ')
    .trim();
