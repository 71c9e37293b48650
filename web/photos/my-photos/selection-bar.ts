/*
 * Draws a bar of buttons whose state comes entirely from its inputs. A click either runs an action
 * directly on the given photos or emits an event that the parent has to carry out; the bar itself
 * changes no ticks and opens no page. Each part appears on its own condition: the number of ticks
 * controls the clear button, while the list of photos controls the actions. While more photos are
 * being ticked, the buttons are marked with `aria-disabled` rather than `disabled`, which keeps
 * them focusable.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import type { PhotoRecord } from '#web/document/photo-record';
import type { PhotoAction } from './photo-actions';
import { PhotoTasks } from './photo-tasks';

/** Actions for the ticked photos, and the button to continue with the photos that are set aside for a product. */
@Component({
  selector: 'app-selection-bar',
  imports: [Hint, Icon, TranslatePipe],
  template: `
    @if (tickedCount()) {
      <button
        type="button"
        class="btn btn-light btn-sm fw-semibold flush-start"
        [title]="'web.myphotos_clear_selected_title_tooltip' | translate"
        [attr.aria-disabled]="isTicking()"
        [attr.aria-busy]="isTicking()"
        (click)="cleared.emit()"
      >
        <lib-icon name="x" />
        <span>
          <b class="num">{{ tickedCount() }}</b>
          {{ 'web.myphotos_photo_selected_title' | translate: { d: tickedCount() } }}
        </span>
      </button>
      <span class="vr"></span>
    }
    @if (photos().length) {
      @for (action of actions(); track action.id) {
        <button
          type="button"
          class="btn btn-light btn-sm"
          [class.is-minor]="$index >= ALWAYS_NAMED"
          [class.is-rare]="$index >= OFTEN_NAMED"
          [appHint]="action.text | translate"
          [attr.aria-disabled]="isTicking()"
          (click)="action.run(tasks, photos())"
        >
          <lib-icon [name]="action.icon" /><span class="wide">{{ action.short ?? action.text | translate }}</span>
        </button>
      }
    }
    <span class="me-auto"></span>
    @if (mayKeep()) {
      @let keep = 'web.myphotos_top_sec_set_as_permanent_cta_txt' | translate;
      <button
        type="button"
        class="btn btn-outline-secondary btn-sm"
        [appHint]="keep"
        [attr.aria-disabled]="isTicking()"
        (click)="kept.emit()"
      >
        <lib-icon name="bookmark-plus" /><span class="keep">{{ keep }}</span>
      </button>
    }
    @if (keptCount(); as count) {
      <button
        type="button"
        class="btn btn-light btn-sm kept"
        [attr.aria-disabled]="isTicking()"
        (click)="proceed.emit()"
      >
        {{ 'web.myphotos_top_sec_view_selected_photos_title' | translate: { d: count } }}
      </button>
    }
    @if (hasNext()) {
      <button
        type="button"
        class="btn btn-primary"
        [title]="'web.myphotos_top_sec_create_prod_cta_tooltip' | translate"
        [attr.aria-disabled]="isTicking()"
        (click)="proceed.emit()"
      >
        {{ 'web.myphotos_top_sec_create_prod_cta_txt' | translate }} <lib-icon name="arrow-right" />
      </button>
    }
  `,
  styles: `
    :host {
      position: static;
      gap: 0.375rem;
      box-shadow: none;
      border-top: 1px solid var(--line);
    }
    .vr {
      width: 1px;
      margin: 0.375rem 0.5rem;
      background: var(--line);
      opacity: 1;
    }
    .btn {
      white-space: nowrap;
    }
    .btn-light {
      font-weight: 500;
    }
    .kept {
      margin-inline: 0.5rem;
    }
    /* Hides some names, so that eight buttons and the next step fit in the window in every language. */
    @media (width < 2200px) {
      .is-rare .wide {
        display: none;
      }
    }
    @media (width < 1700px) {
      .is-minor .wide {
        display: none;
      }
    }
    @media (width < 1400px) {
      .wide {
        display: none;
      }
    }
    @media (width < 1200px) {
      .btn-light {
        padding-inline: 0.5rem;
      }
    }
    @media (width < 1100px) {
      .keep {
        display: none;
      }
    }
    @media (width < 860px) {
      :host {
        flex-wrap: wrap;
        padding-block: 0.375rem;
      }
    }
  `,
  host: { class: 'paybar', role: 'region' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectionBar {
  /**
   * Handed to each action when it runs, so that the actions can be plain records without injected
   * services of their own.
   */
  protected readonly tasks = inject(PhotoTasks);
  /** Number of buttons that always show their names. The others only do if there is enough room. */
  protected readonly ALWAYS_NAMED = 2;
  /**
   * Buttons from this index on lose their names first. With 2 and 5, the sixth button and later
   * ones show only icons below 2200 pixels, the third to fifth below 1700, and the first two below
   * 1400. The hint still gives the name.
   */
  protected readonly OFTEN_NAMED = 5;
  /**
   * The photos that the actions receive. If there are none, no action is shown.
   */
  readonly photos = input.required<readonly PhotoRecord[]>();
  /**
   * Separate from the length of `photos`, so actions can be offered for photos that aren't ticked.
   * Zero hides the clear button.
   */
  readonly tickedCount = input.required<number>();
  /**
   * Their order matters: the position decides how soon a button loses its name. Their ids have to
   * be unique, since the loop tracks buttons by them.
   */
  readonly actions = input.required<readonly PhotoAction[]>();
  /** Whether more photos are about to be ticked. The actions wait for them. */
  readonly isTicking = input(false);
  /**
   * Shows the button that emits `kept`.
   */
  readonly mayKeep = input(false);
  /**
   * Zero hides the button with this number, because the template tests the value itself.
   */
  readonly keptCount = input(0);
  readonly hasNext = input(false);
  /**
   * Only reports the click. The ticks stay until the parent removes them and passes a new count.
   */
  readonly cleared = output();
  readonly kept = output();
  /**
   * Emitted both by the button with the number of kept photos and by the one for the next step, so
   * the parent can't tell them apart.
   */
  readonly proceed = output();
}
