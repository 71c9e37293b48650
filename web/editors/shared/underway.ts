import { Injectable } from '@angular/core';

/** What is being done for the open project, or asked about it, and isn't begun twice. */
@Injectable()
export class Underway {
  private readonly tasks = new Set<string>();

  /** Does what a double click would ask for again. */
  async once(task: string, work: () => Promise<void>): Promise<void> {
    if (this.tasks.has(task)) return;
    this.tasks.add(task);
    await work().finally(() => this.tasks.delete(task));
  }
}
