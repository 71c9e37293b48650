/*
 * Surrounds the shared newsletter field with a heading and an explanation, and gives it the text
 * of its button. The page itself sends nothing and keeps no state.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { NewsletterField } from '#web/shop/content/parts/newsletter-field';

/** The page for subscribing to the newsletter. */
@Component({
  selector: 'app-newsletter-subscription',
  imports: [NewsletterField, TranslatePipe],
  template: `
    <h1 class="mb-3">{{ 'web.nl_section_modal_title' | translate }}</h1>
    <p class="text-secondary mb-4">
      {{ 'web.reg_popup_nl_subscribe_checkbox_txt' | translate }} {{ 'web.reg_popup_email_text_msg' | translate }}
    </p>
    <app-newsletter-field [cta]="button" />
  `,
  styles: `
    :host {
      display: block;
      padding-block: clamp(1.5rem, 3vw, 3rem) 5rem;
    }
    app-newsletter-field {
      display: block;
      max-width: 28rem;
    }
  `,
  host: { class: 'wrap' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SubscribePage {
  /**
   * Translated once, when the page is created, so the text doesn't follow a later change of
   * language as the pipes in the template do.
   */
  protected readonly button = { text: String(inject(TranslateService).instant('web.footer_nl_section_cta_txt')) };
}
