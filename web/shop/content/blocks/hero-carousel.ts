/*
 * Unpacks the slides of a record for the current kind of viewport and hands their number to a
 * `Rotation`, which keeps the state of the movement. The pointer or the focus inside the block
 * pauses it, and leaving resumes it.
 */
import { Component, computed, effect, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconButton } from '#web/core/controls/icon-button';
import { ContentService } from '../pages/content-service';
import { asList, type OneOrMany } from '../pages/page';
import { placeBlocks } from '../pages/page-blocks';
import { Rotation } from '../parts/rotation';
import { Hero, type HeroRecord } from './hero';

interface HeroCarouselRecord {
  id?: number;
  documentId?: string;
  /** The slides. The name of this field comes from the server. */
  banner_assies?: OneOrMany<HeroRecord>;
  auto_play?: boolean;
  /** Seconds. */
  play_duration?: number;
  transition_effect?: string;
}

/** Heroes that rotate automatically or by arrow buttons. */
@Component({
  selector: 'app-hero-carousel-v1',
  imports: [Hero, IconButton, TranslatePipe],
  templateUrl: './hero-carousel.html',
  styleUrl: './hero-carousel.css',
  host: {
    '(pointerenter)': 'rotation.pause()',
    '(pointerleave)': 'rotation.resume()',
    '(focusin)': 'rotation.pause()',
    '(focusout)': 'rotation.resume()',
  },
})
export class HeroCarousel {
  readonly componentData = input.required<HeroCarouselRecord>();
  readonly priority = input(false);

  private readonly device = inject(ContentService).viewportDevice;
  /** The records of the heroes. Some pages wrap them in blocks. */
  protected readonly slides = computed(() =>
    placeBlocks(asList(this.componentData().banner_assies), this.device(), '').map(
      ({ record }) => record as HeroRecord,
    ),
  );
  protected readonly rotation = new Rotation();
  /**
   * Only the three listed effects become a class, such as "carousel-fade" for "fade". Other values
   * give no class at all.
   */
  protected readonly effectClass = computed(() => {
    const effect = this.componentData().transition_effect ?? '';
    return ['fade', 'zoom', 'slide-up'].includes(effect) ? `carousel-${effect}` : '';
  });

  constructor() {
    // Reading the record has to wait for this effect, because a required input has no value yet in
    // the constructor. The effect starts the rotation anew when the record or the slides change.
    // With `auto_play` and a duration of 0 or none it passes 5 seconds, and without `auto_play` it
    // passes 0.
    effect(() => {
      const { auto_play, play_duration } = this.componentData();
      this.rotation.start(this.slides().length, auto_play ? play_duration || 5 : 0);
    });
  }
}
