import { Component, effect, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { CmsFile, CmsMedia } from '../pages/page';
import { accessibleNameOf } from '../values/image-address';
import { Link } from './link';
import { Media } from './media';
import { Rotation } from './rotation';

/** One large picture, or several that rotate. They fill the space that the block gives them. */
@Component({
  selector: 'app-slides',
  imports: [Link, Media, TranslatePipe],
  templateUrl: './slides.html',
  styleUrl: './slides.css',
  host: {
    '(pointerenter)': 'rotation.pause()',
    '(pointerleave)': 'rotation.resume()',
    '(focusin)': 'rotation.pause()',
    '(focusout)': 'rotation.resume()',
  },
})
export class Slides {
  readonly photos = input.required<readonly CmsMedia[]>();
  /** Classes of the pictures, such as "object-fit-cover". */
  readonly fitFill = input<string>();
  /** A film that a press on the picture plays. */
  readonly video = input<CmsMedia | null>();
  /** An image on top of each picture. */
  readonly mask = input<CmsFile | null>();
  readonly priority = input(false);
  readonly sizes = input('100vw');
  /** Removes the links of the pictures from the tab order, because the block's buttons lead to the same address. */
  readonly isNextToButtons = input(false);

  protected readonly nameOf = accessibleNameOf;

  protected readonly rotation = new Rotation();

  constructor() {
    effect(() => this.rotation.start(this.photos().length));
  }
}
