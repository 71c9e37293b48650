/*
 * Offers two small controls for layouts that share nothing but the session. The switch flips a
 * signal that belongs to the session, and its look and hint follow from that signal. The shuffle
 * button takes a page's name and side from its parent and passes the side to `shufflePageLayout`
 * on a click; for a finished design the template leaves only the name, so nothing there can start
 * a shuffle.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import type { PageSide } from '#web/document/layout/sides';
import { shufflePageLayout } from '#web/editors/shared/layouts/layout-tools';
import { ProjectSession } from '#web/editors/shared/project-session';
import { isFinished } from '../panels';

/** Switches whether a page gets a new layout when photos are added to it. */
@Component({
  selector: 'app-auto-layout-switch',
  imports: [IconButton, TranslatePipe],
  template: `
    <button
      appIcon="layout-collage"
      [class.active]="isOn()"
      [attr.aria-pressed]="isOn()"
      [hint]="text() | translate"
      (click)="isOn.set(!isOn())"
    ></button>
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AutoLayoutSwitch {
  /**
   * This is the session's own writable signal, not a copy. The template sets it directly, so a
   * click takes effect wherever the session's `autoLayout` is read, and the state outlives this
   * component.
   */
  protected readonly isOn = inject(ProjectSession).autoLayout;
  protected readonly text = computed(() =>
    this.isOn() ? 'topmenu.auto_layout_enabled' : 'topmenu.auto_layout_disabled',
  );
}

/** Shows a page's name below the page. A click applies the next layout to its photos, except in finished designs. */
@Component({
  selector: 'app-shuffle-layout',
  imports: [Icon, TranslatePipe],
  template: `
    @if (isFinished()) {
      {{ name() }}
    } @else {
      <button type="button" class="btn btn-light" [title]="'canvas.layout_shuffle' | translate" (click)="shuffle()">
        {{ name() }} <lib-icon name="refresh" />
      </button>
    }
  `,
  styles: `
    .btn {
      pointer-events: auto;
      --bs-btn-padding-y: 0.125rem;
      --bs-btn-padding-x: 0.5rem;
      --bs-btn-font-size: var(--t-sm);
      --bs-btn-color: var(--ink-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShuffleLayout {
  private readonly session = inject(ProjectSession);
  readonly name = input.required<string>();
  /**
   * A required input throws if it is read before the parent has set it, so it may not be read in a
   * field initializer or the constructor. Here it is read only on a click.
   */
  readonly side = input.required<PageSide>();

  /**
   * The field has the same name as the imported function. Inside the arrow function the bare name
   * means the import, and the field is reached only through `this`.
   */
  protected readonly isFinished = computed(() => isFinished(this.session));
  /**
   * The side is read at the time of the click, so a component that is reused for another side
   * shuffles the right one.
   */
  protected readonly shuffle = (): void => shufflePageLayout(this.session, this.side());
}
