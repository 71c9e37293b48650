import { services } from '../edition/environment';

/** For a service's script, in the names that it looks for. */
export interface ServiceMessage {
  /** Without one, only the visitor's consent is waited for. */
  script?: string;
  values?: Readonly<Record<string, unknown>>;
  /** Added to the end of lists. */
  entries?: Readonly<Record<string, unknown>>;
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
 * program, only what they are told. It is as high as what they show.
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
      addEventListener(
        'message',
        ({ source, data }: MessageEvent<{ height?: number; isReady?: true; stored?: string }>) => {
          if (source !== frame.contentWindow) return;
          if (data.height !== undefined) frame.style.height = `${data.height}px`;
          if (data.isReady) resolve();
          if (data.stored && data.stored.length < mostStored) void storage.saveServicesData(data.stored);
        },
      ),
    );
    frame.sandbox.add('allow-scripts', 'allow-forms', 'allow-popups', 'allow-popups-to-escape-sandbox');
    Object.assign(frame.style, { display: 'block', width: '100%', height: '0', border: '0' });
    frame.title = 'Services';
    frame.src = 'assets/services/frame.html';
    place.append(frame);
  }

  /** Settles once the visitor has agreed and the script is loading. */
  async tell(message: ServiceMessage): Promise<void> {
    const stored = await this.loaded;
    this.frame.contentWindow?.postMessage({ ...message, consentManager: this.consentManager, stored }, '*');
    await this.ready;
  }
}

let shared: ServiceFrame | undefined;

/** Tells a service that has nothing to show. The question for consent stands at the lower edge of the window. */
export function tellService(message: ServiceMessage): Promise<void> {
  if (!shared) {
    const place = document.createElement('div');
    Object.assign(place.style, { position: 'fixed', inset: 'auto 0 0', zIndex: '1090' });
    document.body.append(place);
    shared = new ServiceFrame(place, services.consentManager);
  }
  return shared.tell(message);
}
