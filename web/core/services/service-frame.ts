import { services } from '../edition/environment';

/** For a service's script, in the names that it looks for. */
export interface ServiceMessage {
  /** Without one, only the visitor's consent is waited for. */
  script?: string;
  values?: Readonly<Record<string, unknown>>;
  /** Added to the end of lists. */
  entries?: Readonly<Record<string, unknown>>;
}

interface Answer {
  readonly height?: number;
  /** Where something floats: its distances from the window's top, right, bottom and left edge. */
  readonly floating?: readonly number[];
  readonly isReady?: true;
  readonly stored?: string;
}

const mostStored = 100_000;
const storageKey = 'servicesData';

/** What the scripts store outlives the program. On a phone local storage does so, too. */
const storage = window.desktopBridge ?? {
  loadServicesData: async () => localStorage.getItem(storageKey),
  saveServicesData: async (data: string) => localStorage.setItem(storageKey, data),
};

/**
 * A frame in which scripts of other services run, as strangers: they see no page, no session and no photo of the
 * program, only what they are told. It is as high as what they show; with a consent manager, which floats, it lies over
 * the whole window, and lets through all clicks beside what floats.
 */
export class ServiceFrame {
  private readonly frame = document.createElement('iframe');
  /** Answers what the scripts have stored before. */
  private readonly loaded: Promise<string | null>;
  /** Their scripts may run. */
  private readonly ready: Promise<void>;

  constructor(
    place: HTMLElement,
    private readonly consentManager?: string,
  ) {
    const { frame } = this;
    const stored = storage.loadServicesData().catch(() => null);
    this.loaded = new Promise((resolve) => (frame.onload = () => resolve(stored)));
    this.ready = new Promise((resolve) =>
      addEventListener('message', ({ source, data }: MessageEvent<Answer>) => {
        if (source !== frame.contentWindow) return;
        if (data.height !== undefined && !consentManager) frame.style.height = `${data.height}px`;
        if (data.floating) this.letThrough(data.floating);
        if (data.isReady) resolve();
        if (data.stored && data.stored.length < mostStored) void storage.saveServicesData(data.stored);
      }),
    );
    frame.sandbox.add('allow-scripts', 'allow-forms', 'allow-popups', 'allow-popups-to-escape-sandbox');
    Object.assign(frame.style, { display: 'block', width: '100%', height: '0', border: '0' });
    if (consentManager) {
      Object.assign(frame.style, { position: 'fixed', inset: '0', height: '100%', zIndex: '1090' });
      this.letThrough([]);
    }
    frame.title = 'Services';
    frame.src = 'assets/services/frame.html';
    place.append(frame);
  }

  close(): void {
    this.frame.remove();
  }

  private letThrough(floating: readonly number[]): void {
    const clipPath = floating.length ? `inset(${floating.map((inset) => `${inset}px`).join(' ')})` : 'none';
    Object.assign(this.frame.style, { clipPath, pointerEvents: floating.length ? 'auto' : 'none' });
  }

  /** Settles once the visitor has agreed and the script is loading. */
  async tell(message: ServiceMessage): Promise<void> {
    const stored = await this.loaded;
    this.frame.contentWindow?.postMessage({ ...message, consentManager: this.consentManager, stored }, '*');
    await this.ready;
  }
}

let shared: ServiceFrame | undefined;

/** Tells a service that has nothing to show. */
export function tellService(message: ServiceMessage): Promise<void> {
  shared ??= new ServiceFrame(document.body, services.consentManager);
  return shared.tell(message);
}

/** Ends all scripts and forgets what they have stored, the visitor's consent as well. */
export async function forgetServices(): Promise<void> {
  shared?.close();
  shared = undefined;
  await storage.saveServicesData('{}');
}
