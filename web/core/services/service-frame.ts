import { services } from '../edition/environment';

/** For a service's script, in the names that it looks for. */
export interface ServiceMessage {
  /** Without a script, only the visitor's consent is waited for. */
  script?: string;
  values?: Readonly<Record<string, unknown>>;
  /** Added to the end of lists. */
  entries?: Readonly<Record<string, unknown>>;
  /** Texts that the script looks for in hidden elements, by their ids and that of the element around them. */
  elements?: Readonly<Record<string, Readonly<Record<string, string>>>>;
}

type Box = readonly [left: number, top: number, width: number, height: number];

interface Answer {
  readonly height?: number;
  /** Where something floats. */
  readonly floating?: readonly Box[];
  readonly isReady?: true;
  readonly stored?: readonly [key: string, text: string | null];
}

const mostStored = 100_000;
const storageKey = 'servicesData';
/** Around what floats, for its shadow. */
const marginPx = 12;

/** What the scripts store outlives the program. On a phone local storage does so, too. */
const storage = window.desktopBridge ?? {
  loadServicesData: async () => localStorage.getItem(storageKey),
  saveServicesData: async (data: string) => localStorage.setItem(storageKey, data),
};

/** What all frames have stored, by one hand after the other. */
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
 * A frame in which scripts of other services run, as strangers: they see no page, no session and no photo of the
 * program, only what they are told. It is as high as what they show. Where they float, it lies over the whole window, and
 * lets through all clicks beside them.
 */
export class ServiceFrame {
  private readonly frame = document.createElement('iframe');
  /** Answers what the scripts have stored before. */
  private readonly loaded: Promise<string | null>;
  /** Settles when scripts may run in the frame. */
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
      // The visitor's consent is asked for over everything, the rest lies under dialogs.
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

  /** Settles once the visitor has agreed and the script is loading. */
  async tell(message: ServiceMessage): Promise<void> {
    const stored = await this.loaded;
    this.frame.contentWindow?.postMessage({ ...message, ...this.options, stored }, '*');
    await this.ready;
  }
}

let shared: ServiceFrame | undefined;

/** Tells a service that has nothing to show. */
export function tellService(message: ServiceMessage): Promise<void> {
  const { consentManager } = services;
  shared ??= new ServiceFrame(document.body, { consentManager, floats: !!consentManager });
  return shared.tell(message);
}

/** Shows a service in a frame of its own until the end. */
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

/** Ends all scripts and forgets what they have stored, the visitor's consent as well. */
export async function forgetServices(): Promise<void> {
  for (const frame of open) frame.close();
  shared = undefined;
  await (storing = storing.then(() => storage.saveServicesData('{}')));
}
