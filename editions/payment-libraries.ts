/** What the payment providers publish for the page. Each is a whole address; the page may run only scripts beside them. */
export interface PaymentLibraries {
  dropIn: string;
  dropInStyle: string;
  card: string;
  paypal: string;
  /** Where the libraries get further scripts, frames and answers, with blanks between. */
  hosts: string;
}

/** Stage programs pay with money that isn't real. */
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

/** The local shop is a payment provider, too. */
export const localLibraries = (shop: string): PaymentLibraries => ({
  dropIn: `${shop}/payment/drop-in.js`,
  dropInStyle: `${shop}/payment/payment.css`,
  card: `${shop}/payment/card.js`,
  paypal: `${shop}/payment/paypal.js`,
  hosts: '',
});

/** All that the libraries need, as a policy for the page names it: their folders and their other hosts. */
export const sourcesOf = ({ hosts, ...libraries }: PaymentLibraries): string =>
  [...new Set([...Object.values(libraries).map((address) => address.slice(0, address.lastIndexOf('/') + 1)), hosts])]
    .join(' ')
    .trim();
