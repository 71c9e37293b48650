import { Component, computed, inject, input, ViewEncapsulation } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import type { RichText } from '../pages/page';
import { withOfferDate } from '../values/offer-date';
import { renderRichText } from '../values/rich-text';
import { safeHtml } from '../values/safe-html';

/** Shows a text of the content server. With the class `title`, its headings look like the element itself. */
@Component({
  selector: 'app-rich-text',
  template: '',
  styleUrl: './rich-text.css',
  // Scoped styles wouldn't apply to elements from the server.
  encapsulation: ViewEncapsulation.None,
  host: { '[innerHTML]': 'html()' },
})
export class RichTextView {
  private readonly sanitizer = inject(DomSanitizer);
  /** Nodes of the server, or HTML if the server has already rendered them. */
  readonly text = input<RichText | string | null>();
  protected readonly html = computed(() => {
    const text = this.text();
    const html = typeof text === 'string' ? text : renderRichText(text);
    return this.sanitizer.bypassSecurityTrustHtml(safeHtml(withOfferDate(html, location.hash)));
  });
}
