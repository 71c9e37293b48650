import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { ProjectSession } from '#web/editors/shared/project-session';
import { discard } from './draft';
import { Drafts } from './drafts';
import { Finishing } from './finishing';
import { LeftOutDialog } from './left-out-dialog';

/** More photos on a page look crowded. */
const CROWDED = 4;

/** Says what the program has made of the photos, and asks whether it may stay. */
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
    () =>
      this.session
        .issues()
        .flatMap(({ objects }) => objects)
        .filter((issue) => issue.case === 'emptyPage').length,
  );
  /** Photos that were left out, but for those put on a page since, and those whose upload was stopped. */
  protected readonly leftOut = computed(() => {
    const { photos } = this.session;
    return this.draft().leftOut.filter(({ photo: { Image } }) => !photos.uses().has(Image) && photos.photo(Image));
  });

  /** What was said of the cover and of the design, as long as the book still has them. */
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
