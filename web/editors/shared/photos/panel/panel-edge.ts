import { ChangeDetectionStrategy, Component, signal } from '@angular/core';

/** Limits of the panel's width, in pixels. */
const NARROWEST = 150;
const WIDEST = 800;

/** The panel's width, which is the same for all projects until the program is closed. */
const width = signal<number | undefined>(undefined);

/** The width that the customer has chosen for the photo panel. Undefined as long as it follows the window. */
export const panelWidth = width.asReadonly();

/** The edge of a panel, which the customer can drag to change the width. A double click restores the default width. */
@Component({
  selector: 'app-panel-edge',
  template: '',
  styles: `
    :host {
      position: absolute;
      inset: 0 -0.25rem 0 auto;
      z-index: 1;
      width: 0.5rem;
      cursor: col-resize;
      touch-action: none;
    }
    :host(:hover),
    :host(:active) {
      background: linear-gradient(var(--select) 0 0) center / 2px 100% no-repeat;
    }
  `,
  host: { '(pointerdown)': 'take($event)', '(pointermove)': 'move($event)', '(dblclick)': 'forget()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelEdge {
  protected take(event: PointerEvent): void {
    event.preventDefault();
    (event.target as HTMLElement).setPointerCapture(event.pointerId);
  }

  protected move({ target, pointerId, clientX }: PointerEvent): void {
    const edge = target as HTMLElement;
    if (!edge.hasPointerCapture(pointerId)) return;
    const { left } = edge.parentElement!.getBoundingClientRect();
    width.set(Math.round(Math.max(NARROWEST, Math.min(clientX - left, WIDEST))));
  }

  protected readonly forget = (): void => width.set(undefined);
}
