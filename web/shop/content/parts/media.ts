import { Component, computed, effect, inject, input, linkedSignal, signal } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { retryWhenBack } from '#web/api/mend-when-back';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { EnvironmentConfig } from '#web/core/edition/environment';
import type { CmsFile, CmsMedia, OneOrMany } from '../pages/page';
import { fileAddress, mediaFile, otherWidths } from '../values/image-address';
import { FilmDialog } from './film-dialog';

/** Pause before a failed picture is loaded again. Doubles after each failure. */
const firstPauseMs = 2000;

/** One picture, or one silent looping video, that fills its parent. */
@Component({
  selector: 'app-media',
  imports: [Icon, IconButton, TranslatePipe],
  templateUrl: './media.html',
  styleUrl: './media.css',
})
export class Media {
  private readonly modals = inject(NgbModal);

  readonly slide = input<OneOrMany<CmsMedia | CmsFile> | string>();
  /** Classes of the picture, such as "object-fit-cover w-100 h-100". */
  readonly fitFill = input<string | null>();
  /** Whether the picture is among the first that the visitor sees. */
  readonly priority = input(false);
  /** A video that a click on the picture plays. */
  readonly video = input<CmsMedia | null>();
  /** Width at which the picture is shown, in the syntax of the `sizes` attribute. */
  readonly sizes = input('100vw');

  protected readonly file = computed(() => mediaFile(this.slide()));
  /** For users who prefer reduced motion, silent films don't start by themselves. */
  protected readonly prefersStill = matchMedia('(prefers-reduced-motion: reduce)').matches;
  protected readonly isPlaying = signal(false);
  protected readonly isVideo = computed(() => !!this.file()?.mime?.startsWith('video/'));
  protected readonly address = computed(() =>
    fileAddress(this.file()?.url, EnvironmentConfig.RESOURCE_URL_AMAZON_LAMDA),
  );
  protected readonly srcset = computed(
    () => otherWidths(this.address(), EnvironmentConfig.RESOURCE_URL_AMAZON_LAMDA) || null,
  );
  protected readonly title = computed(() => (this.slide() as CmsMedia | undefined)?.title || null);
  protected readonly alternative = computed(() => {
    const slide = this.slide() as CmsMedia | undefined;
    return this.file()?.alternativeText || slide?.description || slide?.title || '';
  });
  protected readonly filmAddress = computed(() =>
    fileAddress(mediaFile(this.video() ?? undefined)?.url, EnvironmentConfig.RESOURCE_URL_AMAZON_LAMDA),
  );
  /**
   * Whether the picture can't be loaded. Only its background is shown then, without the browser's icon for broken
   * images.
   */
  protected readonly isBroken = linkedSignal({ source: this.address, computation: () => false });
  private pauseMs = firstPauseMs;

  constructor() {
    const tryAgain = () => this.isBroken.set(false);
    retryWhenBack(this.isBroken, tryAgain);
    effect((onCleanup) => {
      if (!this.isBroken()) return;
      const timer = setTimeout(tryAgain, this.pauseMs);
      this.pauseMs *= 2;
      onCleanup(() => clearTimeout(timer));
    });
  }

  protected play(): void {
    const dialog = this.modals.open(FilmDialog, { size: 'lg', centered: true, scrollable: true, backdrop: 'static' });
    (dialog.componentInstance as FilmDialog).address.set(this.filmAddress());
  }
}
