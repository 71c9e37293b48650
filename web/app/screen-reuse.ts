import { inject, Injectable, Injector } from '@angular/core';
import { type ActivatedRouteSnapshot, BaseRouteReuseStrategy, Router } from '@angular/router';
import { staysOpen } from '#web/core/leaving';

/** Another project gets a screen of its own: what the one before still had under way can't come to it. */
@Injectable({ providedIn: 'root' })
export class ScreenReuse extends BaseRouteReuseStrategy {
  private readonly injector = inject(Injector);

  override shouldReuseRoute(next: ActivatedRouteSnapshot, shown: ActivatedRouteSnapshot): boolean {
    if (!super.shouldReuseRoute(next, shown)) return false;
    if (next.params['projectId'] === shown.params['projectId']) return true;
    // Asked for only now, as the router itself needs this strategy.
    return staysOpen(this.injector.get(Router));
  }
}
