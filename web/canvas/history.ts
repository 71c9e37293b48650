import { computed, type Signal, signal } from '@angular/core';

interface Step<T> {
  readonly name: string;
  readonly group?: object;
  readonly before: T;
  readonly after: T;
}

export interface HistoryOptions<T> {
  /** How many steps can be taken back. */
  readonly depth?: number;
  /** Called before a step is taken back or forth, to bring in what is still in somebody's hand. */
  readonly settle?: () => void;
  /** Called when a former value was put back. */
  readonly restored?: (from: T, to: T) => void;
}

/** A value that is never changed in place, and its former values. Undo puts one of them back. */
export class History<T> {
  private readonly current;
  private readonly done = signal<readonly Step<T>[]>([]);
  private readonly undone = signal<readonly Step<T>[]>([]);
  readonly value: Signal<T>;
  readonly canUndo = computed(() => this.done().length > 0);
  readonly canRedo = computed(() => this.undone().length > 0);
  /** Name of the step that undo would take back. */
  readonly lastStep = computed(() => this.done().at(-1)?.name);
  /** Name of the step that redo would bring back. */
  readonly nextStep = computed(() => this.undone().at(-1)?.name);
  /** The token that the last step was made with. */
  readonly lastGroup = computed(() => this.done().at(-1)?.group);

  constructor(
    value: T,
    private readonly options: HistoryOptions<T> = {},
  ) {
    this.current = signal(value);
    this.value = this.current.asReadonly();
  }

  /** Changes that share a `group`, a token made when a gesture or a bout of typing begins, are one step. */
  change(name: string, after: T, group?: object): void {
    const before = this.current();
    if (after === before) return;
    const steps = this.done();
    const last = steps.at(-1);
    const sameStep = group && last?.group === group && !this.canRedo();
    const step = { name, group, before: sameStep ? last.before : before, after };
    const kept = [...(sameStep ? steps.slice(0, -1) : steps), step];
    this.done.set(kept.slice(Math.max(0, kept.length - (this.options.depth ?? 50))));
    this.undone.set([]);
    this.current.set(after);
  }

  /** Changes the value and all its former ones alike: no step, and nothing that undo takes back. */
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

  /** What was there before the step with that token; nothing once it has been taken back, or lies too far back. */
  before(group: object): T | undefined {
    return this.done().find((step) => step.group === group)?.before;
  }

  /** Takes back what was done with that token, and all that came after it. */
  undoTo(group: object): void {
    this.options.settle?.();
    while (this.before(group) !== undefined) this.undo();
  }

  /** Takes back what was done with that token, if it was the last step. */
  undoGroup(group: object): void {
    if (this.done().at(-1)?.group === group) this.undo();
  }

  /** Takes back what the customer has given up, if it was the last step: it doesn't come back either. */
  giveUp(group: object): void {
    if (this.lastGroup() === group) this.refuse();
  }

  /** Takes the last step back for good. */
  refuse(): void {
    this.undo();
    this.undone.update((steps) => steps.slice(0, -1));
  }

  /** Starts anew with another value, which can't be taken back. */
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
