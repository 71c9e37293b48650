/*
 * Decides once, on creation, which hint to the app fits the device. An Android link is drawn by
 * the template, while the iPhone's number goes into the document's head as a meta tag.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Meta } from '@angular/platform-browser';
import { TranslatePipe } from '@ngx-translate/core';
import { edition, services } from '#web/core/edition/environment';
import { isPhone } from '#web/core/platform';

/** Leads from a phone's browser to the brand's app: by the iPhone's own banner, or by a line in the page on Android. */
@Component({
  selector: 'app-phone-banner',
  imports: [TranslatePipe],
  template: `
    @if (android) {
      <a class="d-flex align-items-center gap-2 px-3 py-2 small border-bottom" target="_blank" [href]="android">
        <span class="me-auto text-truncate">
          <b>{{ brand }}</b> · {{ 'web.phone_app_price' | translate }} · {{ 'web.phone_app_store' | translate }}
        </span>
        <span class="btn btn-primary btn-sm">{{ 'web.phone_app_view' | translate }}</span>
      </a>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppBanner {
  protected readonly brand = edition.brand;
  /**
   * Undefined inside the app itself and on other devices, which turns off both hints. Must stay
   * above `android`, because fields are initialized in order.
   */
  private readonly apps = isPhone() && !window.phoneShell ? services.phoneApps : undefined;
  protected readonly android = /Android/i.test(navigator.userAgent) ? this.apps?.android : undefined;

  constructor() {
    const number = this.apps?.ios;
    // `inject` may run conditionally here, since a constructor is still within the injection
    // context.
    if (number && !this.android) inject(Meta).addTag({ name: 'apple-itunes-app', content: `app-id=${number}` });
  }
}
