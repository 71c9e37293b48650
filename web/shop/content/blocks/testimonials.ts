/*
 * Turns one CMS record into cards and a background for the template. `cards` and `ground` are both
 * derived from the required input, so a new record recomputes them without further calls, and
 * imported helpers are passed on as fields because a template can only reach members of its class.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type CmsColour, type CmsMedia, asList, type OneOrMany, type RichText } from '../pages/page';
import { BlockHeading, type HeadedRecord } from '../parts/block-heading';
import { CardCarousel } from '../parts/card-carousel';
import { Link } from '../parts/link';
import { Media } from '../parts/media';
import { RichTextView } from '../parts/rich-text';
import { colourOf } from '../values/colours';
import { hasText } from '../values/rich-text';

interface TestimonialsRecord extends HeadedRecord {
  background_color?: CmsColour;
  boxes?: OneOrMany<Testimonial>;
}

interface Testimonial {
  message?: RichText;
  /** A picture of the subject, then a portrait of the customer. */
  photos?: OneOrMany<CmsMedia>;
  user_name?: string;
  user_subtitle?: string;
  background_color?: CmsColour;
}

/** Testimonials of customers as cards. */
@Component({
  selector: 'app-testimonial-set-v1',
  imports: [BlockHeading, CardCarousel, Link, Media, RichTextView, TranslatePipe],
  templateUrl: './testimonials.html',
  styleUrl: './testimonials.css',
  host: { '[style.background]': 'ground()' },
})
export class Testimonials {
  readonly componentData = input.required<TestimonialsRecord>();

  protected readonly hasText = hasText;
  protected readonly colourOf = colourOf;
  protected readonly ground = computed(() => colourOf(this.componentData().background_color));
  protected readonly cards = computed(() =>
    asList(this.componentData().boxes).map((card) => {
      // Photos are told apart by position alone, so their order matters. A list with a single
      // photo fills `picture` and leaves `face` undefined.
      const [picture, face] = asList(card.photos);
      return { ...card, picture, face };
    }),
  );
}
