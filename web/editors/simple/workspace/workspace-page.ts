import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, effect, inject, Injector, input, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { LibIconComponent } from '#web/core/controls/icon';
import { type HoldsWork, warnBeforeUnload } from '#web/core/leaving';
import type { OpenRequest } from '#web/editors/shared/opening';
import { mayLeave } from '#web/editors/shared/saving';
import { ProjectNameDialog } from '#web/editors/shared/dialogs/project-name';
import { copyProject } from '../copies/copy-dialog';
import { SimpleEditor } from '../tab/simple-editor';
import type { SimpleSession } from '../tab/simple-session';
import { ProjectsDialog } from './projects-dialog';
import { Workspace } from './workspace';

/** The simple editor: open projects as tabs, and below them the one that is worked on. */
@Component({
  selector: 'app-workspace',
  imports: [LibIconComponent, NgbDropdownModule, NgTemplateOutlet, SimpleEditor, TranslatePipe],
  providers: [Workspace],
  templateUrl: './workspace-page.html',
  styleUrl: './workspace-page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkspacePage implements HoldsWork {
  protected readonly workspace = inject(Workspace);
  private readonly router = inject(Router);
  private readonly modals = inject(NgbModal);
  private readonly injector = inject(Injector);
  readonly productCode = input('');
  readonly albumCode = input('');
  /** What was chosen before a new project is begun. */
  readonly pageCount = input<string>();
  readonly coverCode = input<string>();
  readonly paperCode = input<string>();
  readonly themeId = input<string>();
  readonly designId = input<string>();

  constructor() {
    effect(() => {
      const [productCode, albumCode] = [this.productCode(), this.albumCode()];
      if (!productCode || !albumCode) return;
      // Opened once for each project: its other parameters may change while it is open.
      untracked(() => {
        const pageCount = Number(this.pageCount()) || undefined;
        const choice = { pageCount, cover: this.coverCode(), paper: this.paperCode() };
        const design = { themeId: this.themeId(), designId: this.designId() };
        this.workspace.show({ productCode, albumCode, choice, ...design });
      });
    });
    warnBeforeUnload(() => this.workspace.sessions().some((session) => session.unsaved()));
  }

  async canDeactivate(): Promise<boolean> {
    for (const session of this.workspace.sessions()) {
      if (session.unsaved()) this.workspace.active.set(session.albumCode());
      if (!(await mayLeave(session))) return false;
    }
    return true;
  }

  /** The way out: the tabs are done with. */
  protected async leave(): Promise<void> {
    if (await this.router.navigateByUrl('/')) this.workspace.forget();
  }

  protected async close(albumCode: string): Promise<void> {
    const session = this.workspace.sessionOf(albumCode);
    if (session && !(await mayLeave(session))) return;
    this.workspace.close(albumCode);
    if (!this.workspace.tabs().length) await this.leave();
  }

  protected async rename(): Promise<void> {
    await this.shown()?.dialog(ProjectNameDialog);
  }
  protected async copy(): Promise<void> {
    const session = this.shown();
    const copy = session && (await copyProject(session));
    if (copy) this.workspace.show(copy);
  }

  protected async openProjects(): Promise<void> {
    const { injector } = this;
    const options = { size: 'lg', centered: true, scrollable: true, injector } as const;
    const chosen = this.modals.open(ProjectsDialog, options).result as Promise<OpenRequest>;
    await chosen.then(
      (request) => this.workspace.show(request),
      () => undefined,
    );
  }

  protected async toggleFullScreen(): Promise<void> {
    await (document.fullscreenElement ? document.exitFullscreen() : document.documentElement.requestFullscreen());
  }

  /** The project on the screen, once it is open. */
  private shown(): SimpleSession | undefined {
    const session = this.workspace.sessionOf(this.workspace.active());
    return session?.state() === 'open' ? session : undefined;
  }
}
