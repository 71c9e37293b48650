import { computed, type Signal, signal } from '@angular/core';
import { completed } from '#web/document/after-change';
import { differences, mapPages, withObjectsOf } from '#web/document/changes';
import type { ProjectContext } from '#web/document/context';
import { withTextSize } from '#web/document/placement/placement';
import { canBeGrouped, type PageObject, type Project, SPINE_TEXT, type Text } from '#web/document/project';
import { History } from './history';
import type { EditorPolicy, Handling } from './policy';
import type { StepName } from './step-name';
import { isBoxed } from './texts/text-box';
import { fitBox, textSize } from './texts/text-layout';

/** The selected objects, by `elementId`, the first chosen first. */
export type Selection = readonly string[];

/** A project and what it is one of: both may become others in one step. */
interface Opened {
  readonly project: Project;
  readonly context: ProjectContext;
}

const nothing: Project = { pages: [], photos: [], orientation: 'landscape' };

/** The open project, its selection and its history. Made by the editor's route, thrown away with it. */
export class Editor {
  readonly history: History<Opened>;
  readonly project: Signal<Project>;
  readonly context: Signal<ProjectContext>;
  readonly selection = signal<Selection>([]);
  /** The page being edited. */
  readonly pageId = signal('');
  readonly page = computed(() => this.project().pages.find((page) => page.id === this.pageId()));
  readonly selected = computed<readonly PageObject[]>(() => {
    if (!this.selection().length) return [];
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

  constructor(
    context: ProjectContext,
    readonly policy: EditorPolicy,
  ) {
    this.history = new History<Opened>(
      { project: nothing, context },
      {
        depth: policy.undoSteps,
        settle: () => this.settle(),
        // Nothing of another product is the customer's own step.
        restored: (from, to) =>
          from.context === to.context ? this.showDifference(from.project, to.project) : this.dropGone(),
      },
    );
    this.project = computed(() => this.history.value().project);
    this.context = computed(() => this.history.value().context);
    this.canSave = computed(() => this.saved() !== undefined);
    this.unsaved = computed(() => this.canSave() && this.saved() !== this.project());
  }

  /** Takes a project that was begun anew: nobody has measured yet what its layouts and its theme have written. */
  begin(project: Project, context = this.context()): void {
    const measured = (each: PageObject) => (each.elementType === 'text' ? fitText(each, this.policy) : each);
    this.open(
      mapPages(project, (page) => withObjectsOf(page, page.objects.map(measured))),
      context,
    );
  }

  /** Takes a project that was read whole. */
  open(project: Project, context = this.context()): void {
    this.history.reset({ project, context });
    this.saved.set(project);
    this.selection.set([]);
    this.pageId.set(project.pages[0]?.id ?? '');
  }

  /** Goes on with other surroundings of the same project: another of its albums has become the first. */
  surround(context: ProjectContext): void {
    const before = this.context();
    this.history.amend((opened) => (opened.context === before ? { ...opened, context } : opened));
  }

  /** Notes what the shop has stored, which may be older than what is shown now. */
  markSaved(project: Project): void {
    this.saved.set(project);
  }

  /** Notes that the shop no longer has what was stored last: it is unsaved like a change. */
  markLost(): void {
    this.saved.update((project) => project && { ...project });
  }

  /**
   * One undoable step. The same project back records nothing. `group` is a token made when a gesture or a bout of typing
   * begins: its changes are one step. What is still in somebody's hand comes first.
   */
  change(step: StepName, next: (project: Project) => Project, group?: object): void {
    this.settle();
    this.changeByHand(step, next, group);
  }

  /** A step by the hands themselves, which may go on with what they do. */
  changeByHand(step: StepName, next: (project: Project) => Project, group?: object): void {
    this.take(step, next(this.project()), this.context(), group);
  }

  /** One undoable step that makes the project one of another product, or gives it other surroundings. */
  become(step: StepName, project: Project, context: ProjectContext): void {
    this.settle();
    this.take(step, project, context);
  }

  /** What happened to the project without being a step of the customer's: photos that came, or that won't come. */
  amend(change: (project: Project) => Project): void {
    this.history.amend((opened) => {
      const project = this.completed(change(opened.project), opened.project, opened.context);
      return project === opened.project ? opened : { ...opened, project };
    });
    this.dropGone();
  }

  /** Brings typing and gestures under way into the project: before it is read, saved or left. A change does so itself. */
  settle(): void {
    for (const finish of this.hands) finish();
  }

  /** Registers what `settle` must finish; answers how to let go. */
  whenSettling(finish: () => void): () => void {
    this.hands.add(finish);
    return () => this.hands.delete(finish);
  }

  /** What the customer may do to an object of the open project by hand. */
  handling(object: PageObject): Handling {
    return this.policy.handling(object, this.context().product);
  }

  private take(step: StepName, next: Project, context: ProjectContext, group?: object): void {
    const before = this.project();
    const project = this.completed(next, before, context);
    if (project === before && context === this.context()) return;
    this.history.change(step, { project, context }, group);
    this.dropGone();
  }

  /** The project with all that follows from a change. */
  private completed(project: Project, before: Project, context: ProjectContext): Project {
    return completed(project, before, { ...context, fitText: (text) => fitText(text, this.policy) });
  }

  private showDifference(from: Project, to: Project): void {
    const { pageId, objectIds } = differences(from, to, this.pageId());
    if (pageId) this.pageId.set(pageId);
    const page = to.pages.find(({ id }) => id === pageId);
    const changed = new Set(objectIds);
    const shown = page?.objects.filter((each) => changed.has(each.elementId) && this.handling(each).select) ?? [];
    const isGroup = shown.length > 1;
    const canBeSelected = !isGroup || (this.policy.selectSeveral && shown.every(canBeGrouped));
    this.selection.set(canBeSelected ? shown.map(({ elementId }) => elementId) : []);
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

function fitText(record: Text, { textsFitBox }: EditorPolicy): Text {
  const text = textsFitBox && isBoxed(record) && record.name !== SPINE_TEXT ? fitBox(record) : record;
  const size = textSize(text);
  const fits = Math.abs(size.width - text.width) < 1e-6 && Math.abs(size.height - text.height) < 1e-6;
  return fits ? text : withTextSize(text, size);
}
