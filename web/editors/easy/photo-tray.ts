/*
 * Shows the photos that are still to be placed and puts a clicked one on a page. New files come in
 * by two ways, dropped on the host element or picked in a file input, and both end in the same
 * intake. Where a clicked photo goes depends on the open step: in the pages step it goes to the
 * selected photo or the open page, in the other steps to the first side that has no photos. The
 * list is computed from the session, which the filling and placing functions also receive.
 */
import { ChangeDetectionStrategy, Component, computed, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { contentOf, isFinished } from '#web/document/layout/page-side';
import { sidesOf } from '#web/document/layout/sides';
import { canBeSeen, type PhotoRecord } from '#web/document/photo-record';
import { hasHalves } from '#web/document/product-rules';
import { dropOnSide } from '#web/editors/shared/pages/box-photos';
import { PanelPhoto } from '#web/editors/shared/photos/panel/project-photo';
import { showNewest } from '#web/editors/shared/photos/panel/show-newest';
import { PhotoIntake } from '#web/editors/shared/photos/photo-intake';
import { replacePhoto } from '#web/editors/shared/photos/place-photo';
import { ProjectLibrary } from '#web/editors/shared/photos/project-library';
import { ProjectPhotos } from '#web/editors/shared/photos/project-photos';
import { putOnPage } from '#web/editors/shared/photos/put-on-page';
import { ProjectSession } from '#web/editors/shared/project-session';
import { takeFiles } from '#web/photos/intake/chosen-files';
import { DropHere } from '#web/photos/intake/drop-here';
import { FileDrop } from '#web/photos/intake/file-drop';
import { pictureEndings } from '#web/photos/intake/photo-files';
import { PhotoGrid } from '#web/photos/library/photo-grid';
import { UploadService } from '#web/photos/upload/upload-service';
import { UploadStrip } from '#web/photos/upload/upload-strip';
import { fillPages, unplacedPhotos } from './fill-pages';
import { Steps } from './steps';

/** The photos that aren't on any page yet. A photo can be dragged to a page, or clicked to go to the next empty one. */
@Component({
  selector: 'aside[app-photo-tray]',
  imports: [DropHere, Icon, PhotoGrid, PanelPhoto, TranslatePipe, UploadStrip],
  hostDirectives: [{ directive: FileDrop, outputs: ['filesDropped'] }],
  templateUrl: './photo-tray.html',
  styles: `
    :host {
      position: relative;
    }
    /* Wide enough for both photo buttons side by side, even in small windows. */
    :host(.ed-panel.ed-panel) {
      width: 17rem;
    }
    @media (max-width: 699.98px) {
      :host(.ed-panel.ed-panel) {
        width: auto;
        height: 16rem;
      }
      /* Leaves room for the button below the photos. */
      :host(.ed-panel.ed-panel) > .scroll {
        flex: 1 1 0;
        min-height: 0;
      }
    }
    footer {
      padding: 0.75rem 1rem;
    }
  `,
  host: { class: 'ed-panel', role: 'complementary', '(filesDropped)': 'intake.take($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoTray {
  private readonly session = inject(ProjectSession);
  private readonly steps = inject(Steps);
  protected readonly photos = inject(ProjectPhotos);
  protected readonly intake = inject(PhotoIntake);
  protected readonly library = inject(ProjectLibrary);
  protected readonly uploads = inject(UploadService);
  protected readonly albumCode = this.session.albumCode;
  protected readonly left = computed(() => unplacedPhotos(this.session));
  /**
   * The grid takes groups, so the tray has a single one. Its ID must stay the same as in the
   * constructor, where the photos of the group are handed over under it.
   */
  protected readonly groups = computed(() => [{ id: 'left', count: this.left().length }]);
  protected readonly pictureEndings = pictureEndings;
  /**
   * An arrow function keeps `this` when it is passed on as a value. The promise is returned so
   * that the caller can wait for the filling to end.
   */
  protected readonly fill = (): Promise<boolean> => fillPages(this.session);

  private readonly grid = viewChild(PhotoGrid);

  constructor() {
    // The grid doesn't exist yet while the constructor runs. That's why the signal itself and a
    // function are passed, which can be read later, instead of their present values.
    showNewest(this.grid, () => [{ id: 'left', photos: this.left() }]);
  }

  protected place(photo: PhotoRecord): void {
    // A photo that can't be seen is left where it is, whichever step is open.
    if (!canBeSeen(photo)) return;
    const { session } = this;
    // In this step the customer has a page in front of them, so the photo goes there and not to an
    // empty side somewhere else.
    if (this.steps.open() === 'pages') return this.placeHere(photo);
    // Both are read once, so that the whole search below works with the same state of the project.
    const [project, product] = [session.editor.project(), session.product()];
    // The front cover comes before the inside pages. The back cover gets photos only by dragging.
    const sides = project.pages.flatMap((page) =>
      sidesOf(project, page, product)
        .filter((side) => page.kind !== 'cover' || !hasHalves(page, product) || side === 'right')
        .map((side) => ({ page, side })),
    );
    // Takes the first match in page order. If a cover with halves has a photo on its right side,
    // the search goes on with the sides of the next page. Finished sides are skipped even if they
    // hold no photos.
    const empty = sides
      .map((side) => ({ ...side, project, product }))
      .find((place) => !contentOf(place).photos.length && !isFinished(place));
    // With no empty side left, the photo goes to the side that is being viewed, and `dropOnSide`
    // deals with what is already there.
    const to = empty
      ? { pageId: empty.page.id, side: empty.side }
      : { pageId: session.view.page(), side: session.view.side() };
    void dropOnSide(session, { kind: 'image', id: photo.Image }, to);
  }

  /** Replaces the selected photo, or adds the photo where the open page has room. */
  private placeHere(photo: PhotoRecord): void {
    // Only the first selected object counts. Anything but a photo, and also an empty selection,
    // leads to adding instead of replacing.
    const [selected] = this.session.editor.selected();
    if (selected?.elementType === 'image') replacePhoto(this.session, selected, photo);
    else putOnPage(this.session, photo);
  }

  protected chosen(chooser: HTMLInputElement): void {
    void this.intake.take(takeFiles(chooser));
  }
}
