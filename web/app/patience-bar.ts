/*
 * Draws a bar from the state that `askAgain` shares with the whole program, and passes a click on
 * its button back there. The component keeps no state of its own.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { askAgain } from '#web/api/ask-again';

/** Shown on every screen while something is late and being requested again. */
@Component({
  selector: 'app-patience-bar',
  imports: [TranslatePipe],
  template: `
    @if (isWaiting()) {
      <div role="status">
        <span class="spinner-border spinner-border-sm" aria-hidden="true"></span>
        <span>
          @for (what of waitingFor(); track what) {
            <b>{{ what | translate }}</b>{{ $last ? ': ' : ', ' }}
          }
          {{ 'web.shop_takes_longer' | translate }}
        </span>
        <button type="button" class="btn btn-light btn-sm" (click)="tryNow()">
          {{ 'web.shop_try_now' | translate }}
        </button>
      </div>
    }
  `,
  styles: `
    div {
      position: fixed;
      bottom: 1rem;
      left: 50%;
      translate: -50%;
      z-index: 1090;
      display: flex;
      align-items: center;
      gap: 0.75rem;
      width: max-content;
      max-width: calc(100vw - 2rem);
      padding: 0.5rem 0.5rem 0.5rem 1rem;
      background: var(--paper);
      border-radius: var(--r-control);
      box-shadow: var(--sh-lift);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PatienceBar {
  protected readonly isWaiting = askAgain.isWaiting;
  /**
   * The entries are translation keys, listed before the general text: two of them read "A, B: ",
   * and an empty list leaves only that text. Each key is also its own identity for `track`, so
   * they should differ.
   */
  protected readonly waitingFor = askAgain.waitingFor;
  /**
   * The template calls this on the component, so the function can't rely on `askAgain` as its
   * `this`.
   */
  protected readonly tryNow = askAgain.tryNow;
}
