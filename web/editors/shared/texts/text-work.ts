import { Injectable, signal } from '@angular/core';
import type { Text } from '#web/document/project';

/** What tools for texts keep in mind while a project is open. */
@Injectable()
export class TextWork {
  /** While a text is open in its dialog, all changes to it are one step. */
  bout?: object;
  /** How a new text begins: like the one that was styled last. */
  readonly look = signal<Partial<Pick<Text, 'fontFamily' | 'fontSize' | 'fill'>>>({});
}
