/** What a phone's app offers the page that it shows. Its plugins stand behind this, so that the page knows none of them. */
export interface PhoneShell {
  readonly platform: 'ios' | 'android';
  /** Shown for a while at the lower edge. */
  showToast(text: string): void;
  /** One state on iOS; on Android those of the photos' places and of the storage. */
  photoPermissions(): Promise<readonly PermissionState[]>;
  requestPhotoPermissions(): Promise<readonly PermissionState[]>;
  pickImages(): Promise<readonly PickedImage[]>;
  /** Draws behind the system's bars on Android, in that colour, and keeps the page below the status bar. */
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
  /** Type of the picture: "image/jpeg". */
  type: string;
  /** Base64, or a whole data address. */
  data: string;
}

/** The browser inside the app, which shows payment pages. */
export interface PhoneBrowser {
  open(options: PhoneBrowserOptions): Promise<void>;
  close(): Promise<void>;
  onAddress(listener: (url: string) => void): void;
  /** Is told of the last address. */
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
  /** What payment sheets of the system need. */
  allowsPaymentSheets?: boolean;
}

declare global {
  interface Window {
    phoneShell?: PhoneShell;
  }
}
