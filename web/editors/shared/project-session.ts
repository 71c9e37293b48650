import {
  computed,
  DestroyRef,
  effect,
  inject,
  Injectable,
  Injector,
  linkedSignal,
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
import { paidPages } from '#web/document/prints/prints';
import { getPageCount, pageRangeState, toldPages } from '#web/document/product-rules';
import { readProduct } from '#web/document/read-product';
import { PhotoStore } from '#web/photos/photo-store';
import { Pictures } from '#web/photos/pictures/pictures';
import { UploadService } from '#web/photos/upload/upload-service';
import { LatePhotos } from '#web/projects/late-photos';
import { EDITOR_KIND } from './editor-kind';
import { Clipboard } from './objects/copies/clipboard';
import { pageLabels } from './pages/page-labels';
import { PanelPlace } from './panel-place';
import { lacksSave, Saves } from './saves';

/** What a project can be taken up with, so that other tools have to wait for it. */
export type Occupation = 'saving' | 'ordering' | 'designing';

/**
 * What all tools share of the project that is open in an editor. The editor's screen provides the session, which ends with
 * it. Tools are plain functions `(session, …)` that end in `session.editor.change(stepName, …)`. What only some of them
 * keep in mind is a service of their own, which `get` answers.
 */
@Injectable()
export class ProjectSession {
  /** What the open editor does of its own. */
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
  /** Another service of the editor's screen. Asked for when it is needed, as it may need this session itself. */
  readonly get = <Service>(service: ProviderToken<Service>): Service => untracked(() => this.injector.get(service));
  readonly texts = inject(TranslateService);
  /** The editor has been left: what it had begun to ask ends there. */
  isOver = false;
  private readonly question = inject(ASK);
  readonly ask: Ask = async (question) => (this.isOver ? undefined : this.question(question));

  readonly photos: PhotoStore = new PhotoStore(() => this.editor.project());
  readonly shownUses = computed(() => this.kind.shownUses(this));
  /** Pictures of the pages; projects that are open side by side may share them. */
  readonly pictures = inject(Pictures, { optional: true }) ?? picturesOfScreen();
  /** Draws the months of a calendar. */
  readonly months = new MonthGrids(this.shop, textWidth);
  readonly editor: Editor = new Editor(
    { product: readProduct({}), albumCode: '', newText: '', photo: (image) => this.photos.photo(image) },
    this.kind.policy,
  );
  readonly context = this.editor.context;
  readonly product = computed(() => this.context().product);
  readonly resolutions = computed(() => this.kind.resolutions(this));
  readonly albumCode = computed(() => this.context().albumCode);
  readonly projectName = signal('');
  /** Photos of the project are on their way. */
  readonly isUploading = computed(() => this.uploads.isBusyWith(this.albumCode(), this.editor.project().photos));
  readonly saves = new Saves();
  /** What the customer has chosen for automatic designs, which read it and never write it. */
  readonly wish = signal<Wish>({});

  /** What is open beside the page. */
  readonly panels = new PanelPlace(this);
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
  /** 1 shows the whole page, as whoever comes from the others wants to see it. */
  readonly zoom = linkedSignal({ source: this.view, computation: () => 1 });
  /** The canvas of the open page, while there is one. */
  readonly stage = signal<PageStage | undefined>(undefined);
  /** The first page is there with its pictures: now the others may come. */
  readonly hasShown = signal(false);
  /** The finished product is shown beside its page. */
  readonly hasPreview = signal(false);
  /** Takes a picture of the product from its open preview: JPEG in Base64. */
  productPicture?: () => string | undefined;
  /** The page over which a photo or a layout is being dragged. */
  readonly aimedPage = signal('');
  /** Pages are being picked for changes of several; `pages/page-selection.ts` knows what the picked ones mean. */
  readonly isPicking = signal(false);
  readonly pickedHalves = signal<ReadonlySet<string>>(new Set());
  /** Objects that are moved off their page go without a question. */
  readonly removesOutside = signal(false);
  /** Belongs to `occupy`, which marks what other tools have to wait for. */
  readonly occupied = signal<{ readonly occupation: Occupation } | undefined>(undefined);
  readonly busy = computed(() => this.occupied()?.occupation ?? '');
  /** Nothing can be ordered now. A save is waited for, so that no press is lost while the project saves itself. */
  readonly mayNotOrder = computed(() => this.state() !== 'open' || (!!this.busy() && this.busy() !== 'saving'));
  /** `failed`: the stored project couldn't be read whole, or may not be opened. */
  readonly state = signal<'opening' | 'open' | 'failed'>('opening');

  readonly pageCount = computed(() => getPageCount(this.editor.project().pages.length, this.product().preview));
  /** The number of pages as the cart and the shop tell it. */
  readonly toldPages = computed(() => toldPages(this.pageCount(), this.product().preview));
  readonly pricedPages = computed(() => paidPages(this.editor.project(), this.product()));
  /** How the number of pages stands to those that can be ordered. */
  readonly pageRange = computed(() => pageRangeState(this.pageCount(), this.product().pageRange));
  readonly issues = computed(() => this.kind.issues(this));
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
    this.uploads.showElsewhere(screen);
    effect(() => {
      if (this.user.isSignedIn()) this.saves.owner ??= this.user.user()?.Email;
    });
    effect(() => {
      if (!this.hasShown()) return;
      untracked(() => {
        this.panels.begin();
        void this.kind.begin(this);
      });
    });
  }

  /** The canvas of the open page, which comes a moment after the view of all pages was left. */
  readonly shownStage = (): Promise<PageStage> => this.until(this.stage);

  /** Waits for a value that other signals lead to; resolves with the first that there is. */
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

  /** Opens a dialog of the editor's, which may inject this session; answers its result, or nothing when it was closed. */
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
