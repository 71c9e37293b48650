import { afterNextRender, ChangeDetectionStrategy, Component, ElementRef, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconButton } from '#web/core/controls/icon-button';

/**
 * Enlarged view of a panel's tile, beside the panel. The picture is passed as content, together with the buttons below
 * it.
 */
@Component({
  selector: 'app-large-view',
  imports: [IconButton, TranslatePipe],
  template: `
    <ng-content />
    <div class="d-flex flex-wrap align-items-center gap-2 mt-2">
      @if (steps()) {
        <div class="btn-group">
          @for (way of ways; track way.by) {
            <button
              [appIcon]="way.icon"
              class="btn-sm"
              [hint]="way.text | translate"
              (click)="stepped.emit(way.by)"
            ></button>
          }
        </div>
      }
      <span class="name text-truncate">{{ name() }}</span>
      <ng-content select="[action]" />
    </div>
    <ng-content select="[more]" />
    <button appIcon="x" class="btn-sm close" [hint]="'web.dialog_close' | translate" (click)="closed.emit()"></button>
  `,
  styleUrl: './large-view.css',
  host: {
    role: 'group',
    tabindex: '-1',
    'data-focus': 'visit',
    '[attr.aria-label]': 'name() || null',
    '(document:keydown.escape)': 'closed.emit()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LargeView {
  readonly name = input('');
  /** Shows buttons for the previous and the next picture. */
  readonly steps = input(false);
  readonly stepped = output<1 | -1>();
  readonly closed = output();
  protected readonly ways = [
    { by: -1, icon: 'chevron-left', text: 'web.previous' },
    { by: 1, icon: 'chevron-right', text: 'web.next' },
  ] as const;

  constructor() {
    const view = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => view.focus({ preventScroll: true }));
  }
}

/** The next or previous entry of a list. Wraps around at both ends. */
export function neighbour<T>(list: readonly T[], now: T, by: 1 | -1): T {
  const place = list.indexOf(now);
  return list[(place + by + list.length) % list.length] ?? now;
}
