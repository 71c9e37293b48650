import type { AnimationGroup } from './engine';
import { type Movement, movementOf, type Play } from './turns';

/** Moves the parts of a model with the animations that are included in it. */
export class Movements {
  readonly kind: Movement;

  constructor(
    private readonly groups: readonly AnimationGroup[],
    places: number,
    private readonly speed: number,
    ended: () => void,
  ) {
    for (const group of groups) {
      group.stop();
      group.onAnimationGroupEndObservable.add(ended);
    }
    const names = groups.map(({ name }) => name);
    this.kind = movementOf(names, places);
  }

  get count(): number {
    return this.groups.length;
  }

  /** Index of the first animation to use. If pages turn, animation 0 leads from the last page back to the front. */
  private get first(): number {
    return this.kind === 'turns' ? 1 : 0;
  }

  get isPlaying(): boolean {
    return this.groups.some(({ isPlaying }) => isPlaying);
  }

  /** How far the cover has opened, from 0 to 1, while it is moving. */
  get opening(): number | undefined {
    const cover = this.groups[this.first];
    if (!cover?.isPlaying) return undefined;
    return (cover.getCurrentFrame() - cover.from) / (cover.to - cover.from);
  }

  /** Plays movements, each starting where the last one ended. Returns the duration of the first one in seconds. */
  play(plays: readonly Play[]): number {
    const seconds = plays.map(({ group, isBack, pace = 1 }) => {
      const movement = this.groups[group]!;
      const [from, to] = isBack ? [movement.to, movement.from] : [movement.from, movement.to];
      // A page that is turned back before it lies flat continues from its current position.
      const start = movement.isPlaying ? movement.getCurrentFrame() : from;
      movement.stop(true);
      movement.start(false, pace * this.speed, start, to);
      return movement.getLength() / pace / this.speed;
    });
    return seconds[0] ?? 0;
  }

  /** Opens or closes the product as a whole. */
  open(isOpen: boolean): number {
    const all = this.groups.map((_, group): Play => ({ group, isBack: !isOpen, pace: 2 }));
    const unfolding = this.groups.findIndex(({ name }) => name === 'cubeAction');
    return this.play(this.kind === 'unfolds' ? [{ ...all[unfolding]!, pace: 1 }] : all);
  }

  /**
   * Puts the first `over` animations at their end and the others at their start, without a visible movement. `part` is
   * how far the next one has come. Returns a function that restores everything.
   */
  put(over: number, part = 0): () => void {
    const done = this.groups.slice(this.first, this.first + over);
    // If several animations move the same part, the next one decides.
    const coming = this.groups.slice(this.first + over).reverse();
    const next = part ? coming.slice(-1) : [];
    const ends = [
      ...coming.map((group) => [group, group.from] as const),
      ...done.map((group) => [group, group.to] as const),
      ...next.map((group) => [group, group.from + (group.to - group.from) * part] as const),
    ];
    const before = ends.flatMap(([group, frame]) =>
      group.targetedAnimations.map(({ target, animation }) => {
        const [moved, property] = [target as Record<string, unknown>, animation.targetProperty];
        const value = moved[property];
        moved[property] = animation.evaluate(frame);
        return () => (moved[property] = value);
      }),
    );
    return () => before.reverse().forEach((restore) => restore());
  }

  stop(): void {
    for (const group of this.groups) group.stop(true);
  }
}
