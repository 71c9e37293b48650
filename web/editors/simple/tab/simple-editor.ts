import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import type { CalendarDate } from '#web/document/calendar/entries';
import { productKind } from '#web/document/product-traits';
import { type PageObject, type Point, SPINE_TEXT } from '#web/document/project';
import { DayEntries } from '#web/editors/shared/calendar/day-entries';
import { changeLook } from '#web/editors/shared/calendar/look-dialog';
import { clickedDay } from '#web/editors/shared/calendar/open-day';
import { commandOf } from '#web/editors/shared/commands/command';
import { CommandButton } from '#web/editors/shared/commands/command-button';
import { ContextMenu } from '#web/editors/shared/commands/context-menu';
import { CommandKeys } from '#web/editors/shared/commands/keys';
import { editorProviders } from '#web/editors/shared/editor-providers';
import { paste } from '#web/editors/shared/objects/copies/copying';
import { Opening, type OpenRequest } from '#web/editors/shared/opening';
import { PackStore } from '#web/editors/shared/packs/pack-store';
import { PageBoxes } from '#web/editors/shared/pages/page-boxes';
import { addBehindOpen, hasFreePages } from '#web/editors/shared/pages/page-commands';
import { PageStrip } from '#web/editors/shared/pages/page-strip';
import { PageDrop } from '#web/editors/shared/photos/page-drop';
import { PhotoIntake } from '#web/editors/shared/photos/photo-intake';
import { EditorPreview } from '#web/editors/shared/preview/editor-preview';
import { marginBeside } from '#web/editors/shared/preview/open-preview';
import { hasPhotoPrints } from '#web/editors/shared/prints/print-photos';
import { ProjectSession } from '#web/editors/shared/project-session';
import { autosaveProject } from '#web/editors/shared/save-by-itself';
import { openTextDialog } from '#web/editors/shared/texts/text-dialog';
import { TextPlaces } from '#web/editors/shared/texts/text-places';
import { LookAround } from '#web/editors/shared/workspace/look-around';
import { MinimapView } from '#web/editors/shared/workspace/minimap';
import { OpenPage } from '#web/editors/shared/workspace/open-page';
import { ZoomTools } from '#web/editors/shared/workspace/zoom-tools';
import { FileDrop } from '#web/photos/intake/file-drop';
import { Drafts } from '../assistant/drafts';
import { Finishing } from '../assistant/finishing';
import { ReviewBar } from '../assistant/review-bar';
import { PreviewZoom } from '../pages/preview-zoom';
import { assistantPanel } from '../panels';
import { simple } from '../simple';
import { openBookText } from '../texts/book-texts';
import { Workspace } from '../workspace/workspace';
import { ObjectBar } from './object-bar';
import { TabBar } from './tab-bar';

/** An open project of the simple editor. */
@Component({
  selector: 'app-simple-editor',
  imports: [
    CommandButton,
    CommandKeys,
    ContextMenu,
    EditorPreview,
    DayEntries,
    FileDrop,
    Icon,
    LookAround,
    MinimapView,
    NgComponentOutlet,
    ObjectBar,
    OpenPage,
    PageBoxes,
    PageDrop,
    PageStrip,
    ReviewBar,
    TabBar,
    TextPlaces,
    TranslatePipe,
    ZoomTools,
  ],
  providers: [editorProviders(simple), PackStore, Drafts, Finishing, PreviewZoom],
  templateUrl: './simple-editor.html',
  styleUrl: './simple-editor.css',
  host: { '[hidden]': '!isShown()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SimpleEditor {
  readonly request = input.required<OpenRequest>();
  /** Whether this tab is visible. Hidden tabs keep their project, but don't draw a page or react to keys. */
  readonly isShown = input.required<boolean>();

  protected readonly session = inject(ProjectSession);
  protected readonly drafts = inject(Drafts);
  protected readonly intake = inject(PhotoIntake);
  private readonly workspace = inject(Workspace);
  private readonly packs = inject(PackStore);
  /** Photo prints have no storyboard, because their photos can't move to another page. */
  protected readonly hasStoryboard = computed(
    () => this.session.editor.project().pages.length > 1 && !hasPhotoPrints(this.session),
  );
  protected readonly isOfFewPages = computed(() => productKind(this.session.product().preview) === 'INPAGE');
  /** Whether the product is a card that can be ordered in several different versions. */
  protected readonly hasSets = computed(() => this.isOfFewPages() && this.session.product().pageRange.length > 1);
  protected readonly hasFreePages = computed(() => hasFreePages(this.session));
  /** New photo prints are added with their photos, not as empty pages. */
  protected readonly mayAddPages = computed(() => this.hasFreePages() && !hasPhotoPrints(this.session));
  /** Space for the toolbars around the page. */
  protected readonly margins = computed(() => ({
    top: 72,
    right: marginBeside(this.session),
    // Photo prints show their number of copies below the page.
    bottom: hasPhotoPrints(this.session) ? 116 : 98,
    left: 56,
  }));
  /** The calendar day whose entries are open beside the page. */
  protected readonly day = signal<CalendarDate | undefined>(undefined);

  protected readonly writeWords = (session: ProjectSession) =>
    openBookText(session, 'heading', this.packs.pack.value());

  constructor() {
    const { drafts, session } = this;
    const opening = inject(Opening);
    inject(Finishing);
    effect(() => {
      const request = this.request();
      untracked(() => {
        this.workspace.register(request.albumCode, session);
        void opening.open(request);
      });
    });
    autosaveProject(session);
    // Opens the assistant after a book was designed, so that the customer can change it right away.
    effect(() => {
      if (drafts.open()) untracked(() => session.panels.show(assistantPanel.id));
    });
  }

  /** Other open projects into which the copied objects can be pasted. */
  protected readonly pasteTargets = computed(() =>
    this.workspace
      .sessions()
      .filter(
        (other) => other !== this.session && other.state() === 'open' && commandOf(other.kind, 'paste').applies(other),
      )
      .map((other) => ({ albumCode: other.albumCode(), name: other.projectName() })),
  );
  /** Pastes into another project and shows its tab. */
  protected pasteInto(albumCode: string): void {
    const other = this.workspace.sessionOf(albumCode);
    this.workspace.active.set(albumCode);
    if (other) void paste(other);
  }

  protected toggleStoryboard(): void {
    const { editor, view } = this.session;
    editor.settle();
    editor.selection.set([]);
    view.mode.update((shown) => (shown === 'overview' ? 'page' : 'overview'));
  }

  protected clicked({ object, place }: { object: PageObject; place: Point }): void {
    const day = clickedDay(this.session, object, place);
    this.day.set(day);
    // A selected day has its own outline.
    if (day) this.session.editor.selection.set([]);
    // A click doesn't edit the spine text, which is rotated more often than edited.
    if (object.elementType === 'text' && object.name !== SPINE_TEXT) void openTextDialog(this.session, object);
  }
  protected readonly changeLook = (): Promise<void> => changeLook(this.session);
  protected readonly addPages = (): Promise<boolean> => addBehindOpen(this.session);
}
