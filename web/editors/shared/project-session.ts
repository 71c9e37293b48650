import { computed, DestroyRef, inject, Injector, signal, Type } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal, NgbModalOptions } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Editor } from '#web/canvas/editor';
import type { PageStage } from '#web/canvas/page-stage';
import type { EditorPolicy } from '#web/canvas/policy';
import type { NoAnswers, ProjectAnswers } from '#web/canvas/project/ask-for-project';
import { beginWithTheme } from '#web/canvas/project/begin-with-theme';
import { openCalendar } from '#web/canvas/project/open-calendar';
import { openProject, type OpenProject } from '#web/canvas/project/open-project';
import { ProjectAddress, ProjectAhead } from '#web/canvas/project/project-ahead';
import { StoredCopy, takeProjectOver } from '#web/canvas/project/save-project';
import { ASK } from '#web/core/ask';
import { DOORS } from '#web/core/doors';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals } from '#web/core/edition/globals';
import { loadEditorTexts } from '#web/core/language/texts';
import { Toasts } from '#web/core/toasts';
import type { AlbumSave } from '#web/document/album-save';
import { MonthGrids } from '#web/document/calendar/month-grids';
import { withFirstLayouts } from '#web/document/layout/automatic/start-book';
import { LayoutIndex } from '#web/document/layout/layout-index';
import { loadLayouts } from '#web/document/layout/load-layouts';
import type { NewProject } from '#web/document/new-project';
import { checkOrder } from '#web/document/order-check';
import { readProduct } from '#web/document/read-product';
import { getEditorType, getPageCount, pageRangeState } from '#web/document/product-rules';
import type { Project, Text } from '#web/document/project';
import { PhotoStore } from '#web/photos/photo-store';
import { Pictures } from '#web/photos/pictures/pictures';
import { UploadService } from '#web/photos/upload/upload-service';
import type { Command } from './commands/command';
import type { Menu } from './commands/menu';
import { Clipboard } from './objects/copies/clipboard';
import { pageLabels } from './pages/page-labels';

export interface OpenRequest extends ProjectAddress {
  /** For a project that nobody has designed yet. */
  readonly choice?: NewProject;
  readonly themeId?: string;
}

/**
 * All that belongs to the project that is open in an editor. The editor's screen provides it, and it ends with it.
 * Tools are plain functions `(session, …)` that end in `session.editor.change(stepName, …)`.
 */
export abstract class ProjectSession {
  /** As the shop's records name the editor. */
  abstract readonly editorName: AlbumSave['editor'];
  /** All that buttons, keys and the context menu offer. */
  abstract readonly commands: readonly Command[];
  abstract readonly menu: Menu;
  readonly shop = inject(DataService);
  readonly ask = inject(ASK);
  readonly toasts = inject(Toasts);
  readonly router = inject(Router);
  readonly doors = inject(DOORS, { optional: true });
  readonly user = inject(UserSessionService);
  readonly uploads = inject(UploadService);
  readonly clipboard = inject(Clipboard);
  private readonly ahead = inject(ProjectAhead);
  private readonly modals = inject(NgbModal);
  private readonly injector = inject(Injector);
  private readonly texts = inject(TranslateService);
  private readonly textsAreThere = loadEditorTexts();
  /** What was asked for last: an address may name another project before the first has come. */
  private asked?: OpenRequest;

  readonly photos: PhotoStore = new PhotoStore(() => this.editor.project());
  readonly pictures = new Pictures(EnvironmentConfig);
  /** Draws the months of a calendar. */
  readonly months = new MonthGrids(this.shop);
  readonly editor: Editor = new Editor(
    { product: readProduct({}), albumCode: '', newText: '', photo: (image) => this.photos.photo(image) },
    this.policy(),
  );
  readonly context = this.editor.context;
  readonly product = computed(() => this.context().product);
  readonly albumCode = computed(() => this.context().albumCode);
  readonly projectName = signal('');
  readonly storedName = signal('');
  /** What the shop has of the project; missing while nothing may be saved. */
  stored?: StoredCopy;
  /** Nobody had stored the project when it was opened. */
  isNew = false;
  /** The last save, which may still be on its way to the shop. */
  sending?: Promise<unknown>;
  /** The last save with all that was asked about it. */
  saving?: Promise<boolean>;

