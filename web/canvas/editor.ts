import { computed, type Signal, signal } from '@angular/core';
import { applyRules, type Surroundings, withFittedTexts } from '#web/document/after-change';
import { differences, mapPages } from '#web/document/changes';
import type { ProjectContext } from '#web/document/context';
import { canBeGrouped, type PageObject, type Project } from '#web/document/project';
import { History } from './history';
import type { EditorPolicy, Handling } from './policy';
import type { StepName } from './step-name';
import { fitText } from './texts/fit-text';
import { hasLost, withoutMissingCharacters } from './texts/printable';

/** The selected objects by `elementId`, in the order in which they were selected. */
export type Selection = readonly string[];

/** A project and its context, because one undo step may change both. */
interface Opened {
  readonly project: Project;
  readonly context: ProjectContext;
}

const nothing: Project = { pages: [], photos: [], orientation: 'landscape' };

/** The open project with its selection and history. The editor's route creates it and discards it on leaving. */
export class Editor {
  readonly history: History<Opened>;
  readonly project: Signal<Project>;
  readonly context: Signal<ProjectContext>;
  readonly selection = signal<Selection>([]);
  /** The id of the page being edited. */
  readonly pageId = signal('');
  readonly page = computed(() => this.project().pages.find((page) => page.id === this.pageId()));
  readonly selected = computed<readonly PageObject[]>(() => {
    if (!this.selection().length) return [];
    const objects = new Map(this.project().pages.flatMap((page) => page.objects.map((each) => [each.elementId, each])));
    return this.selection().flatMap((id) => objects.get(id) ?? []);
  });
  /** Whether objects snap into line with others and to even angles while they are moved or turned. */
  readonly snaps = signal(true);
  /** False until the stored project was read completely, because a partly read project must never replace it. */
  readonly canSave: Signal<boolean>;
  readonly unsaved: Signal<boolean>;

  private readonly stored = signal<Project | undefined>(undefined);
  /** The state that the shop has. */
  readonly saved = this.stored.asReadonly();
  private readonly hands = new Set<() => void>();

  constructor(
    context: ProjectContext,
    readonly policy: EditorPolicy,
    /** Tells the customer that characters were left out because they can't be printed. */
    readonly tellLeftOut: () => void = () => {},
  ) {
    this.history = new History<Opened>(
      { project: nothing, context },
      {
        depth: policy.undoSteps,
        settle: () => this.settle(),
        // If the product has changed, too, the differences aren't what the customer did in this step.
        restored: (from, to) =>
          from.context === to.context ? this.showDifference(from.project, to.project) : this.dropGone(),
      },
    );
    this.project = computed(() => this.history.value().project);
    this.context = computed(() => this.history.value().context);
    this.canSave = computed(() => this.stored() !== undefined);
    this.unsaved = computed(() => this.canSave() && this.stored() !== this.project());
  }

  /** Opens a new project and fits the texts that its layouts and theme have written. */
  begin(project: Project, context = this.context()): void {
    const surroundings = this.surroundings(context);
    this.open(
      mapPages(project, (page) => withFittedTexts({ page, project, context: surroundings })),
      context,
    );
  }

  /** Opens a project that was read completely. */
  open(project: Project, context = this.context()): void {
    this.history.reset({ project, context });
    this.stored.set(project);
    this.selection.set([]);
    this.pageId.set(project.pages[0]?.id ?? '');
  }

  /** Replaces the context without an undo step, for example when another album of the project has become the first. */
  replaceContext(context: ProjectContext): void {
    const before = this.context();
    this.history.amend((opened) => (opened.context === before ? { ...opened, context } : opened));
  }

  /** Remembers the state that the shop has stored. It may be older than the current one. */
  markSaved(project: Project): void {
    this.history.undecided.clear();
    this.stored.set(project);
  }

  /** Marks the project as unsaved, because the shop no longer has the state that was stored last. */
  markLost(): void {
    this.stored.update((project) => project && { ...project });
  }

  /**
   * Changes the project in one undoable step, after finishing any typing and gestures under way. Returning the same
   * project records nothing. Changes with the same `group`, a token created when a gesture or a run of typing begins,
   * become one step.
   */
  change(step: StepName, next: (project: Project) => Project, group?: object): void {
    this.settle();
    this.take(step, next(this.project()), { group });
  }

  /** Like `change`, but for typing and gestures themselves, which may continue afterwards. */
  changeByHand(step: StepName, next: (project: Project) => Project, group?: object): void {
    this.take(step, next(this.project()), { group, isByHand: true });
  }

  /** Converts the project to another product, or replaces its context, in one undoable step. */
  changeWithContext(step: StepName, project: Project, context: ProjectContext): void {
    this.settle();
    this.take(step, project, { context });
  }

  /** Changes the project without an undo step, for example when photos have arrived or have failed to arrive. */
  amend(change: (project: Project) => Project): void {
    this.history.amend((opened) => {
      const project = applyRules(change(opened.project), opened.project, this.surroundings(opened.context));
      return project === opened.project ? opened : { ...opened, project };
    });
    this.dropGone();
  }

  /** Writes unfinished typing and gestures into the project. Call it before reading, saving or leaving the project. */
  settle(): void {
    for (const finish of this.hands) finish();
  }

  /** Registers a function that `settle` calls to finish typing or a gesture. Returns a function that removes it. */
  onSettle(finish: () => void): () => void {
    this.hands.add(finish);
    return () => this.hands.delete(finish);
  }

  /** What the customer may do to an object of the open project by hand. */
  handling(object: PageObject): Handling {
    return this.policy.handling(object, this.context().product);
  }

  private take(
    step: StepName,
    next: Project,
    {
      context = this.context(),
      group,
      isByHand,
    }: { readonly context?: ProjectContext; readonly group?: object; readonly isByHand?: boolean },
  ): void {
    const before = this.project();
    const begun = group && this.history.before(group)?.project;
    const project = applyRules(next, before, { ...this.surroundings(context), isByHand, begun });
    if (project === before && context === this.context()) return;
    this.history.change(step, { project, context }, group);
    this.dropGone();
  }

  private surroundings(context: ProjectContext): Surroundings {
    return {
      ...context,
      fitText: (text, area, former) => {
        const isWritten = former?.elementType !== 'text' || former.text !== text.text;
        const words = isWritten ? withoutMissingCharacters(text) : text;
        if (hasLost(words.text, text.text)) this.tellLeftOut();
        return fitText(words, area, this.policy, former);
      },
    };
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
    // If no page is open, none is opened here.
    const isGone = this.pageId() && !pages.some(({ id }) => id === this.pageId());
    if (isGone) this.pageId.set(pages[0]?.id ?? '');
    const there = this.selected().map(({ elementId }) => elementId);
    if (there.length !== this.selection().length) this.selection.set(there);
  }
}
