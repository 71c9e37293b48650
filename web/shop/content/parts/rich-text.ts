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
  host: { '[innerHTML]': 'html()', '[style.--longest-word]': 'longestWord()' },
})
export class RichTextView {
  private readonly sanitizer = inject(DomSanitizer);
  /** Nodes of the server, or HTML if the server has already rendered them. */
  readonly text = input<RichText | string | null>();
  private readonly markup = computed(() => {
    const text = this.text();
    const html = typeof text === 'string' ? text : renderRichText(text);
    return safeHtml(withOfferDate(html, location.hash));
  });
  protected readonly html = computed(() => this.sanitizer.bypassSecurityTrustHtml(this.markup()));
  /** Number of letters. */
  protected readonly longestWord = computed(() => Math.max(1, ...wordsOf(this.markup()).map(({ length }) => length)));
}

/** Splits a text where a line may end. */
const wordsOf = (html: string): readonly string[] => html.replace(/<[^>]*>/g, ' ').split(/[\s-]+/);
