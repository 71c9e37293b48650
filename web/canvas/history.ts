import { computed, type Signal, signal } from '@angular/core';

interface Step<T> {
  readonly name: string;
  readonly group?: object;
  readonly before: T;
  readonly after: T;
}

export interface HistoryOptions<T> {
  /** Maximum number of steps that can be undone. */
  readonly depth?: number;
  /** Called before an undo or redo, to finish typing and gestures under way. */
  readonly settle?: () => void;
  /** Called after an undo or redo has restored a value. */
  readonly restored?: (from: T, to: T) => void;
}

/** An immutable value with its previous values, which undo restores. */
export class History<T> {
  private readonly current;
  private readonly done = signal<readonly Step<T>[]>([]);
  private readonly undone = signal<readonly Step<T>[]>([]);
  readonly value: Signal<T>;
  readonly canUndo = computed(() => this.done().length > 0);
  readonly canRedo = computed(() => this.undone().length > 0);
  /** The name of the step that undo would take back. */
  readonly lastStep = computed(() => this.done().at(-1)?.name);
  /** The name of the step that redo would bring back. */
  readonly nextStep = computed(() => this.undone().at(-1)?.name);
  /** The `group` token of the last step. */
  readonly lastGroup = computed(() => this.done().at(-1)?.group);
  /** Tokens of steps that are still to be decided on. They and all later steps are kept beyond the usual number. */
  readonly undecided = new Set<object>();

  constructor(
    value: T,
    private readonly options: HistoryOptions<T> = {},
  ) {
    this.current = signal(value);
    this.value = this.current.asReadonly();
  }

  /** Records a step. Changes with the same `group`, a token created when a gesture or typing begins, are one step. */
  change(name: string, after: T, group?: object): void {
    const before = this.current();
    if (after === before) return;
    const steps = this.done();
    const last = steps.at(-1);
    const sameStep = group && last?.group === group && !this.canRedo();
    const step = { name, group, before: sameStep ? last.before : before, after };
    const kept = [...(sameStep ? steps.slice(0, -1) : steps), step];
    const open = kept.findIndex((each) => each.group && this.undecided.has(each.group));
    const surplus = Math.max(0, kept.length - (this.options.depth ?? 50));
    this.done.set(kept.slice(open < 0 ? surplus : Math.min(surplus, open)));
    this.undone.set([]);
    this.current.set(after);
  }

  /** Applies a change to the value and to all recorded values. It isn't a step, so undo never takes it back. */
  amend(change: (value: T) => T): void {
    const amended = new Map<T, T>();
    const anew = (value: T): T => {
      if (!amended.has(value)) amended.set(value, change(value));
      return amended.get(value)!;
    };
    const all = (steps: readonly Step<T>[]) =>
      steps.map((step) => ({ ...step, before: anew(step.before), after: anew(step.after) }));
    this.done.update(all);
    this.undone.update(all);
    this.current.update(anew);
  }

  undo(): void {
    this.options.settle?.();
    const step = this.done().at(-1);
    if (!step) return;
    this.done.update((steps) => steps.slice(0, -1));
    this.undone.update((steps) => [...steps, step]);
    this.restore(step.after, step.before);
  }

  redo(): void {
    this.options.settle?.();
    const step = this.undone().at(-1);
    if (!step) return;
    this.undone.update((steps) => steps.slice(0, -1));
    this.done.update((steps) => [...steps, step]);
    this.restore(step.before, step.after);
  }

  /** The value before the step with this token. Undefined if the step was undone or is too far back. */
  before(group: object): T | undefined {
    return this.done().find((step) => step.group === group)?.before;
  }

  /** Undoes the step with this token and everything after it. */
  undoTo(group: object): void {
    this.options.settle?.();
    while (this.before(group) !== undefined) this.undo();
  }

  /** Undoes the step with this token if it is the last one. */
  undoGroup(group: object): void {
    if (this.done().at(-1)?.group === group) this.undo();
  }

  /** Undoes the step with this token if it is the last one. Redo can't bring it back, as the customer gave it up. */
  discardGroup(group: object): void {
    if (this.lastGroup() === group) this.discardLastStep();
  }

  /** Undoes the last step for good, so that redo can't bring it back. */
  discardLastStep(): void {
    this.undo();
    this.undone.update((steps) => steps.slice(0, -1));
  }

  /** Replaces the value and clears the history. */
  reset(value: T): void {
    this.done.set([]);
    this.undone.set([]);
    this.current.set(value);
  }

  private restore(from: T, to: T): void {
    this.current.set(to);
    this.options.restored?.(from, to);
  }
}
