import { afterRenderEffect, Directive, ElementRef, inject, input, output } from '@angular/core';
import { OneStop } from './one-stop';

export interface MenuPlace {
  readonly left: number;
  readonly top: number;
}

const FROM_EDGE_PX = 16;
const within = (at: number, size: number, room: number): number =>
  Math.max(FROM_EDGE_PX, Math.min(at, room - size - FROM_EDGE_PX));

/** A menu at the pointer. Stays inside the window, takes the keyboard, and closes on the next action elsewhere. */
@Directive({
  selector: '[appMenuAt]',
  hostDirectives: [OneStop],
  host: {
    class: 'dropdown-menu show',
    role: 'menu',
    // Shows the menu above everything else, wherever its element is in the page.
    popover: 'manual',
    style: 'position: fixed; inset: 0 auto auto 0',
    '(click)': 'closed.emit()',
    '(keydown)': 'press($event)',
    '(document:pointerdown)': 'turn($event)',
    '(document:wheel)': 'turn($event)',
    '(window:resize)': 'closed.emit()',
    '(window:blur)': 'closed.emit()',
  },
})
export class MenuAt {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly appMenuAt = input.required<MenuPlace>();
  readonly closed = output();

  constructor() {
    afterRenderEffect(() => {
      const { left, top } = this.appMenuAt();
      this.host.togglePopover(true);
      const { style, offsetWidth, offsetHeight } = this.host;
      style.left = `${within(left, offsetWidth, innerWidth)}px`;
      style.top = `${within(top, offsetHeight, innerHeight)}px`;
      this.host.querySelector<HTMLElement>('button:enabled:not([aria-disabled=true])')?.focus();
    });
  }

  /** Keeps key presses away from the elements under the menu. */
  protected press(event: KeyboardEvent): void {
    event.stopPropagation();
    if (event.key === 'Escape' || event.key === 'Tab') this.closed.emit();
  }

  protected turn({ target }: Event): void {
    if (!this.host.contains(target as Node)) this.closed.emit();
  }
}
