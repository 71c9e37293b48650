import type { PermissionState, PhoneBrowserOptions, PickedImage } from './phone-shell';

/** Whether photos may be read, or whether asking for permission makes sense. */
export function photoAccess(states: readonly PermissionState[]): 'allowed' | 'askable' | 'refused' {
  if (states.some((state) => state === 'granted' || state === 'limited')) return 'allowed';
  return states.some((state) => state.startsWith('prompt')) ? 'askable' : 'refused';
}

/** Whether a file input with this `accept` attribute takes only pictures. */
export const choosesPhotos = (accept: string): boolean => /\.jpe?g|image\//i.test(accept) && !/\.pdf/i.test(accept);

export function pickedFile({ name, type, data }: PickedImage): File {
  const bytes = atob(data.slice(data.indexOf(',') + 1));
  return new File([Uint8Array.from(bytes, (character) => character.charCodeAt(0))], name, { type });
}

/** Where the back button of a phone leads. */
export function backStep(route: string, canGoBack: boolean, previousUrl?: string): 'exit' | 'previous' | 'up' {
  if (route.replace(/[?#].*/, '') === '/') return 'exit';
  // The cart would redirect the customer at once.
  return canGoBack && previousUrl && !/mycart|redirectResult/.test(previousUrl) ? 'previous' : 'up';
}

/** The parent of a page of the shop. For all other pages, the home page. */
export const parentPage = (route: string): string => /^\/app\/.+(?=\/)/.exec(route.replace(/[?#].*/, ''))?.[0] ?? '/';

/** The result in an address that the payment browser visits, with its key in local storage. */
export function leftBy(address: string, isTransfer = false): { key: string; value: string } | undefined {
  if (!URL.canParse(address)) return undefined;
  const { searchParams } = new URL(address);
  if (searchParams.has('redirectResult')) return { key: 'MOBILEAPP_REDIRECTURL', value: address };
  const hasLeft = isTransfer && !address.includes('transfer');
  const flag = searchParams.get('isMigratedFromOld') ?? (hasLeft ? 'true' : null);
  return flag === null ? undefined : { key: 'isMigratedFromOld', value: flag || 'true' };
}

export interface WebViewRequest {
  url: string;
  title?: string;
  method?: string;
  /** Form fields to send to the payment provider. */
  data?: Readonly<Record<string, string>>;
  paymentMethodType?: string;
  /** Opens the old shop to transfer an account. The transfer has ended when an address doesn't contain "transfer". */
  isTransfer?: boolean;
}

export function browserOptions(request: WebViewRequest): PhoneBrowserOptions {
  const { url, title, method, data, paymentMethodType } = request;
  return {
    url,
    title: title || url,
    toolbar: 'compact',
    hasSafeBottomMargin: true,
    ...(method === 'POST' &&
      data && {
        method,
        headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
        body: new URLSearchParams(data).toString(),
      }),
    ...(paymentMethodType === 'googlepay' && { allowsPaymentSheets: true }),
  };
}
