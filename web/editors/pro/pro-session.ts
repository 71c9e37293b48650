import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { Editor } from '#web/canvas/editor';
import type { PageStage } from '#web/canvas/page-stage';
import { proPolicy } from '#web/canvas/policy';
import { askForProject } from '#web/canvas/project/ask-for-project';
import { openProject } from '#web/canvas/project/open-project';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { loadEditorTexts } from '#web/core/language/texts';
import { readProduct } from '#web/document/product';
import { PhotoStore } from '#web/photos/photo-store';
import { Pictures } from '#web/photos/pictures/pictures';
import { UploadService } from '#web/photos/upload/upload-service';

/**
 * All that belongs to the project that is open in the pro editor. The editor's screen provides it, and it ends with it.
 * Tools are plain functions `(session, …)` that end in `session.editor.change(stepName, …)`.
 */
@Injectable()
export class ProSession {
  private readonly shop = inject(DataService);
  private readonly texts = inject(TranslateService);
  private readonly textsAreThere = loadEditorTexts();
  private readonly uploads = inject(UploadService);

  readonly photos: PhotoStore = new PhotoStore(() => this.editor.project());
  readonly pictures = new Pictures(EnvironmentConfig);
  readonly editor: Editor = new Editor(
    { product: readProduct({}), albumCode: '', newText: '', photo: (image) => this.photos.photo(image) },
    proPolicy,
  );
  readonly context = this.editor.context;
  readonly product = computed(() => this.context().product);
  readonly albumCode = computed(() => this.context().albumCode);
  readonly projectName = signal('');

  /** Id of the open page. */
  readonly page = this.editor.pageId;
  /** The half of the open spread that tools for one page work on. */
  readonly side = signal<'left' | 'right'>('right');
  /** One large page, or all of them to look over. */
  readonly view = signal<'page' | 'overview'>('page');
  /** 1 shows the whole page. */
  readonly zoom = signal(1);
  /** The canvas of the open page, while there is one. */
  readonly stage = signal<PageStage | undefined>(undefined);
  /** Something is under way that other tools have to wait for: a text to show, or nothing. */
  readonly busy = signal('');
  /** `failed`: the stored project couldn't be read whole. */
  readonly state = signal<'opening' | 'open' | 'failed'>('opening');

  constructor() {
    const screen = inject(DestroyRef);
    screen.onDestroy(() => {
      this.pictures.dispose();
      this.uploads.unfollow(this.photos);
    });
    this.uploads.showElsewhere(screen);
  }

  async open(productCode: string, albumCode: string): Promise<void> {
    this.state.set('opening');
    // Photos of an earlier visit may still be on their way.
    this.uploads.follow(albumCode, this.photos);
    const [answers] = await Promise.all([askForProject(this.shop, { productCode, albumCode }), this.textsAreThere]);
    const newText = String(this.texts.instant('editor.textfield_normal'));
    const opened = typeof answers === 'object' && openProject(answers, { photos: this.photos, newText });
    if (!opened) return this.state.set('failed');
    this.projectName.set(opened.name);
    this.editor.open(opened.project, opened.context);
    this.state.set('open');
  }
}
