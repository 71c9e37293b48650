import {
  computed,
  DestroyRef,
  effect,
  inject,
  Injectable,
  Injector,
  type ProviderToken,
  signal,
  type Type,
  untracked,
} from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal, type NgbModalOptions } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { PriceService } from '#web/api/price-service';
import { isSameCustomer } from '#web/api/session/user-info';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Editor } from '#web/canvas/editor';
import type { PageStage } from '#web/canvas/page-stage';
import { textWidth } from '#web/canvas/texts/text-width';
import { type Ask, ASK } from '#web/core/ask';
import { DOORS } from '#web/core/doors';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { dateLocale } from '#web/core/edition/globals';
import { Toasts } from '#web/core/toasts';
import { MonthGrids } from '#web/document/calendar/month-grids';
import type { Wish } from '#web/document/layout/automatic/choosing/choose';
import { LayoutIndex } from '#web/document/layout/layout-index';
import { checkPages } from '#web/document/order-check';
import { pageLabels } from '#web/document/pages/page-labels';
import { paidPages } from '#web/document/prints/prints';
import { getPageCount, pageRangeState, customerPageCount } from '#web/document/product-rules';
import { readProduct } from '#web/document/read-product';
import { PhotoStore } from '#web/photos/photo-store';
import { Pictures } from '#web/photos/pictures/pictures';
import { UploadService } from '#web/photos/upload/upload-service';
import { LatePhotos } from '#web/projects/late-photos';
import type { ProjectAddress } from '#web/projects/project-ahead';
import { EDITOR_KIND } from './editor-kind';
import { Clipboard } from './objects/copies/clipboard';
import { PanelPlace } from './panel-place';
import { ProjectView } from './project-view';
import { lacksSave, Saves } from './saves';

/** Work on a project that other tools have to wait for. */
export type Occupation = 'saving' | 'ordering' | 'designing';

/**
 * The state of the open project, shared by all tools of an editor and provided by its screen. Tools are plain functions
 * `(session, …)` that end in `session.editor.change(stepName, …)`. State that only some tools need is in services of
 * its own, which `get` returns.
 */
@Injectable()
export class ProjectSession {
  /** Everything that is special to the open editor. */
  readonly kind = inject(EDITOR_KIND);
  readonly shop = inject(DataService);
  readonly prices = inject(PriceService);
  readonly toasts = inject(Toasts);
  readonly router = inject(Router);
  readonly doors = inject(DOORS, { optional: true });
  readonly user = inject(UserSessionService);
  readonly uploads = inject(UploadService);
  readonly latePhotos = inject(LatePhotos);
  readonly clipboard = inject(Clipboard);
  readonly modals = inject(NgbModal);
  private readonly injector = inject(Injector);
  /**
   * Returns another service of the editor's screen. Injected when it is needed, because the service may itself need
   * this session.
   */
  readonly get = <Service>(service: ProviderToken<Service>): Service => untracked(() => this.injector.get(service));
  readonly texts = inject(TranslateService);
  /** Whether the editor has been left. Its questions and dialogs aren't shown any more then. */
  isOver = false;
  private readonly question = inject(ASK);
  readonly ask: Ask = async (question) => (this.isOver ? undefined : this.question(question));

  readonly photos: PhotoStore = new PhotoStore(() => this.editor.project());
  readonly shownUses = computed(() => this.kind.shownUses(this));
  /** Pictures of the pages; projects that are open side by side may share them. */
  readonly pictures = inject(Pictures, { optional: true }) ?? picturesOfScreen();
  readonly months = new MonthGrids(this.shop, textWidth);
  readonly editor: Editor = new Editor(
    { product: readProduct({}), albumCode: '', newText: '', photo: (image) => this.photos.photo(image) },
    this.kind.policy,
    () => this.toasts.info('web.missing_characters'),
  );
  readonly context = this.editor.context;
  readonly product = computed(() => this.context().product);
  readonly resolutions = computed(() => this.kind.resolutions(this));
  readonly albumCode = computed(() => this.context().albumCode);
  readonly projectName = signal('');
  /** Whether photos of the project are being uploaded. */
  readonly isUploading = computed(() => this.uploads.isBusyWith(this.albumCode(), this.editor.project().photos));
  readonly saves = new Saves();
  /** The customer's choices for automatic designs. The designs read them and never change them. */
  readonly wish = signal<Wish>({});

