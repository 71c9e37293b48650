import { afterEveryRender, Directive, ElementRef, inject, input } from '@angular/core';

const ways: Readonly<Record<string, readonly [across: number, down: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

/** Makes a group of small buttons a single tab stop. The arrow keys move between the buttons. */
@Directive({
  selector: '[appOneStop]',
  host: { '(keydown)': 'press($event)', '(focusin)': 'stop()' },
})
export class OneStop {
  /** Selector of tiles with several buttons. The arrow keys move between tiles, Tab between the buttons of a tile. */
  readonly tiles = input('', { alias: 'appOneStop' });

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    afterEveryRender({ write: () => this.stop() });
  }

  /** The buttons of each tile. Without tiles, each button is a group of its own. */
  private places(): readonly HTMLElement[][] {
    const within = (element: Element) => [...element.querySelectorAll<HTMLElement>('button:enabled')];
    if (!this.tiles()) return within(this.host).map((button) => [button]);
    return [...this.host.querySelectorAll(this.tiles())].map(within).filter(({ length }) => length);
  }

  /** Makes the tile or button with the focus the tab stop, or else the selected one. */
  protected stop(): void {
    const places = this.places();
    const at =
      places.find((buttons) => buttons.includes(document.activeElement as HTMLElement)) ??
      places.find(([button]) => button!.ariaPressed === 'true') ??
      places[0];
    for (const place of places)
      for (const button of place)
        if (button.tabIndex !== (place === at ? 0 : -1)) button.tabIndex = place === at ? 0 : -1;
  }

  protected press(event: KeyboardEvent): void {
    const way = ways[event.key];
    const places = this.places();
    const from = places.findIndex((buttons) => buttons.includes(event.target as HTMLElement));
    if (!way || from < 0) return;
    event.preventDefault();
    // Otherwise the editor would move the selected elements.
    event.stopPropagation();
    const [across, down] = way;
    const boxes = places.map(([button]) => ({ button: button!, box: button!.getBoundingClientRect() }));
    const middle = ({ box }: (typeof boxes)[number]) => box.left + box.width / 2;
    const here = boxes[from]!;
    const rows = boxes.filter(({ box }) => (box.top - here.box.top) * down > 1);
    const row = (down > 0 ? rows[0] : rows.at(-1))?.box.top ?? 0;
    const next = across
      ? boxes[from + across]
      : rows
          .filter(({ box }) => Math.abs(box.top - row) <= 1)
          .toSorted((a, b) => Math.abs(middle(a) - middle(here)) - Math.abs(middle(b) - middle(here)))[0];
    next?.button.focus();
  }
}
