import { computed, type Signal, signal } from '@angular/core';
import { withMonthsOnTop } from '#web/document/calendar/months-on-top';
import { differences } from '#web/document/changes';
import type { ProjectContext } from '#web/document/context';
import { fitCover } from '#web/document/placement/fit-cover';
import { colourOfPhoto, keepReadable } from '#web/document/designs/readable-texts';
import { withTextSize } from '#web/document/placement/placement';
import { type Page, type PageObject, type Project, SPINE_TEXT } from '#web/document/project';
import { intoEditArea } from '#web/document/pages/edit-area';
import { offEndSheets } from '#web/document/pages/end-sheets';
import { fitSpineText } from '#web/document/pages/spine';
import { withRoomBack } from '#web/document/texts/make-room';
import { withCaptions } from '#web/document/texts/text-roles';
import { History } from './history';
import type { EditorPolicy } from './policy';
import { isBoxed } from './texts/text-box';
import { fitBox, textSize } from './texts/text-layout';

/** The selected objects, by `elementId`, the first chosen first. */
export type Selection = readonly string[];

const nothing: Project = { pages: [], photos: [], orientation: 'landscape' };

/** The open project, its selection and its history. Made by the editor's route, thrown away with it. */
export class Editor {
  readonly history: History<Project>;
  readonly project: Signal<Project>;
  readonly selection = signal<Selection>([]);
  /** The page being edited. */
  readonly pageId = signal('');
  readonly page = computed(() => this.project().pages.find((page) => page.id === this.pageId()));
  readonly selected = computed<readonly PageObject[]>(() => {
    const objects = new Map(this.project().pages.flatMap((page) => page.objects.map((each) => [each.elementId, each])));
    return this.selection().flatMap((id) => objects.get(id) ?? []);
  });
  /** Objects in the hand are pulled into line with others, and to even angles. */
  readonly snaps = signal(true);
  /** False until the stored project was read whole: what was read in part must never replace it. */
  readonly canSave: Signal<boolean>;
  readonly unsaved: Signal<boolean>;

  private readonly saved = signal<Project | undefined>(undefined);
  private readonly hands = new Set<() => void>();
  private readonly surroundings;
  readonly context: Signal<ProjectContext>;

  constructor(
    context: ProjectContext,
    readonly policy: EditorPolicy,
  ) {
    this.surroundings = signal(context);
    this.context = this.surroundings.asReadonly();
    this.history = new History(nothing, {
      depth: policy.undoSteps,
      settle: () => this.settle(),
      restored: (from, to) => this.showDifference(from, to),
    });
    this.project = this.history.value;
    this.canSave = computed(() => this.saved() !== undefined);
    this.unsaved = computed(() => this.canSave() && this.saved() !== this.project());
  }

  /** Takes a project that was read whole or begun anew. Another product brings its context along. */
  open(project: Project, context = this.context()): void {
    this.surroundings.set(context);
    this.history.reset(project);
    this.saved.set(project);
    this.selection.set([]);
    this.pageId.set(project.pages[0]?.id ?? '');
  }

  /** The same project with other surroundings: another of its albums has become the first. */
  surround(context: ProjectContext): void {
    this.surroundings.set(context);
  }

  /** Notes what the shop has stored, which may be older than what is shown now. */
  markSaved(project: Project): void {
    this.saved.set(project);
  }

  /**
   * One undoable step. The same project back records nothing. `group` is a token made when a gesture or a bout of typing
   * begins: its changes are one step.
   */
  change(step: string, next: (project: Project) => Project, group?: object): void {
    const before = this.project();
    const after = this.completed(before, next(before));
    if (after === before) return;
    this.history.change(step, after, group);
    this.dropGone();
  }

  /** What happened to the project without being a step of the customer's: photos that came, or that won't come. */
  amend(change: (project: Project) => Project): void {
    this.history.amend(change);
    this.dropGone();
  }

  /** Brings typing and gestures under way into the project: before save, undo, another page, leaving. */
  settle(): void {
    for (const finish of this.hands) finish();
  }

  /** Registers what `settle` must finish; answers how to let go. */
  whenSettling(finish: () => void): () => void {
    this.hands.add(finish);
    return () => this.hands.delete(finish);
  }

  /**
   * What follows from any change, so that no tool can forget it: the cover's size, the height of texts, captions, and that
   * nothing lies where a book isn't printed, or its cover doesn't show it.
   */
  private completed(before: Project, after: Project): Project {
    if (after === before) return before;
    const resized = after.pages.length !== before.pages.length || after.cover !== before.cover;
    const context = this.context();
    const fitted = resized ? fitSpineText(fitCover(after, context.product, before.cover), context) : after;
    const former = new Map(before.pages.map((page) => [page.id, page]));
    const pages = fitted.pages.map((page) => {
      const known = former.get(page.id);
      if (page === known) return page;
      const layered = after.calendar?.look ? withMonthsOnTop(page) : page;
      const readable = keepReadable(layered, known, colourOfPhoto(context));
      return withMeasuredTexts(withRoomBack(withCaptions(readable, known), known), known, this.policy);
    });
    const complete = pages.every((page, index) => page === fitted.pages[index]) ? fitted : { ...fitted, pages };
    return intoEditArea(offEndSheets(complete, before, context.product), before, context.product);
  }

  private showDifference(from: Project, to: Project): void {
    const { pageId, objectIds } = differences(from, to, this.pageId());
    if (pageId) this.pageId.set(pageId);
    const page = to.pages.find(({ id }) => id === pageId);
    const shown = new Set(
      page?.objects.filter((each) => this.policy.handling(each).select).map(({ elementId }) => elementId),
    );
    const selected = objectIds.filter((id) => shown.has(id));
    this.selection.set(selected.length > 1 && !this.policy.selectSeveral ? [] : selected);
  }

  private dropGone(): void {
    const { pages } = this.project();
    // Where no page is open, none is opened unasked.
    const isGone = this.pageId() && !pages.some(({ id }) => id === this.pageId());
    if (isGone) this.pageId.set(pages[0]?.id ?? '');
    const there = this.selected().map(({ elementId }) => elementId);
    if (there.length !== this.selection().length) this.selection.set(there);
  }
}

/** Texts that are new to a page, as large as their lines need. Untouched ones keep the size they were stored with. */
function withMeasuredTexts(page: Page, former: Page | undefined, { textsFitBox }: EditorPolicy): Page {
  if (page === former) return page;
  const known = new Set(former?.objects);
  const objects = page.objects.map((object) => {
    if (object.elementType !== 'text' || known.has(object)) return object;
    const text = textsFitBox && isBoxed(object) && object.name !== SPINE_TEXT ? fitBox(object) : object;
    const size = textSize(text);
    const fits = Math.abs(size.width - text.width) < 1e-6 && Math.abs(size.height - text.height) < 1e-6;
    return fits ? text : withTextSize(text, size);
  });
  return objects.every((object, index) => object === page.objects[index]) ? page : { ...page, objects };
}
