/*
 * Shows a status box whose content depends on `action`. With "none" it says that the product is
 * unavailable and links to the home page. Any other value becomes the end of a text key, and
 * "website" also adds a link that opens in a new tab.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { localizedUrl } from '#web/core/edition/globals';
import { type CreateAction } from './create-action';

/** Replaces the create button: says where else the product can be designed, or that it is no longer sold. */
@Component({
  selector: 'app-not-here',
  imports: [RouterLink, TranslatePipe],
  template: `
    @if (action() === 'none') {
      <p class="fw-semibold mb-1">{{ 'web.myproject_product_not_avaialable_title' | translate }}</p>
      <p class="small text-secondary mb-3">{{ 'web.myproject_product_not_available_desc' | translate }}</p>
      <a class="btn btn-outline-secondary" routerLink="/">{{ 'web.page_missing_cta' | translate }}</a>
    } @else {
      <p class="fw-semibold m-0">{{ 'web.product_designed_' + action() | translate }}</p>
      @if (action() === 'website') {
        <a class="btn btn-outline-secondary mt-3" target="_blank" rel="noopener noreferrer" [href]="address()">
          {{ 'web.open_website' | translate }}
        </a>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      padding: 1rem;
      border: 1px solid var(--line);
      border-radius: var(--r-control);
    }
  `,
  host: { role: 'status' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotHere {
  private readonly router = inject(Router);
  /**
   * The value is appended to `web.product_designed_`, so "website" reads
   * `web.product_designed_website`. A new kind of action needs a text under its own key.
   */
  readonly action = input.required<CreateAction>();

  /** The address of the same page on the shop's website. */
  protected address(): string {
    // Reads the router's address whenever the template is evaluated. The two parts are joined as
    // they are, without a separator.
    return EnvironmentConfig.DOMAIN + localizedUrl(this.router.url);
  }
}
