import { Injectable, signal } from '@angular/core';
import type { Text } from '#web/document/project';

/** State of the text tools while a project is open. */
@Injectable()
export class TextWork {
  /** Set while a text is open in the dialog, so that all changes to it are one step. */
  undoGroup?: object;
  /** The style for new texts, taken from the text that was styled last. */
  readonly look = signal<Partial<Pick<Text, 'fontFamily' | 'fontSize' | 'fill'>>>({});
}
