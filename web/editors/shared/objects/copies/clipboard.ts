import { Injectable, signal } from '@angular/core';
import type { PhotoRecord } from '#web/document/photo-record';
import type { PageObject } from '#web/document/project';
import type { Style } from './styles';

export interface Copied {
  readonly objects: readonly PageObject[];
  /** What another project has to know to show them. */
  readonly photos: readonly PhotoRecord[];
  /** The page that they lie on already, and how often they were pasted there. */
  readonly pageId: string;
  readonly times: number;
}

/** What the customer copied last. It outlives its project, so that it can be pasted into the next one. */
@Injectable({ providedIn: 'root' })
export class Clipboard {
  readonly copied = signal<Copied | undefined>(undefined);
  readonly text = signal<string | undefined>(undefined);
  readonly style = signal<Style | undefined>(undefined);
  readonly pageStyle = signal<(Style & Pick<Copied, 'photos'>) | undefined>(undefined);
}
