import { computed, DestroyRef, effect, inject, Injector, type Signal, signal, type Type } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal, type NgbModalOptions } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import type { OrderedOption } from '#web/api/ordered-options';
import { PriceService } from '#web/api/price-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Editor } from '#web/canvas/editor';
import type { PageStage } from '#web/canvas/page-stage';
import type { EditorPolicy } from '#web/canvas/policy';
import type { ProjectAnswers } from '#web/canvas/project/ask-for-project';
import type { OpenProject } from '#web/canvas/project/open-project';
import { textWidth } from '#web/canvas/texts/text-width';
import { type Ask, ASK } from '#web/core/ask';
import { DOORS } from '#web/core/doors';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals } from '#web/core/edition/globals';
import { Toasts } from '#web/core/toasts';
import type { AlbumSave } from '#web/document/album-save';
import { MonthGrids } from '#web/document/calendar/month-grids';
import type { Wish } from '#web/document/layout/automatic/choose';
import { LayoutIndex } from '#web/document/layout/layout-index';
import { checkOrder } from '#web/document/order-check';
import { readProduct } from '#web/document/read-product';
import type { PhotoRecord } from '#web/document/photo-record';
import type { Look } from '#web/document/placement/looks';
import type { Resolutions } from '#web/document/placement/resolution';
import type { Album } from '#web/document/prints/formats';
import { paidPages } from '#web/document/prints/prints';
import { changedOption, getPageCount, pageRangeState } from '#web/document/product-rules';
import type { Project, Text } from '#web/document/project';
import { PhotoStore } from '#web/photos/photo-store';
import { Pictures } from '#web/photos/pictures/pictures';
import { UploadService } from '#web/photos/upload/upload-service';
import { lookBehindMonths } from './calendar/look-behind-months';
import type { Command } from './commands/command';
import type { Menu } from './commands/menu';
import { Clipboard } from './objects/copies/clipboard';
import type { Occupation } from './occupy';
import { opener, type OpenRequest } from './opening';
import { pageLabels } from './pages/page-labels';
import { mayOrderPrints } from './prints/order-prints';
import { Saves } from './saves';
import { usualWays, type Ways } from './ways';

/** Where photos go that are ticked in the panel and added together. */
export interface PhotoTarget {
  /** What the customer knows it by. Ticks hold for one place. */
  readonly name: Signal<string>;
  /** Key of what the button says of it, with its name as a value. */
  readonly tooltip: string;
  /** Key of what a photo that lies there already says. */
  readonly usedText: string;
  add(photos: readonly PhotoRecord[]): void;
}

export interface NamedAlbum extends Album {
  readonly name: string;
}

/** Photos that have come into the open project. */
export interface Arrival {
  /** Those that came now, for a project that may have others on its pages. */
  readonly chosen: readonly PhotoRecord[];
  /** Where the library was open: all that are ticked there now, also such as the project had before. */
  readonly ticked?: readonly PhotoRecord[];
  /** Opens the library again. */
  readonly pick: () => Promise<void>;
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
  readonly ways: Ways = usualWays;
  readonly shop = inject(DataService);
  readonly prices = inject(PriceService);
  readonly toasts = inject(Toasts);
  readonly router = inject(Router);
  readonly doors = inject(DOORS, { optional: true });
  readonly user = inject(UserSessionService);
  readonly uploads = inject(UploadService);
  readonly clipboard = inject(Clipboard);
  readonly modals = inject(NgbModal);
  private readonly injector = inject(Injector);
  readonly texts = inject(TranslateService);
  /** The editor has been left: what it had begun to ask ends there. */
  isOver = false;
  private readonly question = inject(ASK);
  readonly ask: Ask = async (question) => (this.isOver ? undefined : this.question(question));

  readonly photos: PhotoStore = new PhotoStore(() => this.editor.project());
  /** How often each photo lies on what is shown: the whole project, or a part of it that stands for itself. */
  readonly shownUses: Signal<ReadonlyMap<string, number>> = this.photos.uses;
  /** Missing where photos are only placed one by one. */
  readonly photoTarget?: PhotoTarget;
  readonly pictures = this.picturesOfPages();
  /** Draws the months of a calendar. */
  readonly months = new MonthGrids(this.shop, textWidth);
  readonly editor: Editor = new Editor(
    { product: readProduct({}), albumCode: '', newText: '', photo: (image) => this.photos.photo(image) },
    this.policy(),
  );
  readonly context = this.editor.context;
  readonly product = computed(() => this.context().product);
  /** How fine pictures have to be on what is shown. */
  readonly resolutions: Signal<Resolutions> = this.product;
  readonly albumCode = computed(() => this.context().albumCode);
  readonly projectName = signal('');
  /** Photos of the project are on their way. */
  readonly isUploading = computed(() => this.uploads.isBusyWith(this.albumCode(), this.editor.project().photos));
  readonly saves = new Saves();
  /** What the customer has chosen for automatic designs. They read it, and none writes it. */
  readonly wish = signal<Wish>({});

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
  /** What a template wants a book's title to look like. */
  titleLook: Partial<Text> = {};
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
  readonly pricedPages = computed(() => paidPages(this.editor.project(), this.product()));
  /** How the number of pages stands to those that can be ordered. */
  readonly pageRange = computed(() => pageRangeState(this.pageCount(), this.product().pageRange));
  /** What the customer should look at before ordering, page by page. */
  readonly issues = computed(() => checkOrder(this.editor.project(), this.context()));
  /** In the order of the pages. */
  readonly labels = computed(() =>
    pageLabels(this.editor.project(), this.product(), (key) => String(this.texts.instant(key)), AppGlobals.lang),
  );
  readonly unsaved = computed(
    () => this.editor.unsaved() || (this.editor.canSave() && this.projectName() !== this.saves.storedName()),
  );

