import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';
import { Icon } from '#web/core/controls/icon';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { canBeSeen, type PhotoRecord } from '#web/document/photo-record';
import { photoSource, pictureAddress } from '../pictures/addresses';

/** A photo in a list, rotated as the customer has turned it. Shows a placeholder until there is a picture. */
@Component({
  selector: 'app-photo-thumb',
  imports: [Icon],
  template: `
    @if (isMissing()) {
      <span class="blank"><lib-icon name="photo-off" /></span>
    } @else if (address(); as source) {
      @if (failedAt() === source) {
        <span class="blank"><lib-icon name="photo-off" /></span>
      } @else {
        <img
          [src]="source"
          [alt]="alt()"
          [class]="photo()?.rotation ? 'turned-' + photo()!.rotation : ''"
          loading="lazy"
          decoding="async"
          draggable="false"
          (error)="failedAt.set(source)"
        />
      }
    } @else if (photo(); as known) {
      <span class="blank"><lib-icon [name]="known.upload === 'failed' ? 'photo-off' : 'photo-up'" /></span>
    } @else {
      <span class="blank skel"></span>
    }
  `,
  styleUrl: './photo-thumb.css',
  // Loads a failed picture again when the connection is back.
  host: { '(window:online)': "failedAt.set('')" },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoThumb {
  readonly photo = input.required<PhotoRecord | undefined>();
  /** The photo couldn't be loaded. */
  readonly isMissing = input(false);
  /** Length of the longer side in pixels. */
  readonly size = input(300);
  readonly alt = input('');
  protected readonly failedAt = signal('');
  protected readonly address = computed(() => {
    const photo = this.photo();
    return photo && canBeSeen(photo) ? pictureAddress(photoSource(photo), this.size(), EnvironmentConfig) : '';
  });
}
