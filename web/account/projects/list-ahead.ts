import { inject, Injectable } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import type { ProjectView } from './project-records';

/** Asks for the projects as soon as their page's address is known, while the page itself is on its way. */
@Injectable({ providedIn: 'root' })
export class ListAhead {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private underway?: { readonly of: string; readonly answer: ReturnType<ListAhead['ask']> };

  begin(view: ProjectView): void {
    this.underway = this.customer.token() ? { of: this.keyOf(view), answer: this.ask(view) } : undefined;
  }

  /** The answer that is on its way, or else a new one: none is given out twice, as it may be old by then. */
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

/** Guard of the lists' routes, which lets everybody pass. */
export const askAhead: CanActivateFn = ({ data }) => {
  inject(ListAhead).begin(data['view'] as ProjectView);
  return true;
};
