import { inject, Injectable, Injector } from '@angular/core';
import { type ActivatedRouteSnapshot, BaseRouteReuseStrategy, Router } from '@angular/router';
import { staysOpen } from '#web/core/leaving';

/** Creates a new screen for another project, so that unfinished work of the former one can't affect it. */
@Injectable({ providedIn: 'root' })
export class ScreenReuse extends BaseRouteReuseStrategy {
  private readonly injector = inject(Injector);

  override shouldReuseRoute(next: ActivatedRouteSnapshot, shown: ActivatedRouteSnapshot): boolean {
    if (!super.shouldReuseRoute(next, shown)) return false;
    if (next.params['projectId'] === shown.params['projectId']) return true;
    // Injected this late because the router itself needs this strategy.
    return staysOpen(this.injector.get(Router));
  }
}
