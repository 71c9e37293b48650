/*
 * Puts a fold button in front of the page tiles and any projected content. Folding removes the
 * tiles from the DOM instead of hiding them, so they are created anew when the strip is unfolded.
 * Until the view reports `hasShown`, an unfolded strip holds a blank sheet in their place.
 */
import { ChangeDetectionStrategy, Component, ElementRef, inject, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { ProjectSession } from '../project-session';
import { lowWindow } from '../small-window';
import { PageTiles } from './page-tiles';

/** Strip with all pages below the open one. The customer can fold it, and it starts folded if the window is low. */
@Component({
  selector: 'nav[app-page-strip]',
  imports: [Icon, PageTiles, TranslatePipe],
  template: `
    <button
      type="button"
      class="fold ring-inside"
      [attr.aria-expanded]="!isFolded()"
      [title]="'lite.editor_right_panel.title_toggle' | translate"
      (click)="isFolded.set(!isFolded())"
    >
      <lib-icon [name]="isFolded() ? 'chevron-up' : 'chevron-down'" />
      <span [class.visually-hidden]="!isFolded()">{{ 'lite.editor_right_panel.label_pages' | translate }}</span>
    </button>
    @if (!isFolded()) {
      @if (session.view.hasShown()) {
        <app-page-tiles />
        <ng-content />
      } @else {
        <span class="page" aria-hidden="true"><span class="page-sheet"></span>&nbsp;</span>
      }
    }
  `,
  host: { class: 'ed-strip', '[class.is-folded]': 'isFolded()' },
  styles: `
    .fold {
      position: sticky;
      left: -1.25rem;
      z-index: 1;
      flex: none;
      align-self: stretch;
      display: flex;
      align-items: center;
      gap: 0.25rem;
      margin: -0.5rem -0.75rem -0.5rem -1.25rem;
      padding: 0 0.5rem;
      border: 0;
      background: var(--paper);
      color: var(--ink-2);
      &:hover {
        color: var(--ink);
      }
    }
    :host(.is-folded) {
      padding-block: 0;
      .fold {
        margin-block: 0;
        min-height: 1.75rem;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageStrip {
  protected readonly session = inject(ProjectSession);
  /**
   * The host element, readable from outside the component.
   */
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * Starts with the value derived from `lowWindow()`, and the button can overwrite it. That choice
   * lasts until the derived value is computed anew after a change in the window state it depends
   * on, which then replaces it. A plain signal would keep the first value, and a computed couldn't
   * be set by the button.
   */
  protected readonly isFolded = linkedSignal(lowWindow());
}
