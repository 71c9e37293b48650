import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconButton } from '#web/core/controls/icon-button';

/** A row of cards that is wider than the page. It can be swiped, scrolled or moved with arrow buttons. */
@Component({
  selector: 'app-card-carousel',
  imports: [IconButton, TranslatePipe],
  template: `
    <div #row class="cards" tabindex="0" (scroll)="measure()"><ng-content /></div>
    <button
      appIcon="chevron-left"
      [hint]="'web.previous' | translate"
      [attr.aria-disabled]="isAtStart()"
      (click)="turn(-1)"
    ></button>
    <button
      appIcon="chevron-right"
      [hint]="'web.next' | translate"
      [attr.aria-disabled]="isAtEnd()"
      (click)="turn(1)"
    ></button>
  `,
  styleUrl: './card-carousel.css',
  host: { '[class.fits]': 'isAtStart() && isAtEnd()', '[style.--in-view]': 'inView()' },
})
export class CardCarousel {
  /** Number of cards that a wide window shows. The partly visible one indicates that there are more. */
  readonly inView = input(4.5);
  private readonly row = viewChild.required<ElementRef<HTMLElement>>('row');
  protected readonly isAtStart = signal(true);
  protected readonly isAtEnd = signal(true);

  constructor() {
    // The height of the row changes when cards are loaded, its width with the window.
    const sizes = new ResizeObserver(() => this.measure());
    // Removing cards doesn't change the size of the row.
    const cards = new MutationObserver(() => this.measure());
    afterNextRender(() => {
      sizes.observe(this.row().nativeElement);
      cards.observe(this.row().nativeElement, { childList: true });
    });
    inject(DestroyRef).onDestroy(() => {
      sizes.disconnect();
      cards.disconnect();
    });
  }

  protected measure(): void {
    const { scrollLeft, scrollWidth, clientWidth } = this.row().nativeElement;
    this.isAtStart.set(scrollLeft < 2);
    this.isAtEnd.set(scrollLeft + clientWidth > scrollWidth - 2);
  }

  protected turn(by: number): void {
    const row = this.row().nativeElement;
    row.scrollBy({ left: by * (row.firstElementChild?.clientWidth ?? row.clientWidth), behavior: 'smooth' });
  }
}
