/*
 * Joins the parts of the instant editor into one route: bar, dock, page, photos, preview and
 * calendar entries. It provides its own DesignStore and PackStore, so the parts inside it share
 * them and another editor starts with new ones. Most members are computed from the session and
 * tell the template which parts suit the product. The component itself holds only what concerns
 * the view, namely whether the photos are shown and which calendar day is open. Clicks on the page
 * arrive in `clicked`, which passes the focus to the text field or opens a day.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { isPlanner } from '#web/document/calendar/drawn/looks';
import type { CalendarDate } from '#web/document/calendar/entries';
import { customerPageCount } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import type { PageObject, Point } from '#web/document/project';
import { BarPrice } from '#web/editors/shared/bar-price';
import { DayEntries } from '#web/editors/shared/calendar/day-entries';
import { changeLook } from '#web/editors/shared/calendar/look-dialog';
import { changeMembers } from '#web/editors/shared/calendar/members-dialog';
import { clickedDay, monthsOnPage } from '#web/editors/shared/calendar/open-day';
import { CommandButton } from '#web/editors/shared/commands/command-button';
import { ContextMenu } from '#web/editors/shared/commands/context-menu';
import { CommandKeys } from '#web/editors/shared/commands/keys';
import { DesignStore } from '#web/editors/shared/design/design-store';
import { editorProviders } from '#web/editors/shared/editor-providers';
import { EditorRoute } from '#web/editors/shared/editor-route';
import { PackStore } from '#web/editors/shared/packs/pack-store';
import { PageBoxes } from '#web/editors/shared/pages/page-boxes';
import { addBehindOpen, canAddPage, growTo, hasFreePages, largerCounts } from '#web/editors/shared/pages/page-commands';
import { PageIssuesList } from '#web/editors/shared/pages/page-issues';
import { PageStrip } from '#web/editors/shared/pages/page-strip';
import { PageDrop } from '#web/editors/shared/photos/page-drop';
import { DayPanel } from '#web/editors/shared/photos/panel/day-panel';
import { PhotoIntake } from '#web/editors/shared/photos/photo-intake';
import { EditorPreview } from '#web/editors/shared/preview/editor-preview';
import { marginBeside, showPreview } from '#web/editors/shared/preview/open-preview';
import { askToTurnPhone, isSmallWindow } from '#web/editors/shared/small-window';
import { LookAround } from '#web/editors/shared/workspace/look-around';
import { OpenPage } from '#web/editors/shared/workspace/open-page';
import { FileDrop } from '#web/photos/intake/file-drop';
import { isLeafedThrough } from '#web/previews/preview-settings';
import { Dock } from './dock';
import { instant } from './instant';
import { InstantBar } from './instant-bar';
import { ObjectBar } from './page/object-bar';
import { PageGround } from './page/page-ground';
import { PagePeek } from './page/page-peek';
import { TextField } from './page/text-field';
import { addEmptyPrints, canAddPrints } from './retro/prints-of-one';

/**
 * The instant editor for products with pages. Photos are on one side, and either the overview or a single page on the
 * other.
 */
