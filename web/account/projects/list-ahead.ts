import { inject, Injectable } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import type { ProjectView } from './project-records';

/** Requests the projects as soon as the address of their page is known, while the page itself is still loading. */
@Injectable({ providedIn: 'root' })
export class ListAhead {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private underway?: { readonly of: string; readonly answer: ReturnType<ListAhead['ask']> };

  begin(view: ProjectView): void {
    this.underway = this.customer.token() ? { of: this.keyOf(view), answer: this.ask(view) } : undefined;
  }

  /**
   * Returns the pending request, or starts a new one. Each reply is only used once, because it may be outdated later.
   */
  take(view: ProjectView): ReturnType<ListAhead['ask']> {
    const { underway } = this;
    this.underway = undefined;
    return underway?.of === this.keyOf(view) ? underway.answer : this.ask(view);
  }

  private keyOf(view: ProjectView): string {
    return `${view} ${this.customer.token()}`;
  }

  private ask(view: ProjectView) {
    return this.shop.getMyProjectList({ page: 0, limit: 500, isShared: view === 'shared' ? 'Yes' : 'No' });
  }
}

/** Guard for the routes of the project lists. Requests the projects and lets everybody pass. */
export const prefetchProjects: CanActivateFn = ({ data }) => {
  inject(ListAhead).begin(data['view'] as ProjectView);
  return true;
};
