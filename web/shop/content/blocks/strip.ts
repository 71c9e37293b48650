/*
 * Derives the text, colours, buttons and shape of a strip from its record, and keeps one piece of
 * state of its own, whether it is open. Closing changes that state and tells the parent.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { CtaActions } from '../cta/actions';
import type { StripRecord } from '../pages/page';
import { titleClass } from '../parts/block-heading';
import { Cta } from '../parts/cta';
import { RichTextView } from '../parts/rich-text';
import { TextColour } from '../parts/text-colour';
import { colourOf } from '../values/colours';
import { hasText } from '../values/rich-text';

/** A strip with a short text and buttons. Some strips can be closed. */
@Component({
  selector: 'app-strip',
  imports: [Cta, Hint, Icon, RichTextView, TextColour, TranslatePipe],
  templateUrl: './strip.html',
  styleUrl: './strip.css',
})
export class Strip {
  private readonly actions = inject(CtaActions);

  readonly componentData = input.required<StripRecord>();
  readonly closed = output();

  protected readonly hasText = hasText;
  protected readonly titleClass = titleClass;
  /**
   * Doesn't depend on the record, so a strip that was closed stays closed when the same component
   * receives a new one.
   */
  protected readonly isOpen = signal(true);
  protected readonly ctas = computed(() => this.actions.shown(this.componentData().ctas));
  /**
   * The design code carries both properties: "Strip-Narrow-Close" is narrow and can be closed,
   * "Strip-Wide" is neither. Without a design both are false.
   */
  protected readonly isNarrow = computed(() => !!this.componentData().design?.startsWith('Strip-Narrow'));
  protected readonly canClose = computed(() => !!this.componentData().design?.endsWith('-Close'));
  protected readonly ground = computed(() => colourOf(this.componentData().background_color));
  /**
   * Falls back to the colour of the text. `textColour` may be declared below, because a `computed`
   * runs only when it is read.
   */
  protected readonly titleColour = computed(() => colourOf(this.componentData().title_color) ?? this.textColour());
  protected readonly textColour = computed(() => colourOf(this.componentData().text_color));
  /**
   * True as soon as one of the three texts has content.
   */
  protected readonly words = computed(() => {
    const { header_text, subheader_text, paragraph_text } = this.componentData();
    return [header_text, subheader_text, paragraph_text].some(hasText);
  });

  protected onClose(): void {
    // The state changes before the event, so a listener of `closed` already finds the strip
    // closed.
    this.isOpen.set(false);
    this.closed.emit();
  }
}
