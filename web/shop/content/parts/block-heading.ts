import { Component, computed, input } from '@angular/core';
import type { CmsColour, RichText } from '../pages/page';
import { colourOf } from '../values/colours';
import { hasText } from '../values/rich-text';
import { RichTextView } from './rich-text';

/** The members that the records of all blocks with a heading have in common. */
export interface HeadedRecord {
  component_title_text?: RichText;
  component_subtitle_text?: RichText;
  title_color?: CmsColour;
  subtitle_color?: CmsColour;
  title_size?: string;
  text_alignment?: string;
}

/**
 * Returns the classes of a title. The shop's "small" and "large" are sizes relative to the `usual` one. Any other size
 * is a class itself.
 */
export const titleClass = (size: string | undefined, small: string, usual: string, large: string): string =>
  size === 'small' ? small : size === 'large' ? large : `${usual} ${size ?? ''}`;

/** Title and subtitle above a block. Empty if neither has a text. */
@Component({
  selector: 'app-block-heading',
  imports: [RichTextView],
  template: `
    @if (hasTitle()) {
      <app-rich-text
        class="title"
        [class]="titleClass(record().title_size, 'h2', 'h1', 'display-1')"
        [text]="record().component_title_text"
        [style.color]="titleColour()"
      />
    }
    @if (hasSubtitle()) {
      <app-rich-text class="subtitle" [text]="record().component_subtitle_text" [style.color]="subtitleColour()" />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 0.75rem;
      margin-bottom: clamp(1.25rem, 2.2vw, 2.25rem);
    }
    :host:empty,
    :host(.empty) {
      display: none;
    }
    .subtitle {
      max-width: 46em;
      font-size: var(--t-lg);
      color: var(--ink-2);
    }
  `,
  host: {
    '[class.empty]': '!hasTitle() && !hasSubtitle()',
    '[style.text-align]': 'record().text_alignment',
    '[style.justify-items]': "record().text_alignment === 'justify' ? null : record().text_alignment",
  },
})
export class BlockHeading {
  readonly record = input.required<HeadedRecord>();
  protected readonly titleClass = titleClass;
  protected readonly hasTitle = computed(() => hasText(this.record().component_title_text));
  protected readonly hasSubtitle = computed(() => hasText(this.record().component_subtitle_text));
  protected readonly titleColour = computed(() => colourOf(this.record().title_color));
  protected readonly subtitleColour = computed(() => colourOf(this.record().subtitle_color));
}
