import { ChangeDetectionStrategy, Component, computed, effect, inject, signal, viewChild } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import type { PhotoRecord } from '#web/document/photo-record';
import { isSoldByPrint } from '#web/document/product-traits';
import { DropHere } from '#web/photos/intake/drop-here';
import { FileDrop } from '#web/photos/intake/file-drop';
import { longDay } from '#web/photos/library/days';
import { PhotoGrid } from '#web/photos/library/photo-grid';
import { between, tick, tickedOf } from '#web/photos/library/selection';
import { UploadService } from '#web/photos/upload/upload-service';
import { UploadStrip } from '#web/photos/upload/upload-strip';
import { turnLeft } from '../../auto-design/turn-left';
import { ProjectSession } from '../../project-session';
import { PhotoIntake } from '../photo-intake';
import { ProjectLibrary } from '../project-library';
import { type PhotoFilter, ProjectPhotos } from '../project-photos';
import { PanelEdge, panelWidth } from './panel-edge';
import { PhotoPreview } from './photo-preview';
import { photosByDay, type PhotoSort, photoSorts } from './photos-by-day';
import { PanelPhoto } from './project-photo';
import { showNewest } from './show-newest';

/**
 * Panel with the project's photos under their days. The customer ticks photos and adds them to the product together.
 */
@Component({
  selector: 'app-day-panel',
  imports: [
    DropHere,
    Hint,
    IconButton,
    Icon,
    NgbDropdownModule,
    PanelEdge,
    PhotoGrid,
    PhotoPreview,
    PanelPhoto,
    TranslatePipe,
    UploadStrip,
  ],
  hostDirectives: [{ directive: FileDrop, outputs: ['filesDropped'] }],
  templateUrl: './day-panel.html',
  styleUrl: './day-panel.css',
  host: {
    class: 'ed-panel',
    role: 'complementary',
    '[style.--panel-width.px]': 'width()',
    '(filesDropped)': 'intake.take($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayPanel {
  protected readonly session = inject(ProjectSession);
  protected readonly photos = inject(ProjectPhotos);
  protected readonly intake = inject(PhotoIntake);
  protected readonly library = inject(ProjectLibrary);
  protected readonly uploads = inject(UploadService);
  protected readonly albumCode = this.session.albumCode;
  protected readonly width = panelWidth;
  protected readonly uses = this.session.shownUses;
  protected readonly target = this.session.kind.photoTarget;

  protected readonly filters: readonly PhotoFilter[] = ['all', 'used', 'unused'];
  protected readonly sorts = photoSorts;
  /**
   * Ticked photos are added to the pages in this order. Books and calendars begin with the oldest ones, because they
   * tell a story.
   */
  protected readonly sort = signal<PhotoSort>(
    isSoldByPrint(this.session.product().preview) ? 'date_taken_desc' : 'date_taken_asc',
  );
  protected readonly days = computed(() => photosByDay(this.photos.shown(), this.sort()));
  private readonly inOrder = computed(() => this.days().flatMap(({ photos }) => photos));

  protected readonly ticked = this.photos.ticked;
  protected readonly allTicked = computed(() => tickedOf(this.ticked(), this.unused(this.inOrder())));
  private readonly tickedPhotos = computed(() => this.inOrder().filter(({ Image }) => this.ticked().has(Image)));
  protected readonly count = computed(() => this.tickedPhotos().length);
  /** The ticked photos that no page shows. */
  protected readonly spare = computed(() =>
    this.tickedPhotos().filter(({ Image }) => !this.session.photos.uses().has(Image)),
  );
  private anchor?: string;
  protected readonly preview = signal<PhotoRecord | undefined>(undefined);
  protected readonly longDay = longDay;
  protected readonly tickedOf = tickedOf;

  private readonly grid = viewChild(PhotoGrid);

  constructor() {
    showNewest(this.grid, this.days);
    // Photos that have left the project are no longer ticked.
    effect(() => {
      const there = new Set(this.photos.all().map(({ Image }) => Image));
      this.ticked.update((ticked) => {
        const gone = [...ticked.values()].filter(({ Image }) => !there.has(Image));
        return tick(ticked, gone, false);
      });
    });
  }

  protected click(photo: PhotoRecord, isRange: boolean): void {
    const isTicked = !this.ticked().has(photo.Image);
    const range = isRange ? between(this.inOrder(), this.anchor, photo.Image) : [];
    this.ticked.update((ticked) => tick(ticked, [...range, photo], isTicked));
    this.anchor = photo.Image;
  }

  /** Photos that are already on a page can only be ticked one by one, so that none is added twice by accident. */
  protected unused(photos: readonly PhotoRecord[]): readonly PhotoRecord[] {
    return photos.filter(({ Image }) => !this.uses().has(Image));
  }

  protected tickAll({ target }: Event, photos = this.inOrder()): void {
    const { checked } = target as HTMLInputElement;
    this.ticked.update((ticked) => tick(ticked, checked ? this.unused(photos) : photos, checked));
  }

  /** Turns the ticked photos that no page shows. Photos on pages are turned there, one by one. */
  protected readonly turn = (): Promise<void> => turnLeft(this.session, this.spare());

  /**
   * Adds the ticked photos in the order of the list, whatever the order of the clicks. Photos that found no place stay
   * ticked.
   */
  protected async add(): Promise<void> {
    const photos = this.tickedPhotos();
    await this.target?.add(this.session, photos);
    const uses = this.session.photos.uses();
    const placed = photos.filter(({ Image }) => uses.has(Image));
    this.ticked.update((ticked) => tick(ticked, placed, false));
  }
}