  /** What the customer may do with objects on the page. Asked for once, before anything else is there. */
  protected abstract policy(): EditorPolicy;

  /** Gives new pages what the others wear, in the same step. */
  dressPages(_pageIds: readonly string[], _step: object): void | Promise<void> {}

  /** What becomes of a photo that is dropped on another one: it lies beside it, or takes its place. */
  addOrReplace(): Promise<'add' | 'replace' | undefined> {
    return this.ask({
      title: 'modal.swap_image_msg',
      text: 'modal.swap_image_text',
      buttons: [
        { answer: 'add', text: 'modal.add_new_image' },
        { answer: 'replace', text: 'modal.replace_image' },
      ],
    });
  }

  /** A photo has a border, a mask or a frame: whether the selected one may lose what it wears for another of them. */
  mayWear?(look: Look): Promise<boolean>;

  protected picturesOfPages(): Pictures {
    const pictures = new Pictures(EnvironmentConfig);
    inject(DestroyRef).onDestroy(() => pictures.dispose());
    return pictures;
  }

  /** Ends with a project that can't be opened, or that the customer doesn't want any more: back to where they came from. */
  async leave(): Promise<void> {
    if (this.isOver) return;
    const { router } = this;
    const from = String(router.lastSuccessfulNavigation()?.previousNavigation?.finalUrl ?? '/');
    const screenOf = (url: string) => url.split(/[/?]/)[1];
    await router.navigateByUrl(screenOf(from) === screenOf(router.url) ? '/' : from);
  }

  /** Goes on with a copy in place of the open project. */
  async goOnWithCopy(albumCode: string): Promise<void> {
    await this.router.navigateByUrl(this.router.url.replace(this.albumCode(), albumCode));
  }

  /** Photos have come into the project, and nothing else is open: an editor may offer to go on by itself. */
  photosCame(_arrival: Arrival): void | Promise<void> {}

  /** The product lies now where it stood, or stands: an editor may have a design for that. */
  productTurned(): void | Promise<void> {}

  /** Photos will never arrive, and are about to leave the project. Their places stay empty unless an editor closes them. */
  photosLost(_photos: readonly PhotoRecord[]): void {}

  /** Lays the pages out with the project's photos. Missing where the library of photos doesn't offer it. */
  get designPages(): (() => Promise<void>) | undefined {
    return undefined;
  }

  /** What a save stores and an order sends: one album, or one for each format of prints, the first one first. */
  albums(): readonly NamedAlbum[] {
    return [{ project: this.editor.project(), context: this.context(), name: this.projectName() }];
  }

  /** The whole project, where the shop keeps more of it than the album that was asked for; nothing if a part is missing. */
  whole(opened: OpenProject, _answers: ProjectAnswers): Promise<OpenProject | undefined> {
    return Promise.resolve(opened);
  }

  /** The project with what was chosen in the cart since it was saved. */
  asOrdered(project: Project, options: ReadonlyMap<string, OrderedOption>): Project {
    const { papers, envelopes } = this.product();
    const chosen = options.get(this.albumCode());
    const paper = changedOption(papers, project.paper, chosen?.paperCode);
    const envelope = changedOption(envelopes, project.envelope, chosen?.envelopesCode);
    return paper || envelope
      ? { ...project, paper: paper ?? project.paper, envelope: envelope ?? project.envelope }
      : project;
  }

  /** Whether the project can be stored as it is. Whoever says no has told the customer why, unless nobody asked. */
  maySave(_isQuiet = false): boolean {
    return true;
  }

  /** Whether the project is ordered as it is, after all that there is to ask. */
  mayOrder(): Promise<boolean> {
    return mayOrderPrints(this);
  }

  /** Goes on as a project that the shop doesn't have yet. Missing where the shop itself makes the copy. */
  becomeCopy?(): void;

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
    lookBehindMonths(this);
  }

  /** Opens a stored project, or a new one where nobody has stored any. What can't be read whole is never opened. */
  readonly open: (request: OpenRequest) => Promise<void> = opener(this);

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
