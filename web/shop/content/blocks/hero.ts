/*
 * Derives the layout, colours and buttons of a hero from its record. The central decision is
 * whether the text lies over the picture: `isFull` follows from the design or from `isOnCard`, and
 * the classes, the tagline and the background of the host element depend on it. The buttons also
 * depend on the query of the current address.
 */
import { Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { CtaActions } from '../cta/actions';
import { designing } from '../cta/kind';
import {
  type CmsColour,
  type CmsCta,
  type CmsFile,
  type CmsMedia,
  asList,
  type OneOrMany,
  type RichText,
} from '../pages/page';
import { BlockHeading, type HeadedRecord } from '../parts/block-heading';
import { Cta } from '../parts/cta';
import { RichTextView } from '../parts/rich-text';
import { Slides } from '../parts/slides';
import { TextColour } from '../parts/text-colour';
import { colourOf } from '../values/colours';
import { hasText } from '../values/rich-text';

export interface HeroRecord extends HeadedRecord {
  id?: number;
  /** "Hero-Full-…" lays the text over the picture, "Hero-Half-…" beside it. */
  design?: string;
  text_position?: string;
  full_width?: boolean;
  fit_fill?: string;
  height?: string;
  photos?: OneOrMany<CmsMedia>;
  video?: CmsMedia;
  background_mask?: CmsFile;
  background_color?: CmsColour;
  text_color?: CmsColour;
  header_text?: RichText;
  sub_header_text?: RichText;
  paragraph_text?: RichText;
  tagline_text?: RichText;
  ctas?: OneOrMany<CmsCta>;
}

/** The large picture of a page with text and buttons. Several pictures rotate. */
@Component({
  selector: 'app-hero-banner',
  imports: [BlockHeading, Cta, RichTextView, Slides, TextColour],
  templateUrl: './hero.html',
  styleUrl: './hero.css',
  host: { '[style.background]': 'isFull() ? null : ground()' },
})
export class Hero {
  private readonly actions = inject(CtaActions);

  readonly componentData = input.required<HeroRecord>();
  readonly priority = input(false);
  /** False before a carousel shows this hero: it then has its final height, but loads no pictures. */
  readonly isSeen = input(true);

  protected readonly hasText = hasText;
  protected readonly photos = computed(() => asList(this.componentData().photos));
  /**
   * `toSignal` has no initial value here, so its type includes `undefined`, which `ctas` turns
   * into a product of `null`. A change of the `product` parameter computes the buttons again.
   */
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap);
  protected readonly ctas = computed(() =>
    this.actions.shown(this.componentData().ctas).map((cta) => designing(cta, this.query()?.get('product') ?? null)),
  );
  /** Whether the text is on a card over the picture, because centred text has no room beside it. */
  private readonly isOnCard = computed(() => {
    // "Hero-Half-Split" with centred text and one photo becomes a card, and so does a record
    // without a design. With no photo there is nothing to lay the text over, and the hero keeps
    // its half layout.
    const { design, text_position } = this.componentData();
    return !design?.startsWith('Hero-Full') && text_position === 'center' && this.photos().length > 0;
  });
  /**
   * The host element paints `ground` as its background only while this is false.
   */
  protected readonly isFull = computed(() => this.isOnCard() || !!this.componentData().design?.startsWith('Hero-Full'));
  /**
   * The test of `isFull` matters for centred text: a "Hero-Half-Rounded" with photos is then shown
   * as a card and has no tagline inside.
   */
  protected readonly hasTaglineInside = computed(
    () => this.componentData().design === 'Hero-Half-Rounded' && !this.isFull() && this.photos().length > 0,
  );
  protected readonly ground = computed(() => colourOf(this.componentData().background_color));
  protected readonly textColour = computed(() => colourOf(this.componentData().text_color));
  /**
   * A title without a colour of its own takes the colour of the text.
   */
  protected readonly titleColour = computed(() => colourOf(this.componentData().title_color) ?? this.textColour());
  /**
   * On a card, "Hero-Full-Card" replaces the record's design, so that the styles of that design
   * apply. A record with no fields set gives "hero-cover", "half", "at-right", "h-large" and
   * "no-photo", with empty strings for the rest.
   */
  protected readonly classes = computed(() => {
    const { design, text_position, height, text_alignment } = this.componentData();
    return [
      'hero-cover',
      this.isOnCard() ? 'Hero-Full-Card' : (design ?? ''),
      this.isFull() ? 'full' : 'half',
      `at-${text_position || 'right'}`,
      `h-${height || 'large'}`,
      text_alignment === 'center' ? 'text-center' : text_alignment === 'right' ? 'text-end' : '',
      this.photos().length ? '' : 'no-photo',
      this.componentData().video ? 'has-film' : '',
    ];
  });
}
