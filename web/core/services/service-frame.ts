import { services } from '../edition/environment';

/** Message for a service's script. Values have the names that the script looks for. */
export interface ServiceMessage {
  /** If missing, the message only waits for the visitor's consent. */
  script?: string;
  values?: Readonly<Record<string, unknown>>;
  /** Values to append to global lists of the script, by the names of the lists. */
  entries?: Readonly<Record<string, unknown>>;
  /** Texts that the script reads from hidden elements, by the id of the parent and the id of the text's element. */
  elements?: Readonly<Record<string, Readonly<Record<string, string>>>>;
}

type Box = readonly [left: number, top: number, width: number, height: number];

interface Answer {
  readonly height?: number;
  /** Areas that floating parts of the service cover. */
  readonly floating?: readonly Box[];
  readonly isReady?: true;
  readonly stored?: readonly [key: string, text: string | null];
}

const mostStored = 100_000;
const storageKey = 'servicesData';
/** Margin around floating parts, for their shadows. */
const marginPx = 12;

/** Keeps the scripts' data after the program closes. On a phone, local storage does that. */
const storage = window.desktopBridge ?? {
  loadServicesData: async () => localStorage.getItem(storageKey),
  saveServicesData: async (data: string) => localStorage.setItem(storageKey, data),
};

/** Runs the writes of all frames one after the other. */
let storing: Promise<void> = Promise.resolve();

function store([key, text]: readonly [string, string | null]): void {
  storing = storing
    .then(async () => {
      const { [key]: _, ...others } = JSON.parse((await storage.loadServicesData()) ?? '{}') as Record<string, string>;
      const data = JSON.stringify(text === null ? others : { ...others, [key]: text });
      if (data.length < mostStored) await storage.saveServicesData(data);
    })
    .catch(() => undefined);
}

const open = new Set<ServiceFrame>();

/**
 * A sandboxed frame for third-party scripts. They have no access to the page, the session or the photos. The frame is
 * as high as its content, or covers the window for floating content and lets all other clicks through.
 */
export class ServiceFrame {
  private readonly frame = document.createElement('iframe');
  /** Resolves to the data that the scripts stored earlier. */
  private readonly loaded: Promise<string | null>;
  /** Resolves when scripts may run in the frame. */
  private readonly ready: Promise<void>;

  constructor(
    place: HTMLElement,
    private readonly options: { readonly consentManager?: string; readonly floats?: boolean } = {},
  ) {
    open.add(this);
    const { frame } = this;
    const { consentManager, floats } = options;
    const stored = storing.then(() => storage.loadServicesData()).catch(() => null);
    this.loaded = new Promise((resolve) => (frame.onload = () => resolve(stored)));
    this.ready = new Promise((resolve) =>
      addEventListener('message', ({ source, data }: MessageEvent<Answer>) => {
        if (source !== frame.contentWindow) return;
        if (data.height !== undefined && !floats) frame.style.height = `${data.height}px`;
        if (data.floating) this.letThrough(data.floating);
        if (data.isReady) resolve();
        if (data.stored) store(data.stored);
      }),
    );
    frame.sandbox.add('allow-scripts', 'allow-forms', 'allow-popups', 'allow-popups-to-escape-sandbox');
    Object.assign(frame.style, { display: 'block', width: '100%', height: '0', border: '0' });
    if (floats) {
      // The consent dialog covers everything. Other services stay below the program's dialogs.
      const zIndex = consentManager ? '1090' : '1029';
      Object.assign(frame.style, { position: 'fixed', inset: '0', height: '100%', zIndex });
      this.letThrough([]);
    }
    frame.title = 'Services';
    frame.src = 'assets/services/frame.html';
    place.append(frame);
  }

  close(): void {
    open.delete(this);
    this.frame.remove();
  }

  private letThrough(floating: readonly Box[]): void {
    const boxes = floating.map(
      ([x, y, width, height]) =>
        `M${x - marginPx} ${y - marginPx}h${width + 2 * marginPx}v${height + 2 * marginPx}h${-width - 2 * marginPx}z`,
    );
    const clipPath = boxes.length ? `path('${boxes.join('')}')` : 'none';
    Object.assign(this.frame.style, { clipPath, pointerEvents: floating.length ? 'auto' : 'none' });
  }

  /** Sends a message to the scripts. Resolves once the visitor has agreed and the script is loading. */
  async tell(message: ServiceMessage): Promise<void> {
    const stored = await this.loaded;
    this.frame.contentWindow?.postMessage({ ...message, ...this.options, stored }, '*');
    await this.ready;
  }
}

let shared: ServiceFrame | undefined;

/** Sends a message to a service that shows nothing. */
export function tellService(message: ServiceMessage): Promise<void> {
  const { consentManager } = services;
  shared ??= new ServiceFrame(document.body, { consentManager, floats: !!consentManager });
  return shared.tell(message);
}

/** Shows a service in a frame of its own until `end` is aborted. */
export async function showService(
  message: ServiceMessage,
  place: HTMLElement,
  floats: boolean,
  end: AbortSignal,
): Promise<void> {
  await tellService({});
  if (end.aborted) return;
  const frame = new ServiceFrame(place, { floats });
  end.addEventListener('abort', () => frame.close());
  await frame.tell(message);
}

/** Stops all scripts and deletes their stored data, including the visitor's consent. */
export async function forgetServices(): Promise<void> {
  for (const frame of open) frame.close();
  shared = undefined;
  await (storing = storing.then(() => storage.saveServicesData('{}')));
}
