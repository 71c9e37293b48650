import {
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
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
      <span class="num me-auto">{{ place() + 1 }} / {{ photos().length }}</span>
      <ng-content />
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
    '(document:keydown)': 'press($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoViewer {
  readonly photos = input.required<readonly PhotoRecord[]>();
  readonly index = input(0);
  readonly closed = output();
  /** The photo that was gone on to. */
  readonly moved = output<PhotoRecord>();
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly wanted = linkedSignal(() => this.index());
  /** After the last one was taken away, the one before is shown. */
  protected readonly place = computed(() => Math.min(this.wanted(), this.photos().length - 1));
  protected readonly photo = computed(() => this.photos()[this.place()]!);
  protected readonly day = computed(() => longDay(this.photo().imageDate));
  protected readonly address = computed(() => {
    const pixels = Math.max(innerWidth, innerHeight) * devicePixelRatio;
    return pictureAddress(photoSource(this.photo()), pixels, EnvironmentConfig);
  });

  protected step(by: 1 | -1): void {
    const count = this.photos().length;
    this.wanted.set((this.place() + by + count) % count);
    this.moved.emit(this.photo());
  }

  /** Keys belong to a dialog while one is open over the photo. */
  protected press({ key, target }: KeyboardEvent): void {
    const dialog = (target as Element).closest?.('.modal');
    if (dialog && dialog !== this.host.closest('.modal')) return;
    if (key === 'Escape') this.closed.emit();
    if (key === 'ArrowLeft') this.step(-1);
    if (key === 'ArrowRight') this.step(1);
  }
}