  /** Id of the open page. */
  readonly page = this.editor.pageId;
  /** The half of the open spread that tools for one page work on. */
  readonly side = signal<'left' | 'right'>('right');
  /** One large page, or all of them to look over. */
  readonly view = signal<'page' | 'overview'>('page');
  /** What the product can be laid out with; none until the shop has answered. */
  readonly layouts = signal(new LayoutIndex([]));
  /** Photos that are added to a page give it a layout for all of them. */
  readonly autoLayout = signal(false);
  /** 1 shows the whole page. */
  readonly zoom = signal(1);
  /** While a text is open in its dialog, all changes to it are one step. */
  textBout?: object;
  /** How a new text begins: like the one that was styled last. */
  readonly textLook = signal<Partial<Pick<Text, 'fontFamily' | 'fontSize' | 'fill'>>>({});
  /** The canvas of the open page, while there is one. */
  readonly stage = signal<PageStage | undefined>(undefined);
  /** The first page is there with its pictures: now the others may come. */
  readonly hasShown = signal(false);
  /** The finished product is shown beside its page. */
  readonly hasPreview = signal(false);
  /** Takes a picture of the product from its open preview: JPEG in Base64. */
  productPicture?: () => string | undefined;
  /** Pages are being picked for changes of several; `pages/page-selection.ts` knows what the picked ones mean. */
  readonly isPicking = signal(false);
  readonly pickedHalves = signal<ReadonlySet<string>>(new Set());
  /** Objects that are moved off their page go without a question. */
  readonly removesOutside = signal(false);
  /** Something is under way that other tools have to wait for. */
  readonly busy = signal<'' | 'saving' | 'ordering' | 'designing'>('');
  /** `failed`: the stored project couldn't be read whole, or may not be opened. */
  readonly state = signal<'opening' | 'open' | 'failed'>('opening');

  readonly pageCount = computed(() => getPageCount(this.editor.project().pages.length, this.product().preview));
  /** How the number of pages stands to those that can be ordered. */
  readonly pageRange = computed(() => pageRangeState(this.pageCount(), this.product().pageRange));
  /** What the customer should look at before ordering, page by page. */
  readonly issues = computed(() => checkOrder(this.editor.project(), this.context()));
  /** In the order of the pages. */
  readonly labels = computed(() =>
    pageLabels(this.editor.project(), this.product(), (key) => String(this.texts.instant(key)), AppGlobals.lang),
  );
  readonly unsaved = computed(
    () => this.editor.unsaved() || (this.editor.canSave() && this.projectName() !== this.storedName()),
  );

  /** What the customer may do with objects on the page. Asked for once, before anything else is there. */
  protected abstract policy(): EditorPolicy;

  /** Photos have come into the project, and nothing else is open: an editor may offer to go on by itself. */
  photosCame(): void | Promise<void> {}

  constructor() {
    const screen = inject(DestroyRef);
    screen.onDestroy(() => {
      this.pictures.dispose();
      this.uploads.unfollow(this.photos);
    });
    this.uploads.showElsewhere(screen);
  }

