/*
 * Draws the note of a button as a link if it has one, and otherwise as plain text, in the note's
 * own colour.
 */
import { Component, input } from '@angular/core';
import { Link } from '../parts/link';
import type { ButtonWithNote } from './record';

/** The note below a button, with an optional link. */
@Component({
  selector: 'app-older-note',
  imports: [Link],
  template: `
    @if (note().link) {
      <a [appLink]="note().link" [style.color]="note().colour">{{ note().text }}</a>
    } @else {
      <span [style.color]="note().colour">{{ note().text }}</span>
    }
  `,
  styles: `
    :host {
      display: block;
      margin-top: 0.375rem;
      font-size: var(--t-sm);
      text-align: center;
    }
  `,
})
export class OlderNote {
  /**
   * Must not be null. A button without a note has null there, so parents check it before they
   * create this component.
   */
  readonly note = input.required<NonNullable<ButtonWithNote['note']>>();
}
