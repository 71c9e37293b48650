import { Injectable } from '@angular/core';

/** Tasks and questions of the open project that must not start twice at the same time. */
@Injectable()
export class Underway {
  private readonly tasks = new Set<string>();

  /** Runs a task unless it is already running, for example after a double click. */
  async once(task: string, work: () => Promise<void>): Promise<void> {
    if (this.tasks.has(task)) return;
    this.tasks.add(task);
    await work().finally(() => this.tasks.delete(task));
  }
}
