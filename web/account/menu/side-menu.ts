/*
 * Draws the menu of the account pages, with a badge beside those entries that have a count. The
 * fixed list in `entries` is reduced to the pages that `OwnScreens` has, and each remaining entry
 * gets its route. This happens once, when the menu is created, while the numbers are read from
 * `Counts` each time the template is drawn.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterLink, RouterLinkActive } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageKey } from '#editions/pages';
import { type AccountCounts, Counts } from '#web/api/session/counts';
import { Icon } from '#web/core/controls/icon';
import { pageRoute } from '#web/core/edition/globals';
import { OwnScreens } from '#web/shop/content/own-screens';

/**
 * The order here is the order in the menu. `count` names the field of the counts to show; an entry
 * without it has no badge.
 */
const entries: readonly { page: PageKey; text: string; icon: string; count?: keyof AccountCounts }[] = [
  { page: 'PROJECTS_PREVIEW', text: 'web.lp_home_my_project', icon: 'books', count: 'projects' },
  { page: 'PROJECT_SHARE', text: 'web.lp_home_shared_project', icon: 'users', count: 'sharedProjects' },
  { page: 'ORDERS_PREVIEW', text: 'web.lp_home_myorders', icon: 'package', count: 'orders' },
  { page: 'ACCOUNT_PREVIEW', text: 'web.lp_home_myaccount', icon: 'user-circle' },
  { page: 'PHOTOS_PREVIEW', text: 'web.lp_home_myphotos', icon: 'photo' },
];

/** Links to the account pages, with the number of entries on each. */
@Component({
  selector: 'app-user-dashboard',
  imports: [Icon, RouterLink, RouterLinkActive, TranslatePipe],
  template: `
    <nav class="nav nav-pills flex-column gap-1" [attr.aria-label]="'web.home_myaccount' | translate">
      @for (entry of entries; track entry.page) {
        <a
          class="nav-link d-flex align-items-center gap-2 ps-3 pe-2"
          [routerLink]="entry.route"
          routerLinkActive="active fw-semibold"
          ariaCurrentWhenActive="page"
        >
          <lib-icon [name]="entry.icon" /><span class="me-auto">{{ entry.text | translate }}</span>
          @if (entry.count; as count) {
            <span class="badge rounded-pill num">{{ counts()?.[count] }}</span>
          }
        </a>
      }
    </nav>
  `,
  styles: `
    .badge {
      background: var(--ground);
      color: inherit;
    }
    .active .badge {
      background: var(--paper);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SideMenu {
  private readonly screens = inject(OwnScreens);
  /**
   * A badge stays empty as long as there are no counts.
   */
  protected readonly counts = inject(Counts).countsGet$;
  /**
   * Inside this initializer, `entries` is the constant of the module, not this field. Filtering
   * comes first, so routes are requested only for pages that are present.
   */
  protected readonly entries = entries
    .filter(({ page }) => this.screens.has(page))
    .map((entry) => ({ ...entry, route: pageRoute(entry.page) }));
}
