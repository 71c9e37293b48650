/*
 * Opens a modal that lists albums as radio buttons and resolves to the ID of the one the customer
 * confirms or has just created. `chooseAlbum` puts the caller's `AlbumChoice` into the dialog's
 * signal, and the list, the default and the texts are computed from it. The dialog adds no photos
 * itself: listing and creating go through the two callbacks of the choice, and the caller uses the
 * returned ID.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal, type NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Icon } from '#web/core/controls/icon';
import { AlbumCover } from '../../library/album-cover';
import { type Album, isAccepted, turnOfCover } from '../../library/library-store';
import type { AlbumKind } from '../album-tasks';

export interface AlbumChoice {
  readonly kind: AlbumKind;
  /** ID of the album that is chosen at first. */
  readonly preset?: string;
  /** Number of photos to add. */
  readonly count: number;
  /**
   * A function rather than an array, so that a signal read inside it keeps the dialog's list up to
   * date while it is open.
   */
  readonly albums: () => readonly Album[];
  /**
   * Undefined means that no album was created. The dialog then stays open.
   */
  readonly create: () => Promise<Album | undefined>;
}

/** Lets the customer choose or create an album for photos. Returns its ID. */
export async function chooseAlbum(modals: NgbModal, choice: AlbumChoice): Promise<string | undefined> {
  const dialog = modals.open(ChooseAlbumDialog, { centered: true, scrollable: true });
  // The template reads `choice()!`, so the choice has to be set in the same turn as `open`, before
  // Angular first renders the dialog.
  (dialog.componentInstance as ChooseAlbumDialog).choice.set(choice);
  // ng-bootstrap rejects `result` when a dialog is dismissed, for example by the cancel button or
  // Escape. That becomes undefined here, so callers need no error handling for it.
  return (dialog.result as Promise<string>).catch(() => undefined);
}

@Component({
  selector: 'app-choose-album',
  imports: [AlbumCover, DialogHeader, Icon, TranslatePipe],
  template: `
    <form class="modal-content border-0" (submit)="choose($event)">
      <app-dialog-header>{{ texts().title | translate }}</app-dialog-header>
      <div class="modal-body">
        <p class="text-secondary">{{ 'web.myphotos_total_photos' | translate: { d: choice()!.count } }}</p>
        <div class="pick">
          <button type="button" (click)="create()">
            <span class="blank"><lib-icon name="plus" /></span>{{ texts().create | translate }}
          </button>
          @for (album of albums(); track album.ID) {
            <input
              class="btn-check"
              type="radio"
              name="album"
              [id]="'album-' + album.ID"
              [checked]="album.ID === chosen()"
              (change)="picked.set(album.ID)"
            />
            <label [for]="'album-' + album.ID">
              @if (album.previewURL) {
                <app-album-cover [picture]="album.previewURL" [turn]="turnOfCover(album)" />
              } @else {
                <span class="blank"><lib-icon name="album" /></span>
              }
              <span class="me-auto text-truncate">{{ album.albumName }}</span>
              <span class="text-secondary num">{{ album.imageCount }}</span>
              <lib-icon name="check" />
            </label>
          }
        </div>
      </div>
      <div class="modal-footer border-0 pt-0">
        <button type="button" class="btn btn-outline-secondary" (click)="modal.dismiss()">
          {{ 'web.myphotos_album_add_pop_up_cancel_cta' | translate }}
        </button>
        <button type="submit" class="btn btn-primary" [disabled]="!chosen()">{{ texts().ok | translate }}</button>
      </div>
    </form>
  `,
  styleUrl: './choose-album.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class ChooseAlbumDialog {
  protected readonly modal = inject(NgbActiveModal);
  readonly choice = signal<AlbumChoice | undefined>(undefined);
  protected readonly turnOfCover = turnOfCover;
  /**
   * Stays undefined until the customer clicks a radio button, so that `chosen` can tell a real
   * pick from a default.
   */
  protected readonly picked = signal<string | undefined>(undefined);
  protected readonly albums = computed(() => this.choice()!.albums().filter(isAccepted));
  /**
   * A pick wins over the preset, and the preset over the first album listed. With albums A and B
   * and preset B, B is checked until the customer clicks A. Without a pick, a preset or any album
   * this is undefined, which disables the submit button.
   */
  protected readonly chosen = computed(() => this.picked() ?? this.choice()!.preset ?? this.albums()[0]?.ID);
  protected readonly texts = computed(() =>
    this.choice()!.kind === 'album'
      ? {
          title: 'web.myphotos_contextual_toalbum',
          create: 'web.myphotos_create_new_album',
          ok: 'web.myphotos_favorite_selected_ok',
        }
      : {
          title: 'web.myphotos_share_title',
          create: 'web.myphotos_create_new_shared_album',
          ok: 'web.myphotos_contextual_share',
        },
  );

  protected async create(): Promise<void> {
    // Creating an album also chooses it: the dialog closes with the new ID at once, without a
    // further confirmation.
    const album = await this.choice()!.create();
    if (album) this.modal.close(album.ID);
  }

  protected choose(event: Event): void {
    // Otherwise the browser would submit the form itself and load a new page.
    event.preventDefault();
    this.modal.close(this.chosen());
  }
}
