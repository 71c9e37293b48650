import {
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { pageNames } from '#web/document/pages/page-names';
import { isSoldByPrint } from '#web/document/product-traits';
import type { PageObject, Photo } from '#web/document/project';
import { LayoutsPanel } from '#web/editors/shared/layouts/layouts-panel';
import { canEdit } from '#web/editors/shared/photo-editor/edited-picture';
import { openPhotoEditor } from '#web/editors/shared/photo-editor/open';
import { PageDrop } from '#web/editors/shared/photos/page-drop';
import { PhotoIntake } from '#web/editors/shared/photos/photo-intake';
import { replacePhoto } from '#web/editors/shared/photos/place-photo';
import { ProjectPhotos } from '#web/editors/shared/photos/project-photos';
import { marginBeside } from '#web/editors/shared/preview/open-preview';
import { ProjectSession } from '#web/editors/shared/project-session';
import { TextPlaces } from '#web/editors/shared/texts/text-places';
import { OpenPage } from '#web/editors/shared/workspace/open-page';
import { takeFiles } from '#web/photos/intake/chosen-files';
import { pictureEndings } from '#web/photos/intake/photo-files';
import { PhotoTray } from './photo-tray';
import { Steps } from './steps';
import { writeOnPage } from './write-text';

const isPhoto = (object: PageObject): boolean => object.elementType === 'image' && canEdit(object);

/** Shows the pages one at a time, with tools for the open page below. */
@Component({
  selector: 'app-page-step',
  imports: [LayoutsPanel, Icon, OpenPage, PageDrop, PhotoTray, TextPlaces, TranslatePipe],
  templateUrl: './page-step.html',
  styleUrl: './page-step.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageStep {
  protected readonly session = inject(ProjectSession);
  private readonly steps = inject(Steps);
  readonly designs = output();
  private readonly photos = inject(ProjectPhotos);
  private readonly intake = inject(PhotoIntake);
  /** The panel that is open beside the page. */
  protected readonly panel = signal<'photos' | 'layouts' | undefined>(undefined);
  private readonly chooser = viewChild.required<ElementRef<HTMLInputElement>>('chooser');
  /** The empty holder for which the customer is choosing a file. */
  private waiting?: Photo;
  protected readonly pictureEndings = pictureEndings;
  protected readonly writeText = writeOnPage;
  /** Space for the arrows and the preview beside the page, and for the page number below. */
  protected readonly margins = computed(() => ({
    top: 24,
    right: 16 + marginBeside(this.session),
    bottom: 48,
    left: 72,
  }));
  /** The photo that the photo tool edits: the selected one, or the first one on the page. */
  protected readonly photo = computed(() => {
    const { editor } = this.session;
    return editor.selected().find(isPhoto) ?? editor.page()?.objects.find(isPhoto);
  });
  protected readonly hasThemes = computed(() => this.steps.all().some(({ id }) => id === 'designs'));

  /**
   * "Pages 4–5 of 28", or the name of a cover or month. Undefined for prints, which show their number of copies there.
   */
  protected readonly position = computed(() => {
    const { editor, view, product, pageCount, labels } = this.session;
    const project = editor.project();
    if (project.pages.length < 2 || isSoldByPrint(product().preview)) return undefined;
    const index = project.pages.findIndex(({ id }) => id === view.page());
    const { left, right } = pageNames(project, product())[index] ?? {};
    const numbers = [left, right].filter((name) => typeof name === 'number');
    if (numbers.length > 1)
      return { text: 'easy.position_spread', values: { value1: left, value2: right, value3: pageCount() } };
    if (numbers.length) return { text: 'easy.position', values: { value1: numbers[0], value2: pageCount() } };
    return { name: labels()[index]?.short };
  });

  protected editPhoto(): void {
    const photo = this.photo();
    if (photo) void openPhotoEditor(this.session, photo);
  }

  protected toggle(panel: 'photos' | 'layouts'): void {
    this.panel.update((open) => (open === panel ? undefined : panel));
  }

  protected choose(holder: Photo): void {
    this.waiting = holder;
    this.chooser().nativeElement.click();
  }

  /** Puts the first chosen file into the empty holder. The other files only join the photos beside the page. */
  protected async chosen(): Promise<void> {
    const { intake, photos, session, waiting } = this;
    const files = takeFiles(this.chooser().nativeElement);
    const before = photos.newest();
    await intake.take(files);
    // Finds the new photo by its arrival, because a file with a wrong extension is renamed.
    const [image = ''] = photos.newest() === before ? [] : photos.newest();
    const photo = session.photos.photo(image);
    if (photo && waiting) replacePhoto(session, waiting, photo);
  }
}
