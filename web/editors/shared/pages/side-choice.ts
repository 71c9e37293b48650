/*
 * Shows one button per side that `sidesOf` returns for the open page, and nothing if there are
 * fewer than two. A click sets `view.side`, while the pressed state comes from the side of
 * `openPlace`.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { sidesOf } from '#web/document/layout/sides';
import { openPlace } from '../layouts/layout-tools';
import { ProjectSession } from '../project-session';

/** Lets the customer choose the side of the open spread to work on, if there is a choice. */
@Component({
  selector: 'app-side-choice',
  template: `
    @if (sides().length > 1) {
      <div class="btn-group w-100" role="group">
        @for (entry of sides(); track entry.side) {
          <button
            type="button"
            class="btn btn-outline-secondary btn-sm"
            [class.active]="entry.isOpen"
            [attr.aria-pressed]="entry.isOpen"
            (click)="session.view.side.set(entry.side)"
          >
            {{ entry.name }}
          </button>
        }
      </div>
    }
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SideChoice {
  protected readonly session = inject(ProjectSession);
  protected readonly sides = computed(() => {
    const place = openPlace(this.session);
    // `indexOf` compares by identity, so the page must be the very object in `pages`. Without a
    // place or a match there is no label, and the list stays empty.
    const label = place && this.session.labels()[place.project.pages.indexOf(place.page)];
    if (!label) return [];
    const sides = sidesOf(place.project, place.page, place.product);
    // A side without its own name takes the page's short label.
    return sides.map((side) => ({ side, name: label[side] ?? label.short, isOpen: side === place.side }));
  });
}
