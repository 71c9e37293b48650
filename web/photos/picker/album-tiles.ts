/*
 * Draws one button per album, with the name and image count below either the cover photo or, when
 * `previewURL` is empty, a plain album icon. It keeps no state of its own: the parent passes the
 * albums in, and a click hands the whole album object back, so the parent decides what opening it
 * means.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { Icon } from '#web/core/controls/icon';
import { AlbumCover } from '../library/album-cover';
import { type Album, turnOfCover } from '../library/library-store';

/** Albums shown by their cover photos. */
@Component({
  selector: 'app-album-tiles',
  imports: [AlbumCover, Icon],
  template: `
    @for (album of albums(); track album.ID) {
      <button type="button" class="tile" [title]="album.albumName" (click)="opened.emit(album)">
        @if (album.previewURL) {
          <app-album-cover [picture]="album.previewURL" [turn]="turnOfCover(album)" />
        } @else {
          <span class="blank"><lib-icon name="album" /></span>
        }
        <span class="tile-cap">
          <span>{{ album.albumName }}</span>
          <span class="num">{{ album.imageCount }}</span>
        </span>
      </button>
    }
  `,
  styles: `
    .blank {
      display: grid;
      place-items: center;
      aspect-ratio: 3 / 2;
      background: var(--ground);
      color: var(--ink-2);
      border-radius: var(--r-paper);
    }
    .blank .icon {
      width: 2.5rem;
      height: 2.5rem;
      stroke-width: 1.25;
    }
  `,
  host: { class: 'tiles' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AlbumTiles {
  readonly albums = input.required<readonly Album[]>();
  readonly opened = output<Album>();
  /**
   * A template reaches only the members of its class, so the imported function needs this field to
   * be callable there.
   */
  protected readonly turnOfCover = turnOfCover;
}
