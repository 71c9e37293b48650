/*
 * Draws the buttons of an older block in a row. `buttonsOf` converts the raw records, and `shown`
 * keeps those that have a picture or an action that `CtaActions` knows. If none is left, the host
 * element is hidden, so that it takes no space in the block around it.
 */
import { Component, computed, inject, input } from '@angular/core';
import { CtaActions } from '../cta/actions';
import type { OneOrMany } from '../pages/page';
import { Cta } from '../parts/cta';
import { Link } from '../parts/link';
import { Media } from '../parts/media';
import { OlderNote } from './note';
import { buttonsOf, type Entry, type OlderButton } from './record';

/** The buttons of an older block, each with an optional note below it. */
@Component({
  selector: 'app-older-buttons',
  imports: [Cta, Link, Media, OlderNote],
  template: `
    @for (cta of shown(); track $index) {
      <div>
        @if (cta.picture) {
          <a class="picture" [appLink]="cta.link" [attr.aria-label]="cta.picture.alternativeText || cta.text">
            <app-media [slide]="cta.picture" fitFill="object-fit-contain" sizes="120px" />
          </a>
        }
        @if (!cta.picture || cta.action) {
          <app-cta [cta]="cta" [btnClass]="$index ? 'btn btn-outline-secondary' : 'btn btn-primary'" />
        }
        @if (cta.note) {
          <app-older-note [note]="cta.note" />
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 0.75rem;
      position: relative;
      z-index: 2;
    }
    :host(.none) {
      display: none;
    }
    .picture {
      display: block;
      width: 120px;
      height: 60px;
    }
  `,
  host: { '[class.none]': '!shown().length' },
})
export class OlderButtons {
  private readonly actions = inject(CtaActions);
  /**
   * One record, a list or nothing, exactly as it is in the content. Parents needn't convert it.
   */
  readonly buttons = input<OneOrMany<Entry<OlderButton>>>();
  /**
   * The filter comes before the template counts the buttons. If the first record is dropped, the
   * second one has index 0 and gets the primary style.
   */
  protected readonly shown = computed(() =>
    buttonsOf(this.buttons()).filter((button) => button.picture || this.actions.kindOf(button)),
  );
}
