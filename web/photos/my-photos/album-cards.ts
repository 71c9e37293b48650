/*
 * Draws albums and projects as the same kind of card and keeps no state of its own.
 * `AlbumOverview` builds matching cards from the library store, and a click sends only the card's
 * ID back out. The receiver turns that ID into a view or a rename, and the result shows once new
 * cards come in.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { AlbumCover } from '../library/album-cover';
import { ProjectPicture } from '../pictures/project-picture';

/** Card of an album or a project. */
export interface Card {
  /**
   * Must be unique within the list, because the loop tracks cards by it and both outputs identify
   * a card by it alone.
   */
  readonly id: string;
  readonly name: string;
  readonly count: number;
  /**
   * If empty, an album gets a placeholder icon, whereas a project still hands the empty value to
   * its picture component.
   */
  readonly picture: string;
  /** The picture shows a product. */
  readonly isProject?: boolean;
  /**
   * Applies to album covers only; the project branch of the template ignores it.
   */
  readonly turn?: 0 | 90 | 180 | 270;
  /** The people with whom the album is shared, or who share it. */
  readonly note?: string;
  /** Whether the album's invitation is still unanswered. */
  readonly isNew?: boolean;
  /**
   * If false, the name stays visible, but its button is disabled and has no pencil.
   */
  readonly mayRename: boolean;
}

@Component({
  selector: 'app-album-cards',
  imports: [AlbumCover, Icon, ProjectPicture, TranslatePipe],
  template: `
    @for (card of cards(); track card.id) {
      <div class="album">
        <button
          type="button"
          class="cover"
          [attr.aria-label]="card.name + (card.isNew ? ': ' + ('web.myphotos_new_album' | translate) : '')"
          (click)="opened.emit(card.id)"
        >
          @if (card.isProject) {
            <app-project-picture [picture]="card.picture" />
          } @else if (card.picture) {
            <app-album-cover [picture]="card.picture" [turn]="card.turn" />
          } @else {
            <span class="blank"><lib-icon name="album" /></span>
          }
          @if (card.isNew) {
            <b class="badge rounded-pill">{{ 'web.myphotos_new_album' | translate }}</b>
          }
        </button>
        <button
          type="button"
          class="btn btn-light name"
          [disabled]="!card.mayRename"
          [title]="card.name"
          (click)="renamed.emit(card.id)"
        >
          <span class="text-truncate">{{ card.name }}</span>
          @if (card.mayRename) {
            <lib-icon name="pencil" />
          }
        </button>
        <span class="text-secondary num">{{ 'web.myphotos_albumlist_photocount' | translate: { d: card.count } }}</span>
        @if (card.note) {
          <span class="text-secondary text-truncate" [title]="card.note">{{ card.note }}</span>
        }
      </div>
    }
  `,
  styleUrl: './album-cards.css',
  host: { class: 'tiles' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AlbumCards {
  /**
   * Needs a new array for each change: with OnPush, altering the existing one in place doesn't
   * refresh the cards.
   */
  readonly cards = input.required<readonly Card[]>();
  readonly opened = output<string>();
  /**
   * Emits when renaming is requested, before any name has changed.
   */
  readonly renamed = output<string>();
}
