import { ChangeDetectionStrategy, Component } from '@angular/core';

/** The shape of a shop page, while the first one is on its way. */
@Component({
  selector: 'app-page-skeleton',
  template: `
    <div class="site-header navbar">
      <div class="wrap"><span class="brand-logo"></span></div>
    </div>
    <div class="skel hero"></div>
    <div class="wrap tiles">
      @for (tile of [1, 2, 3, 4]; track tile) {
        <div class="skel photo"></div>
      }
    </div>
  `,
  styles: `
    .brand-logo {
      margin-block: 0.375rem;
    }
    .hero {
      height: min(68vh, 38rem);
      border-radius: 0;
    }
    .tiles {
      display: grid;
      grid-template-columns: repeat(4, 1fr);
      gap: var(--s-5);
      padding-block: var(--s-7);
    }
  `,
  host: { 'aria-busy': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageSkeleton {}
