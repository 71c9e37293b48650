/*
 * Turns a button record of the content server into what the template shows: its kind, label,
 * tooltip and colours are derived from the record and follow its changes. A click goes to
 * CtaActions, which also determines the kind, and isBusy spans the whole action.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CtaActions } from '../cta/actions';
import type { CmsCta } from '../pages/page';
import { colourOf } from '../values/colours';
import { Link } from './link';
import { Media } from './media';
import { NewsletterField } from './newsletter-field';

/** One button of a block. */
@Component({
  selector: 'app-cta',
  imports: [Link, Media, NewsletterField, NgTemplateOutlet, TranslatePipe],
  templateUrl: './cta.html',
  styleUrl: './cta.css',
  host: {
    '[style.--cta-text]': 'textColour()',
    '[style.--cta-ground]': 'groundColour()',
    '[style.--cta-border]': 'borderColour()',
    '[class.coloured]': '!!(textColour() || groundColour() || borderColour())',
  },
})
export class Cta {
  private readonly actions = inject(CtaActions);

  readonly cta = input.required<CmsCta>();
  readonly btnClass = input('btn btn-outline-secondary');

  protected readonly kind = computed(() => this.actions.kindOf(this.cta()));
  protected readonly isBusy = signal(false);
  protected readonly tooltip = computed(() => {
    const { tooltip, tooltip_text, tool_tip, title } = this.cta();
    return tooltip || tooltip_text || tool_tip || title || null;
  });
  /**
   * Null if the button has a text. Otherwise the first name that isn't empty is used, so a button
   * with just an icon still has one.
   */
  protected readonly label = computed(() =>
    this.cta().text ? null : this.tooltip() || this.cta().icon?.title || 'Call to action',
  );
  protected readonly textColour = computed(() => colourOf(this.cta().text_color));
  protected readonly groundColour = computed(() => colourOf(this.cta().background_color));
  /**
   * A button with only a ground colour gets a border of the same colour.
   */
  protected readonly borderColour = computed(() => colourOf(this.cta().border_color) ?? this.groundColour());

  protected async handleClick(): Promise<void> {
    // Ignores further clicks until the action settles; the finally block frees the button even
    // after a failure.
    if (this.isBusy()) return;
    this.isBusy.set(true);
    try {
      await this.actions.act(this.cta());
    } finally {
      this.isBusy.set(false);
    }
  }
}
