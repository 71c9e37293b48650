import { afterEveryRender, Directive, ElementRef, inject } from '@angular/core';

const ways: Readonly<Record<string, readonly [across: number, down: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

/** Many small buttons that the Tab key takes for one: the arrows go from each to the next one in their direction. */
@Directive({
  selector: '[appOneStop]',
  host: { '(keydown)': 'press($event)', '(focusin)': 'stop()' },
})
export class OneStop {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    afterEveryRender({ write: () => this.stop() });
  }

  private buttons(): readonly HTMLElement[] {
    return [...this.host.querySelectorAll<HTMLElement>('button:enabled')];
  }

  /** The button that has the focus, else the one that is chosen. */
  protected stop(): void {
    const buttons = this.buttons();
    const at =
      buttons.find((button) => button === document.activeElement) ??
      buttons.find((button) => button.ariaPressed === 'true') ??
      buttons[0];
    for (const button of buttons)
      if (button.tabIndex !== (button === at ? 0 : -1)) button.tabIndex = button === at ? 0 : -1;
  }

  protected press(event: KeyboardEvent): void {
    const way = ways[event.key];
    const buttons = this.buttons();
    const from = buttons.indexOf(event.target as HTMLElement);
    if (!way || from < 0) return;
    event.preventDefault();
    // The editor would move what is selected.
    event.stopPropagation();
    const [across, down] = way;
    const middle = (button: HTMLElement) => button.offsetLeft + button.offsetWidth / 2;
    const here = buttons[from]!;
    const rows = buttons.filter(({ offsetTop }) => (offsetTop - here.offsetTop) * down > 0);
    const row = down > 0 ? rows[0]?.offsetTop : rows.at(-1)?.offsetTop;
    const next = across
      ? buttons[from + across]
      : rows
          .filter(({ offsetTop }) => offsetTop === row)
          .toSorted((a, b) => Math.abs(middle(a) - middle(here)) - Math.abs(middle(b) - middle(here)))[0];
    next?.focus();
  }
}
