import { Injectable } from '@angular/core';
import { keptForCustomer } from '#web/api/session/kept-for-customer';
import type { PhotoRecord } from '#web/document/photo-record';
import type { PageObject, Photo, Text } from '#web/document/project';

export type TextStyle = Pick<
  Text,
  | 'fontFamily'
  | 'fontSize'
  | 'fontWeight'
  | 'fontStyle'
  | 'textAlign'
  | 'fill'
  | 'backgroundColor'
  | 'opacity'
  | 'textEffects'
>;
export type PhotoStyle = Pick<
  Photo,
  | 'stroke'
  | 'borderWidth'
  | 'roundCorners'
  | 'opacity'
  | 'maskImage'
  | 'frameOverlayImage'
  | 'frameOrientations'
  | 'isDressedByDesign'
  | 'filters'
>;

/** The look of texts and photos, without their content. */
export interface Style {
  readonly text?: TextStyle;
  readonly photo?: PhotoStyle;
  /** The backgrounds, overlays and stickers of a page. */
  readonly ornaments?: readonly PageObject[];
}

export interface Copied {
  readonly objects: readonly PageObject[];
  /** Photos that another project needs in order to show the objects. */
  readonly photos: readonly PhotoRecord[];
  /** The page that the objects lie on already, and how often they were pasted there. */
  readonly pageId: string;
  readonly times: number;
}

/** Data type that identifies copied objects in the system's clipboard. */
const MARK = 'application/x-copied-objects';

/** What the customer copied last. Survives a change of project, so that it can be pasted into the next one. */
@Injectable({ providedIn: 'root' })
export class Clipboard {
  readonly copied = keptForCustomer<Copied | undefined>(undefined);
  readonly text = keptForCustomer<string | undefined>(undefined);
  readonly style = keptForCustomer<Style | undefined>(undefined);
  readonly pageStyle = keptForCustomer<(Style & Pick<Copied, 'photos'>) | undefined>(undefined);
  private mark = '';

  /**
   * Keeps copied objects, and leaves a mark in the system's clipboard, which tells later whether they are what was
   * copied last in any program.
   */
  copy(copied: Copied): void {
    this.copied.set(copied);
    this.mark = crypto.randomUUID();
    tellSystem(MARK, this.mark);
  }

  /** Copies the words of a text, which can also be pasted into other programs. */
  copyWords(words: string): void {
    this.text.set(words);
    tellSystem('text/plain', words);
  }

  /** The pasted text, if it was copied after any objects, here or in another program. */
  pastedWords({ clipboardData }: ClipboardEvent): string {
    const mark = clipboardData?.getData(MARK);
    if (!clipboardData || (mark && mark === this.mark)) return '';
    return clipboardData
      .getData('text/plain')
      .replace(/[^\S\n]+/g, ' ')
      .replace(/ ?\n\s*/g, '\n')
      .trim();
  }
}

function tellSystem(type: string, copied: string): void {
  const tell = (event: ClipboardEvent) => {
    event.clipboardData?.setData(type, copied);
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  addEventListener('copy', tell, { capture: true });
  document.execCommand('copy');
  removeEventListener('copy', tell, { capture: true });
}
