import { linkedSignal, signal, type WritableSignal } from '@angular/core';
import type { PageStage } from '#web/canvas/page-stage';

/** What the customer sees of the open project, and what is picked or aimed at there. */
export class ProjectView {
  /** The half of the open spread that tools for one page work on. */
  readonly side = signal<'left' | 'right'>('right');
  /** Whether the customer sees one large page or the overview of all pages. */
  readonly mode = signal<'page' | 'overview'>('page');
  /** Zoom of the open page. Returns to 1, which shows the whole page, when the customer changes to the other mode. */
  readonly zoom = linkedSignal({ source: this.mode, computation: () => 1 });
  /** The canvas of the open page, while there is one. */
  readonly stage = signal<PageStage | undefined>(undefined);
  /** Whether the first page is shown with its pictures. Everything else is loaded after that. */
  readonly hasShown = signal(false);
  /** Whether the finished product is shown beside the page. */
  readonly hasPreview = signal(false);
  /** The page over which a photo or a layout is being dragged. */
  readonly aimedPage = signal('');
  /**
   * Whether the customer is picking pages to change several at once. `pages/page-selection.ts` reads the picked ones.
   */
  readonly isPicking = signal(false);
  readonly pickedHalves = signal<ReadonlySet<string>>(new Set());

  /** @param page Id of the open page. */
  constructor(readonly page: WritableSignal<string>) {}
}
