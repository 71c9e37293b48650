import { EnvironmentConfig } from '#web/core/edition/environment';
import { loadScript, loadStyle } from '#web/core/load-once';

/** The parts of the providers' published libraries that the shop uses. */
export interface DropIn {
  mount(target: HTMLElement): DropIn;
  unmount(): void;
  handleAction(action: object): void;
  setStatus(status: 'ready' | 'loading', options?: { message?: string }): void;
}
type DropInState = { readonly data: Readonly<Record<string, unknown>> };

export interface DropInOptions {
  readonly locale: string;
  readonly environment: string;
  readonly originKey: string;
  readonly paymentMethodsResponse: object;
  readonly amount: { readonly value: number; readonly currency: string };
  readonly paymentMethodsConfiguration: object;
  onSubmit(state: DropInState, dropIn: DropIn): void;
  onAdditionalDetails(state: DropInState, dropIn: DropIn): void;
}

interface Checkout {
  create(kind: 'dropin'): DropIn;
}

export interface CardField {
  mount(target: HTMLElement): void;
  destroy(): void;
}
interface CardError {
  readonly error?: { readonly message: string };
}
export interface CardLibrary {
  elements(): { create(kind: 'card'): CardField };
  createToken(
    card: CardField,
    more: { name: string },
  ): Promise<CardError & { token?: { id: string; card: { id: string } } }>;
  createPaymentMethod(method: object): Promise<CardError & { paymentMethod?: Readonly<Record<string, unknown>> }>;
  confirmCardPayment(
    secret: string,
    method: object,
  ): Promise<CardError & { paymentIntent?: { id: string; next_action: unknown } }>;
}

export interface PaypalOrder {
  readonly status: string;
  readonly purchase_units: readonly { payments: { authorizations?: { id: string }[]; captures?: { id: string }[] } }[];
}
export interface PaypalOptions {
  readonly style: object;
  onClick(data: object, actions: { resolve(): void; reject(): void }): unknown;
  createOrder(data: object, actions: { order: { create(order: object): Promise<string> } }): Promise<string>;
  onApprove(
    data: Readonly<Record<string, unknown>>,
    actions: { order: { authorize(): Promise<PaypalOrder> } },
  ): unknown;
  onCancel(): void;
  onError(error: unknown): void;
}

declare global {
  interface Window {
    AdyenCheckout?: ((options: DropInOptions) => Promise<Checkout>) & (new (options: DropInOptions) => Checkout);
    Stripe?: (key: string) => CardLibrary;
    paypal?: {
      Buttons(options: PaypalOptions): { render(target: HTMLElement): Promise<void>; close(): Promise<void> };
    };
  }
}

const { dropIn, dropInStyle, card, paypal } = EnvironmentConfig.PAYMENT_LIBRARIES;

export async function openDropIn(options: DropInOptions): Promise<DropIn> {
  await Promise.all([loadScript(dropIn), loadStyle(dropInStyle)]);
  const checkout = await startCheckout(window.AdyenCheckout!, options);
  return checkout.create('dropin');
}

/**
 * Starts the provider's library. Editions use two versions of it: the older one is a class, the newer one an
 * asynchronous function.
 */
export function startCheckout(
  library: NonNullable<Window['AdyenCheckout']>,
  options: DropInOptions,
): Promise<Checkout> | Checkout {
  try {
    return library(options);
  } catch {
    return new library(options);
  }
}

export async function openCardLibrary(key: string): Promise<CardLibrary> {
  await loadScript(card);
  return window.Stripe!(key);
}

/** Loads PayPal's buttons. Their settings are part of the library's address. */
export async function openPaypal(clientId: string, currency: string, intent: string, options: PaypalOptions) {
  const asked = new URLSearchParams({ 'client-id': clientId, currency, intent, commit: 'true' });
  await loadScript(`${paypal}?${asked.toString()}`);
  return window.paypal!.Buttons(options);
}
