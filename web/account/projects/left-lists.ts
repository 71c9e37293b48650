import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { ProjectSearch } from './find-projects';

/** A list of projects as the customer has left it. */
interface LeftList {
  readonly search: ProjectSearch;
  /** Scroll position in pixels. */
  readonly top: number;
}

/** Remembers the lists of projects, so that customers who look at one project after the other keep their place. */
@Injectable({ providedIn: 'root' })
export class LeftLists {
  private readonly router = inject(Router);
  private readonly lists = new Map<string, LeftList>();

  leave(list: string, left: LeftList): void {
    this.lists.set(list, left);
  }

  /**
   * Returns a function that finds how a list was left. It finds nothing unless the current navigation goes back or comes
   * from the preview of a project.
   */
  finder(): (list: string) => LeftList | undefined {
    const now = this.router.currentNavigation();
    const isBack = now?.trigger === 'popstate' || String(now?.previousNavigation?.finalUrl).startsWith('/preview/');
    return (list) => (isBack ? this.lists.get(list) : undefined);
  }
}
