/*
 * Lists the photos that the open draft left out, grouped by reason, and puts the picked ones back
 * into the book. The list is worked out once from the draft, the photos in use and the stored
 * records, while the picks live in a signal that drives the tiles and the button. Confirming first
 * extends the wish, then changes the project, and only then looks up where the photos ended up.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Icon } from '#web/core/controls/icon';
import type { LeftOut } from '#web/document/layout/automatic/choosing/choose-photos';
import { withPhotosBack } from '#web/document/layout/automatic/later/take-back';
import type { PhotoRecord } from '#web/document/photo-record';
import type { PageObject } from '#web/document/project';
import { layoutOptions } from '#web/editors/shared/pages/box-photos';
import { showPage } from '#web/editors/shared/pages/page-commands';
import { ProjectSession } from '#web/editors/shared/project-session';
import { PhotoThumb } from '#web/photos/library/photo-thumb';
import { Drafts } from './drafts';

/** Shows the photos that were left out of an automatically designed book, and why. The customer can add them back. */
@Component({
  selector: 'app-left-out-dialog',
  imports: [DialogHeader, Icon, PhotoThumb, TranslatePipe],
  template: `
    <app-dialog-header>{{ 'lite.editor_assistant.left_out_title' | translate }}</app-dialog-header>
    <div class="modal-body">
      @for (group of groups; track group.why) {
        <h2 class="h3">{{ 'lite.editor_assistant.why_' + group.why | translate }}</h2>
        <div class="tiles">
          @for (photo of group.photos; track photo.Image) {
            <button
              type="button"
              class="tile"
              [class.is-selected]="picked().has(photo.Image)"
              [attr.aria-pressed]="picked().has(photo.Image)"
              [title]="photo.imageName"
              (click)="pick(photo.Image)"
            >
              <app-photo-thumb [photo]="photo" [size]="300" [alt]="photo.imageName" />
              @if (picked().has(photo.Image)) {
                <span class="tile-check"><lib-icon name="check" /></span>
              }
            </button>
          }
        </div>
      }
    </div>
    <div class="modal-footer">
      <button type="button" class="btn btn-primary" [disabled]="!picked().size" (click)="takeBack()">
        {{ 'lite.editor_assistant.take_back' | translate: { value1: picked().size } }}
      </button>
    </div>
  `,
  styles: `
    .tiles {
      --tile: 9rem;
      margin-bottom: 1.5rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LeftOutDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  private readonly drafts = inject(Drafts);
  protected readonly picked = signal<ReadonlySet<string>>(new Set());
  /**
   * Without an open draft the list is empty. Photos that have found their way onto a page since
   * the draft was made are skipped.
   */
  private readonly photos = computed(() => {
    const uses = this.session.photos.uses();
    return (this.drafts.open()?.leftOut ?? []).filter(({ photo }) => !uses.has(photo.Image));
  });
  /**
   * Evaluated once when the dialog is created, so the tiles stay put while it is open, and the
   * fields above must be initialized first. The array sets the order of the headings. A reason
   * missing from it would not be shown, and `satisfies` doesn't report that. Photos without a
   * record drop out, and so do groups left empty.
   */
  protected readonly groups = (['blurred', 'double', 'full'] as const satisfies readonly LeftOut['why'][])
    .map((why) => ({
      why,
      photos: this.photos().flatMap(({ photo, why: reason }) =>
        reason === why ? (this.session.photos.photo(photo.Image) ?? []) : [],
      ),
    }))
    .filter(({ photos }) => photos.length);

  protected pick(image: string): void {
    this.picked.update((picked) => {
      // Works on a copy, because a signal that gets the same Set back doesn't notify its readers.
      // `delete` returns false if the photo wasn't picked, and only then is it added.
      const next = new Set(picked);
      if (!next.delete(image)) next.add(image);
      return next;
    });
  }

  protected takeBack(): void {
    const { session } = this;
    const back = [...this.picked()].flatMap((image) => session.photos.photo(image) ?? []);
    // Merges the picks with photos kept earlier, including picks that turn out to have no room
    // below.
    session.wish.update((wish) => ({ ...wish, kept: new Set([...(wish.kept ?? []), ...this.picked()]) }));
    session.editor.change('add_image', (project) =>
      withPhotosBack(project, back, layoutOptions(session), (image) => session.photos.photo(image)),
    );
    // Finds the first page in book order that holds any of the returned photos, whatever the order
    // of picking. If none was placed, the view stays where it is.
    const there = session.editor.project().pages.find(({ objects }) => objects.some(isAmong(back)));
    if (there) showPage(session, there.id);
    const uses = session.photos.uses();
    // Checks the result of the change: if three photos were picked and only two are now in use,
    // the customer is told that the book is full.
    if (back.some(({ Image }) => !uses.has(Image))) session.toasts.info('lite.editor_assistant.why_full');
    this.modal.close();
  }
}

const isAmong =
  (photos: readonly PhotoRecord[]) =>
  (object: PageObject): boolean =>
    object.elementType === 'image' && photos.some(({ Image }) => Image === object.currentImageName);
