import { ChangeDetectionStrategy, Component, computed, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { LibIconComponent } from '#web/core/controls/icon';
import type { PhotoRecord } from '#web/document/photo-record';
import { photoSource, pictureAddress } from '../pictures/addresses';
import { longDay } from './days';

/** One photo after the other, as large as the window. After the last comes the first. */
@Component({
  selector: 'app-photo-viewer',
  imports: [LibIconComponent, TranslatePipe],
  template: `
    <header>
      <strong class="text-truncate">{{ photo().imageName }}</strong>
      <span>{{ day() }}</span>
      <span class="num ms-auto">{{ place() + 1 }} / {{ photos().length }}</span>
      <button
        type="button"
        class="btn btn-icon text-white"
        [attr.aria-label]="'web.dialog_close' | translate"
        (click)="closed.emit()"
      >
        <lib-icon name="x" />
      </button>
    </header>
    <button type="button" class="btn btn-icon text-white" aria-label="←" (click)="step(-1)">
      <lib-icon name="chevron-left" />
    </button>
    <div class="picture">
      <img [src]="address()" [alt]="photo().imageName" [style.rotate.deg]="photo().rotation" />
    </div>
    <button type="button" class="btn btn-icon text-white" aria-label="→" (click)="step(1)">
      <lib-icon name="chevron-right" />
    </button>
  `,
  styleUrl: './photo-viewer.css',
  host: {
    role: 'dialog',
    '(document:keydown.escape)': 'closed.emit()',
    '(document:keydown.arrowLeft)': 'step(-1)',
    '(document:keydown.arrowRight)': 'step(1)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoViewer {
  readonly photos = input.required<readonly PhotoRecord[]>();
  readonly index = input(0);
  readonly closed = output();
  protected readonly place = linkedSignal(() => this.index());
  protected readonly photo = computed(() => this.photos()[this.place()]!);
  protected readonly day = computed(() => longDay(this.photo().imageDate));
  protected readonly address = computed(() => {
    const pixels = Math.max(innerWidth, innerHeight) * devicePixelRatio;
    return pictureAddress(photoSource(this.photo()), pixels, EnvironmentConfig);
  });

  protected step(by: 1 | -1): void {
    const count = this.photos().length;
    this.place.update((place) => (place + by + count) % count);
  }
}
