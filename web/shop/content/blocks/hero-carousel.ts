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
  /** The field's name is the server's. */
  banner_assies?: OneOrMany<HeroRecord>;
  auto_play?: boolean;
  /** Seconds. */
  play_duration?: number;
  transition_effect?: string;
}

/** Heroes that take turns, by themselves or by their arrows. */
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
  /** The heroes. Some pages have them as blocks, with the hero's record inside. */
  protected readonly slides = computed(() =>
    placeBlocks(asList(this.componentData().banner_assies), this.device(), '').map(
      ({ record }) => record as HeroRecord,
    ),
  );
  protected readonly rotation = new Rotation();
  protected readonly effectClass = computed(() => {
    const effect = this.componentData().transition_effect ?? '';
    return ['fade', 'zoom', 'slide-up'].includes(effect) ? `carousel-${effect}` : '';
  });

  constructor() {
    effect(() => {
      const { auto_play, play_duration } = this.componentData();
      this.rotation.start(this.slides().length, auto_play ? play_duration || 5 : 0);
    });
  }
}