@Component({
  selector: 'app-instant-editor',
  imports: [
    BarPrice,
    CommandButton,
    CommandKeys,
    ContextMenu,
    DayPanel,
    DayEntries,
    Dock,
    EditorPreview,
    FileDrop,
    InstantBar,
    Icon,
    LookAround,
    NgbDropdownModule,
    ObjectBar,
    OpenPage,
    PageBoxes,
    PageDrop,
    PageGround,
    PageIssuesList,
    PagePeek,
    PageStrip,
    TextField,
    TranslatePipe,
  ],
  providers: [editorProviders(instant), DesignStore, PackStore],
  templateUrl: './instant-editor.html',
  styleUrl: './instant-editor.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstantEditor extends EditorRoute {
  protected readonly intake = inject(PhotoIntake);
  /**
   * The window size only sets the start value. Resizing the window later doesn't change the
   * signal.
   */
  protected readonly hasPhotos = signal(!isSmallWindow());
  /** Space for the toolbars around the page. */
  protected readonly margins = computed(() => ({
    top: 72,
    right: marginBeside(this.session),
    bottom: 104,
    left: 56,
  }));
  /** The calendar day whose entries are open beside the page. */
  protected readonly day = signal<CalendarDate | undefined>(undefined);
  /**
   * Several months can be on one page, so the length is compared instead of expecting exactly one.
   */
  protected readonly hasMonth = computed(() => monthsOnPage(this.session).length > 0);
  /**
   * Products without a calendar have no look to examine, so the check for the calendar has to come
   * first.
   */
  protected readonly isPlanner = computed(() => {
    const { calendar } = this.session.editor.project();
    return !!calendar && isPlanner(calendar);
  });
  protected readonly hasFreePages = computed(() => hasFreePages(this.session));
  /** Wall pictures and cards have no dock, because the photos are the whole design. */
  protected readonly hasDock = computed(() => productKind(this.session.product().preview) !== 'INPAGE');
  protected readonly isBook = computed(() => productKind(this.session.product().preview) === 'BOOK');
  protected readonly isRetro = computed(() => productKind(this.session.product().preview) === 'RETRO');
  /** Whether the preview fills the window. Only then can it also be opened from the overview. */
  protected readonly canLeaf = computed(() => isLeafedThrough(this.session.product()));
  /**
   * Retro prints grow by empty prints and other products by pages, each with its own limit. The
   * choice must match the one in `addPages`, or the button would be enabled by the wrong rule.
   */
  protected readonly mayGrow = computed(() => (this.isRetro() ? canAddPrints(this.session) : canAddPage(this.session)));
  /**
   * Only books offer a choice of larger page counts. For other products the list is empty, and the
   * counts aren't worked out at all.
   */
  protected readonly counts = computed(() => (this.isBook() ? largerCounts(this.session) : []));
  /**
   * Makes the imported function available to the template, which can't use imports directly.
   */
  protected readonly customerPageCount = customerPageCount;
  protected readonly isSeveral = computed(() => this.session.editor.project().pages.length > 1);

  /**
   * Undefined as long as the template shows no text field, so each use has to allow for that.
   */
  private readonly textField = viewChild(TextField);

  constructor() {
    super();
    // Needs the session of the base class, so it can only run after `super()`.
    askToTurnPhone(this.session.toasts);
  }

  /**
   * Handles a click on an object of the page. A text gets the focus in its field, and a click that
   * hits a calendar day opens the entries of that day. Both can happen for the same click, because
   * the day is looked up for texts, too.
   */
  protected clicked({ object, place }: { readonly object: PageObject; readonly place: Point }): void {
    if (object.elementType === 'text') this.textField()?.focus();
    const day = clickedDay(this.session, object, place);
    // A click beside the days leaves the open day and the selection as they are.
    if (!day) return;
    this.day.set(day);
    // A selected day has its own outline.
    this.session.editor.selection.set([]);
  }

  /** Opens the entries of the visible month at its first day, or closes them. */
  protected toggleDay(): void {
    // If the page shows several months, the first one is used.
    const [month] = monthsOnPage(this.session);
    // With March on the page and no day open, this gives 1 March. The next call finds a day open
    // and gives undefined, which closes the entries. On a page without a month it stays undefined,
    // so nothing opens.
    this.day.update((day) => (day || !month ? undefined : { ...month, date: 1 }));
  }

  protected readonly changeLook = (): Promise<void> => changeLook(this.session);
  protected readonly changeMembers = (): Promise<unknown> => changeMembers(this.session);
  protected readonly preview = (): Promise<void> => showPreview(this.session);
  /**
   * The promise is passed on, so the caller can learn the outcome of the change.
   */
  protected readonly growTo = (count: number): Promise<boolean> => growTo(this.session, count);
  protected readonly addPages = (): void => {
    const { session } = this;
    // The same distinction as in `mayGrow`. The result isn't awaited, so the caller can't tell
    // when the pages have been added.
    void (this.isRetro() ? addEmptyPrints(session) : addBehindOpen(session));
  };
}
