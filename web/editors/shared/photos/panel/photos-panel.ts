/*
 * Connects the project's photos with the commands of the open editor. Files that are dropped on
 * the panel or picked in the file chooser both go to the intake, which adds them to the project.
 * The list, its count and the jump to new photos all read the same filtered list,
 * `photos.shown()`. Pressing a photo's actions either enlarges it through `preview` or puts it on
 * the page, and the enlarged photo also decides which one is marked.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { canBeSeen, type PhotoRecord } from '#web/document/photo-record';
import { takeFiles } from '#web/photos/intake/chosen-files';
import { DropHere } from '#web/photos/intake/drop-here';
import { FileDrop } from '#web/photos/intake/file-drop';
import { pictureEndings } from '#web/photos/intake/photo-files';
import { PhotoGrid } from '#web/photos/library/photo-grid';
import { UploadService } from '#web/photos/upload/upload-service';
import { UploadStrip } from '#web/photos/upload/upload-strip';
import { arrangePhotos } from '../../auto-design/arrange-photos';
import { autoDesignConfirm, canAutoDesign } from '../../auto-design/auto-design';
import { autoFillImages, canFillEmpty } from '../../auto-design/fill-in-order';
import { ProjectSession } from '../../project-session';
import { PhotoIntake } from '../photo-intake';
import { ProjectLibrary } from '../project-library';
import { type PhotoFilter, ProjectPhotos } from '../project-photos';
import { putOnPage } from '../put-on-page';
import { PanelAlbums } from './panel-albums';
import { PhotoPreview } from './photo-preview';
import { PanelPhoto } from './project-photo';
import { showNewest } from './show-newest';

/** Panel with the project's photos, which shows which of them are used and lets the customer add them to the pages. */
@Component({
  selector: 'app-photos-panel',
  imports: [
    DropHere,
    Hint,
    IconButton,
    Icon,
    NgbDropdownModule,
    PanelAlbums,
    PhotoGrid,
    PhotoPreview,
    PanelPhoto,
    TranslatePipe,
    UploadStrip,
  ],
  hostDirectives: [{ directive: FileDrop, outputs: ['filesDropped'] }],
  templateUrl: './photos-panel.html',
  styleUrl: './photos-panel.css',
  host: { class: 'ed-panel', role: 'complementary', '(filesDropped)': 'intake.take($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotosPanel {
  private readonly session = inject(ProjectSession);
  protected readonly photos = inject(ProjectPhotos);
  protected readonly intake = inject(PhotoIntake);
  protected readonly library = inject(ProjectLibrary);
  protected readonly uploads = inject(UploadService);
  protected readonly albumCode = this.session.albumCode;
  protected readonly uses = this.session.photos.uses;

  /**
   * Undefined until the template has rendered the grid, so it is passed on as a signal and read
   * only when scrolling.
   */
  private readonly grid = viewChild(PhotoGrid);

  protected readonly filters: readonly PhotoFilter[] = ['all', 'used', 'unused'];
  /**
   * The grid gets a single group. Its id must be the same as the one given to `showNewest` below,
   * which uses it to tell the grid where to scroll.
   */
  protected readonly groups = computed(() => [{ id: 'project-photos', count: this.photos.shown().length }]);
  /** The photo that is shown enlarged beside the panel. */
  protected readonly preview = signal<PhotoRecord | undefined>(undefined);
  /** `Image` of the enlarged photo, or of the photo in the selected holder. */
  protected readonly marked = computed(() => {
    const [object] = this.session.editor.selected();
    // The enlarged photo goes first. Without one, the mark follows the selected holder, and an
    // empty holder or another kind of object marks nothing.
    return this.preview()?.Image ?? (object?.elementType === 'image' ? object.currentImageName : undefined);
  });
  protected readonly canDesign = computed(() => canAutoDesign(this.session));
  protected readonly design = (): Promise<void> => autoDesignConfirm(this.session);
  /**
   * Also true for a project without photos, since `every` holds for an empty list.
   */
  protected readonly isAllUsed = computed(() => this.photos.all().every(({ Image }) => this.uses().has(Image)));
  protected readonly canFill = computed(() => canFillEmpty(this.session));
  protected readonly fill = (): Promise<void> => autoFillImages(this.session);
  protected readonly pictureEndings = pictureEndings;

  constructor() {
    // Has to run in the constructor, because `showNewest` calls `inject` and `effect`, which need
    // an injection context. The photos come from the filtered list, so a new photo that the filter
    // hides causes no scrolling.
    showNewest(this.grid, () => [{ id: 'project-photos', photos: this.photos.shown() }]);
  }

  protected look(photo: PhotoRecord): void {
    this.preview.set(photo);
  }

  protected place(photo: PhotoRecord): void {
    // Closes the enlarged view even if the photo can't be placed, as the check comes afterwards.
    this.preview.set(undefined);
    if (canBeSeen(photo)) putOnPage(this.session, photo);
  }

  protected chosen(chooser: HTMLInputElement): void {
    // Nothing waits for the promise: photos appear through the project's signals as they are read.
    void this.intake.take(takeFiles(chooser));
  }

  protected readonly arrange = (): Promise<void> => arrangePhotos(this.session);
}