  /** The panels beside the page. */
  readonly panels = new PanelPlace(this);
  readonly view: ProjectView = new ProjectView(this.editor.pageId);
  /** The layouts for the product. Empty until the shop has answered. */
  readonly layouts = signal(new LayoutIndex([]));
  /** Whether a page gets a new layout for all of its photos when some are added. */
  readonly autoLayout = signal(false);
  /** Opens another project in place of this one. Set by `Opening`. */
  open!: (address: ProjectAddress) => Promise<void>;
  /** Takes a picture of the product from its open preview: JPEG in Base64. */
  productPicture?: () => string | undefined;
  /** Whether to delete objects without a question when they are moved off their page. */
  readonly removesOutside = signal(false);
  /** Only set by `occupy`. The work that other tools have to wait for. */
  readonly occupied = signal<{ readonly occupation: Occupation } | undefined>(undefined);
  readonly busy = computed(() => this.occupied()?.occupation ?? '');
  /**
   * Whether nothing can be ordered now. An order waits for a running save, so that no click is lost while the project
   * is saved automatically.
   */
  readonly mayNotOrder = computed(() => this.state() !== 'open' || (!!this.busy() && this.busy() !== 'saving'));
  /** `failed`: the stored project couldn't be read whole, or may not be opened. */
  readonly state = signal<'opening' | 'open' | 'failed'>('opening');

  readonly pageCount = computed(() => getPageCount(this.editor.project().pages.length, this.product().preview));
  /** The number of pages as shown in the cart and in the shop. */
  readonly customerPageCount = computed(() => customerPageCount(this.pageCount(), this.product().preview));
  readonly pricedPages = computed(() => paidPages(this.editor.project(), this.product()));
  /** Compares the number of pages with the numbers that can be ordered. */
  readonly pageRange = computed(() => pageRangeState(this.pageCount(), this.product().pageRange));
  /** What the customer should check on the pages before ordering. */
  readonly issues = computed(() =>
    checkPages(this.editor.project(), this.context()).filter((issue) => !this.kind.unmarkedFlaws.includes(issue.case)),
  );
  /** The labels of all pages, in their order. */
  readonly labels = computed(() =>
    pageLabels(this.editor.project(), this.product(), (key) => String(this.texts.instant(key)), dateLocale),
  );
  readonly unsaved = computed(() => lacksSave(this.editor, this.projectName(), this.saves));

  constructor() {
    const screen = inject(DestroyRef);
    screen.onDestroy(() => {
      this.isOver = true;
      this.uploads.unfollow(this.photos);
    });
    this.uploads.addProgressDisplay(screen, this.albumCode);
    effect(() => {
      const user = this.user.isSignedIn() && this.user.user();
      // The owner's e-mail address may change while the project is open.
      if (user && isSameCustomer(this.saves.owner ?? null, user)) this.saves.owner = user;
    });
    effect(() => {
      if (!this.view.hasShown()) return;
      untracked(() => {
        this.panels.begin();
        void this.kind.begin(this);
      });
    });
  }

  /** Waits for the canvas of the open page, which appears a moment after the customer has left the overview. */
  readonly shownStage = (): Promise<PageStage> => this.until(this.view.stage);

  /** Waits until a value that depends on signals is defined, and returns it. */
  until<T>(value: () => T | undefined): Promise<T> {
    const { injector } = this;
    return new Promise((resolve) => {
      const watch = effect(
        () => {
          const found = value();
          if (found === undefined) return;
          watch.destroy();
          resolve(found);
        },
        { injector },
      );
    });
  }

  /** Opens a dialog that may inject this session. Returns its result, or undefined if the customer has closed it. */
  async dialog<Result, Dialog = unknown>(
    component: Type<Dialog>,
    options: NgbModalOptions = {},
    prepare?: (dialog: Dialog) => void,
  ): Promise<Result | undefined> {
    const { injector, isOver } = this;
    if (isOver) return undefined;
    const dialog = this.modals.open(component, { centered: true, backdrop: 'static', injector, ...options });
    prepare?.(dialog.componentInstance as Dialog);
    return (dialog.result as Promise<Result>).catch(() => undefined);
  }
}

function picturesOfScreen(): Pictures {
  const pictures = new Pictures(EnvironmentConfig);
  inject(DestroyRef).onDestroy(() => pictures.dispose());
  return pictures;
}
