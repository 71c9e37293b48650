import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** Cover photo of an album, rotated as the customer has turned it. */
@Component({
  selector: 'app-album-cover',
  template: `<img
    [src]="picture()"
    [class]="turn() ? 'turned-' + turn() : ''"
    alt=""
    loading="lazy"
    draggable="false"
  />`,
  styleUrl: './photo-thumb.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AlbumCover {
  readonly picture = input.required<string>();
  readonly turn = input<0 | 90 | 180 | 270>();
}
