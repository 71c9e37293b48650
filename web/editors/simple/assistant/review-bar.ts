import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { ProjectSession } from '#web/editors/shared/project-session';
import { discard } from './draft';
import { Drafts } from './drafts';
import { Finishing } from './finishing';
import { LeftOutDialog } from './left-out-dialog';

/** A book counts as crowded from this many photos per page. */
const CROWDED = 4;

/** Describes the automatically designed book and asks the customer to keep or discard it. */
@Component({
  selector: 'section[app-review-bar]',
  imports: [Icon, TranslatePipe],
  templateUrl: './review-bar.html',
  styleUrl: './review-bar.css',
  host: { class: 'review', role: 'status' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReviewBar {
  protected readonly session = inject(ProjectSession);
  protected readonly drafts = inject(Drafts);
  private readonly finishing = inject(Finishing);
  protected readonly draft = computed(() => this.drafts.open()!);
  protected readonly photoCount = computed(() => this.session.photos.uses().size);
  protected readonly arrived = computed(() => this.photoCount() - this.finishing.waiting());
  protected readonly isCrowded = computed(() => this.photoCount() >= CROWDED * this.session.pageCount());
  protected readonly blankPages = computed(
    () => this.session.issues().filter((issue) => issue.case === 'emptyPage').length,
  );
  /** The photos that were left out and can still be added: those not on a page yet whose upload wasn't stopped. */
  protected readonly leftOut = computed(() => {
    const { photos } = this.session;
    return this.draft().leftOut.filter(({ photo: { Image } }) => !photos.uses().has(Image) && photos.photo(Image));
  });

  /** The cover photo and pack that were chosen automatically. Undefined once the customer has replaced them. */
  protected readonly cover = computed(() => {
    const { cover } = this.draft();
    const page = this.session.editor.project().pages.find(({ kind }) => kind === 'cover');
    const isThere = page?.objects.some(
      (object) => object.elementType === 'image' && object.currentImageName === cover?.photo.Image,
    );
    return isThere ? cover : undefined;
  });
  protected readonly packName = computed(() => {
    const { pack } = this.draft();
    return pack?.code === this.session.editor.project().design?.packCode ? pack?.name : undefined;
  });

  protected readonly discard = (): void => discard(this.session, this.draft());

  protected readonly showLeftOut = (): Promise<void> =>
    this.session.dialog(LeftOutDialog, { size: 'lg', scrollable: true });
}
