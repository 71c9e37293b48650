import { computed, inject, Injectable, signal } from '@angular/core';
import type { ProjectListEntry } from '#web/api/records/projects';
import { problemOf, type Reply } from '#web/api/reply';
import { Counts } from '#web/api/session/counts';
import { hasEditor } from '#web/api/stored-projects';
import { Toasts } from '#web/core/toasts';
import { ListAhead } from './list-ahead';
import { prepareProject, type ListedProject, type ProjectView } from './project-records';

/** The projects of one page. They are only changed here, after the shop has accepted the change. */
@Injectable()
export class ProjectList {
  private readonly ahead = inject(ListAhead);
  private readonly counts = inject(Counts);
  private readonly toasts = inject(Toasts);
  readonly view = signal<ProjectView>('own');
  private readonly entries = signal<readonly ProjectListEntry[] | null>(null);
  readonly hasFailed = signal(false);
  private asked = 0;

  /** The projects in the shop's order. `null` until they are loaded. */
  readonly projects = computed(() => this.entries()?.map((entry) => prepareProject(entry, this.view())) ?? null);

  async load(): Promise<Reply> {
    const question = ++this.asked;
    const reply = await this.ahead.take(this.view());
    // A newer request may belong to another customer.
    if (question !== this.asked) return reply;
    this.hasFailed.set(!reply.success);
    if (reply.success) this.entries.set(reply.data.filter(hasEditor));
    return reply;
  }

  clear(): void {
    this.entries.set(null);
    this.hasFailed.set(false);
  }

  /**
   * Returns the current state of a project, which another window may have ordered or deleted since the list was loaded.
   * Tells the customer if the project no longer exists.
   */
  async renewed({ entry, isOwner }: ListedProject): Promise<ListedProject | undefined> {
    const reply = await this.load();
    if (!reply.success) {
      this.hasFailed.set(false);
      this.toasts.error(problemOf(reply));
      return undefined;
    }
    const project = this.projects()?.find((each) => each.entry.ID === entry.ID);
    if (project) return project;
    const text = isOwner ? 'web.my_projects_gone' : 'web.my_projects_no_longer_shared';
    this.toasts.error(text, { d: entry.projectName, e: entry.displayEmail });
    this.recount();
    return undefined;
  }

  change({ entry }: ListedProject, fields: Partial<ProjectListEntry>): void {
    this.entries.update(
      (entries) => entries?.map((each) => (each.ID === entry.ID ? { ...each, ...fields } : each)) ?? null,
    );
  }

  remove({ entry }: ListedProject): void {
    this.entries.update((entries) => entries?.filter(({ ID }) => ID !== entry.ID) ?? null);
  }

  recount(): void {
    void this.counts.getPerUserCountsCached();
  }
}
