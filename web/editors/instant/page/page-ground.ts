import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageSide } from '#web/document/layout/sides';
import { groundsOf } from '#web/editors/shared/packs/wear-pack';
import { PagesSession } from '../pages-session';
import { packsPanel } from '../panels';

/** The name of a page below it, and its colour, which leads to others and to screens. */
@Component({
  selector: 'app-page-ground',
  imports: [TranslatePipe],
  template: `
    {{ name() }}
    <button
      type="button"
      [style.background]="colour()"
      [title]="'se.modal.show_background_colors_tooltip' | translate"
      [attr.aria-label]="('se.modal.show_background_colors_tooltip' | translate) + ' ' + name()"
      (click)="open()"
    ></button>
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      gap: 0.5rem;
      pointer-events: auto;
    }
    button {
      width: 1.5rem;
      height: 1.5rem;
      padding: 0;
      border: 0;
      border-radius: 50%;
      box-shadow: inset 0 0 0 1px rgb(0 0 0 / 0.3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageGround {
  private readonly session = inject(PagesSession);
  readonly name = input.required<string>();
  readonly side = input.required<PageSide>();
  protected readonly colour = computed(() => {
    const page = this.session.editor.page();
    return (page && groundsOf(page, page.kind === 'spread' ? this.side() : 'spread').colour?.fill) ?? '#ffffff';
  });

  protected open(): void {
    const { dock, side } = this.session;
    side.set(this.side());
    if (dock.open()?.id !== packsPanel.id) void dock.toggle(packsPanel);
  }
}
