/*
 * Shows one project and lets its name be changed in place. The opener sets `project` and
 * `saveName`; the menu entries, the list of invitees and the right to rename are derived from the
 * project. A rename goes through `saveName` first, and the shown project changes only after that
 * reports no problem.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { Problem } from '#web/core/controls/problem';
import { customerPageCount } from '#web/document/product-rules';
import { ProjectPicture } from '#web/photos/pictures/project-picture';
import { menuEntriesOf } from './project-menu';
import { type ListedProject, shownTime } from './project-records';

/** Shows all details of a project. Closes with the action that the customer has chosen. */
@Component({
  selector: 'app-project-detail',
  imports: [DialogHeader, IconButton, Icon, Problem, ProjectPicture, TranslatePipe],
  templateUrl: './project-detail-dialog.html',
  styleUrl: './project-detail-dialog.css',
  host: { class: 'with-side' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProjectDetailDialog {
  protected readonly modal = inject(NgbActiveModal);
  /**
   * Must be set before `entries` or `sharedWith` is read, as both fail on `null`.
   */
  readonly project = signal<ListedProject | null>(null);
  /** Saves a new name. Returns the reason if that failed. */
  saveName?: (name: string) => Promise<string | undefined>;

  protected readonly shownTime = shownTime;
  protected readonly customerPageCount = customerPageCount;
  protected readonly canRename = computed(() => this.project()?.actions.has('rename'));
  /**
   * Leaves out editing and renaming: a project that allows edit, preview, rename and copy gives
   * preview and copy here.
   */
  protected readonly entries = computed(() =>
    menuEntriesOf(this.project()!).filter(({ action }) => action !== 'edit' && action !== 'rename'),
  );
  protected readonly sharedWith = computed(() =>
    this.project()!
      .invitees.map(({ displayEmail }) => displayEmail)
      .join(', '),
  );
  protected readonly isRenaming = signal(false);
  protected readonly isBusy = signal(false);
  protected readonly problem = signal<string | undefined>('');

  protected async rename(typed: string): Promise<void> {
    const [projectName, project] = [typed.trim(), this.project()!];
    // A name of spaces only is trimmed to nothing, so it gets this message and is never sent.
    this.problem.set(projectName ? '' : 'web.contact_form_missing');
    // `isBusy` keeps a second submission from saving while the first is under way.
    if (!projectName || this.isBusy()) return;
    this.isBusy.set(true);
    const problem = await this.saveName?.(projectName).finally(() => this.isBusy.set(false));
    // Only `undefined` means success. With any other result the name field stays open and the
    // project keeps its old name.
    if (problem !== undefined) return this.problem.set(problem);
    // Signals compare objects by identity, so a new project is needed for the derived values to
    // update. This changes the dialog's project only, not the list's entries.
    this.project.set({ ...project, entry: { ...project.entry, projectName } });
    this.isRenaming.set(false);
  }
}
