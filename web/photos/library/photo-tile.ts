import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { LibIconComponent } from '#web/core/controls/icon';
import type { PhotoRecord } from '#web/document/photo-record';
import { PhotoThumb } from './photo-thumb';

/** A photo of the library with its name and number, to be ticked. */
@Component({
  selector: 'app-photo-tile',
  imports: [LibIconComponent, PhotoThumb],
  template: `
    <button
      type="button"
      class="tile w-100"
      [class.is-selected]="isSelected()"
      [attr.aria-pressed]="isSelected()"
      [disabled]="!photo()"
      [title]="photo()?.imageName ?? ''"
    >
      <app-photo-thumb [photo]="photo()" />
      @if (isSelected()) {
        <span class="tile-check"><lib-icon name="check" /></span>
      }
      @if (photo(); as shown) {
        <span class="tile-cap">
          <span>{{ shown.imageName }}</span>
          <span class="num">{{ number() }}</span>
        </span>
      }
    </button>
  `,
  styles: `
    :host {
      display: block;
      align-self: start;
      min-width: 0;
    }
    .is-selected app-photo-thumb {
      outline: 2.5px solid var(--select);
      outline-offset: 2px;
      border-radius: var(--r-paper);
    }
    button:disabled {
      cursor: default;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoTile {
  /** Missing until it is loaded: its place is there already. */
  readonly photo = input.required<PhotoRecord | undefined>();
  readonly number = input.required<number>();
  readonly isSelected = input(false);
}
