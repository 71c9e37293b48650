import { ChangeDetectionStrategy, Component, effect, inject, input, untracked } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { LibIconComponent } from '#web/core/controls/icon';
import { type HoldsWork, warnBeforeUnload } from '#web/core/leaving';
import { mayLeave } from '#web/editors/shared/saving';
import { SimpleEditor } from '../tab/simple-editor';
import { Workspace } from './workspace';

/** The simple editor: open projects as tabs, and below them the one that is worked on. */
@Component({
  selector: 'app-workspace',
  imports: [LibIconComponent, RouterLink, SimpleEditor, TranslatePipe],
  providers: [Workspace],
  templateUrl: './workspace-page.html',
  styleUrl: './workspace-page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkspacePage implements HoldsWork {
  protected readonly workspace = inject(Workspace);
  private readonly router = inject(Router);
  readonly productCode = input('');
  readonly albumCode = input('');
  /** What was chosen before a new project is begun. */
  readonly pageCount = input<string>();
  readonly coverCode = input<string>();
  readonly paperCode = input<string>();
  readonly themeId = input<string>();

  constructor() {
    effect(() => {
      const [productCode, albumCode] = [this.productCode(), this.albumCode()];
      if (!productCode || !albumCode) return;
      // Opened once for each project: its other parameters may change while it is open.
      untracked(() => {
        const pageCount = Number(this.pageCount()) || undefined;
        const choice = { pageCount, cover: this.coverCode(), paper: this.paperCode() };
        this.workspace.show({ productCode, albumCode, choice, themeId: this.themeId() });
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

  protected async close(albumCode: string): Promise<void> {
    const session = this.workspace.sessionOf(albumCode);
    if (session && !(await mayLeave(session))) return;
    this.workspace.close(albumCode);
    if (!this.workspace.tabs().length) await this.router.navigateByUrl('/');
  }
}
