/** Limits how much work runs at the same time. Work starts in order, as soon as it fits beside the work in progress. */
export class WorkLimit {
  private used = 0;
  private readonly waiting: { readonly size: number; readonly begin: () => void }[] = [];

  constructor(private readonly limit: number) {}

  fits(size: number): boolean {
    return size <= this.limit;
  }

  /** Runs the work once there is room for it. Work that exceeds the limit runs alone. */
  async run<Result>(size: number, work: () => Promise<Result>): Promise<Result> {
    const taken = Math.min(size, this.limit);
    await new Promise<void>((begin) => {
      this.waiting.push({ size: taken, begin });
      this.go();
    });
    return work().finally(() => {
      this.used -= taken;
      this.go();
    });
  }

  private go(): void {
    for (let next; (next = this.waiting[0]) && this.used + next.size <= this.limit;) {
      this.used += next.size;
      this.waiting.shift();
      next.begin();
    }
  }
}