  /** Opens a stored project, or a new one where nobody has stored any. What can't be read whole is never opened. */
  async open(request: OpenRequest): Promise<void> {
    const { albumCode } = request;
    this.asked = request;
    this.state.set('opening');
    // Photos of an earlier visit may still be on their way.
    this.uploads.follow(albumCode, this.photos);
    this.stored = undefined;
    const [answers] = await Promise.all([this.answersTo(request), this.textsAreThere]);
    if (this.asked !== request) return;
    if (typeof answers !== 'object') return this.refuse(request, answers);
    const newText = String(this.texts.instant('editor.textfield_normal'));
    const opened = openProject(answers, {
      photos: this.photos,
      newText,
      choice: request.choice,
      months: this.months,
    });
    if (!opened) return this.refuse(request, 'unanswered');
    this.projectName.set(opened.name || today());
    this.storedName.set(this.projectName());
    const clientSaveTime = Math.floor(Date.now() / 1000);
    this.stored = { clientSaveTime, xml: answers.xml };
    const layouts = loadLayouts(this.shop, opened.context.product.layoutGroupCode);
    void layouts.then((index) => this.layouts.set(index));
    const laidOut = await this.laidOut(opened, layouts);
    if (!laidOut) return this.refuse(request, 'unanswered');
    const project = opened.isNew
      ? await beginWithTheme(this.shop, laidOut, opened.context.product, request.themeId)
      : laidOut;
    if (this.asked !== request) return;
    this.isNew = opened.isNew;
    this.editor.open(project, opened.context);
    this.state.set('open');
    const { missingPhotos } = opened;
    if (missingPhotos.length) this.toasts.error('toaster.photos_missing', { value1: shortList(missingPhotos) });
    void takeProjectOver(this.shop, albumCode, clientSaveTime);
  }

  /** A new project has holders for its first photos, and a calendar its months. */
  private async laidOut(opened: OpenProject, layouts: Promise<LayoutIndex>): Promise<Project | undefined> {
    const { project, context, isNew } = opened;
    if (getEditorType(context.product.preview) === 'CALENDAR')
      return openCalendar(this.shop, this.months, opened, await layouts);
    return isNew ? withFirstLayouts(project, context, await layouts, Math.random) : project;
  }

  /** Opens a dialog of the editor's, which may inject this session; answers its result, or nothing when it was closed. */
  async dialog<Result, Dialog = unknown>(
    component: Type<Dialog>,
    options: NgbModalOptions = {},
    prepare?: (dialog: Dialog) => void,
  ): Promise<Result | undefined> {
    const { injector } = this;
    const dialog = this.modals.open(component, { centered: true, backdrop: 'static', injector, ...options });
    prepare?.(dialog.componentInstance as Dialog);
    return (dialog.result as Promise<Result>).catch(() => undefined);
  }

  /** A project that is refused to a guest may be that of a customer who isn't signed in yet. */
  private async answersTo(request: OpenRequest): Promise<ProjectAnswers | NoAnswers> {
    const answers = await this.ahead.take(request);
    if (answers !== 'refused' || this.user.isSignedIn() || !this.doors) return answers;
    const outcome = await this.doors.signIn({ reason: 'editor' });
    return outcome === 'closed' ? answers : this.ahead.take(request);
  }

  private async refuse(request: OpenRequest, reason: NoAnswers): Promise<void> {
    this.state.set('failed');
    if (reason === 'no-product')
      await this.ask({
        title: 'modal.product_not_available_title',
        text: 'modal.product_not_available_description',
        buttons: [{ answer: 'shop', text: 'modal.product_not_available_ok' }],
      });
    else if (reason === 'unanswered') {
      const again = await this.ask({
        title: 'modal.project_xml_timed_out_title',
        text: 'modal.project_xml_timed_out_desc',
        buttons: [{ answer: 'again', text: 'modal.project_xml_timed_out_reload_btn' }],
      });
      if (again) return this.open(request);
    }
    await this.router.navigateByUrl('/');
  }
}

/** The first few names, and how many more there are. */
const shortList = (names: readonly string[]): string =>
  names.slice(0, 5).join(', ') + (names.length > 5 ? ` … (+${names.length - 5})` : '');

/** The name of a new project: "07.03.26". */
function today(now = new Date()): string {
  return [now.getDate(), now.getMonth() + 1, now.getFullYear() % 100]
    .map((part) => String(part).padStart(2, '0'))
    .join('.');
}
