/** What the phone app offers the page. Hides the app's plugins from the page. */
export interface PhoneShell {
  readonly platform: 'ios' | 'android';
  /** Shows a short message at the bottom of the screen. */
  showToast(text: string): void;
  /** One state on iOS. On Android, the states for photos and for storage. */
  photoPermissions(): Promise<readonly PermissionState[]>;
  requestPhotoPermissions(): Promise<readonly PermissionState[]>;
  pickImages(): Promise<readonly PickedImage[]>;
  /** Draws behind the system bars on Android, in this colour, and keeps the page below the status bar. */
  settleBars(colour: string): Promise<void>;
  onBackButton(listener: (canGoBack: boolean) => void): void;
  exit(): void;
  browser: PhoneBrowser;
  lockOrientation(orientation: 'portrait-primary'): Promise<void>;
  unlockOrientation(): Promise<void>;
}

export type PermissionState = 'granted' | 'limited' | 'denied' | 'prompt' | 'prompt-with-rationale';

export interface PickedImage {
  name: string;
  /** MIME type: "image/jpeg". */
  type: string;
  /** Base64 or a complete data URL. */
  data: string;
}

/** The browser inside the app, which shows payment pages. */
export interface PhoneBrowser {
  open(options: PhoneBrowserOptions): Promise<void>;
  close(): Promise<void>;
  onAddress(listener: (url: string) => void): void;
  /** The listener gets the last address. */
  onClosed(listener: (url: string) => void): void;
  removeAllListeners(): void;
}

export interface PhoneBrowserOptions {
  url: string;
  title: string;
  toolbar: 'compact';
  hasSafeBottomMargin: true;
  method?: 'POST';
  headers?: Readonly<Record<string, string>>;
  body?: string;
  /** Required for the payment sheets of the system. */
  allowsPaymentSheets?: boolean;
}

declare global {
  interface Window {
    phoneShell?: PhoneShell;
  }
}
