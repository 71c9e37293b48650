import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  Injector,
  input,
  untracked,
} from '@angular/core';
import { Router } from '@angular/router';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { KeptTab } from '#web/api/session/kept-tabs';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { DOORS } from '#web/core/doors';
import { type HoldsWork, STAYS_OPEN, warnBeforeUnload } from '#web/core/leaving';
import { type Command, commandOf } from '#web/editors/shared/commands/command';
import { ProjectNameDialog } from '#web/editors/shared/dialogs/project-name';
import { LanguageMenu } from '#web/editors/shared/language-menu';
import type { OpenRequest } from '#web/editors/shared/opening';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { mayLeave } from '#web/editors/shared/saving';
import { TabStrip } from '#web/editors/shared/tab-strip';
import { bindWindowTitle } from '#web/editors/shared/window-title';
import { Pictures } from '#web/photos/pictures/pictures';
import { copyProject } from '../copies/copy-project';
import { SimpleEditor } from '../tab/simple-editor';
import { ProjectsDialog } from './projects-dialog';
import { everyMinute, savedStatus } from './saved-ago';
import { Workspace } from './workspace';

/** The simple editor, which shows each open project in its own tab. */
@Component({
  selector: 'app-workspace',
  imports: [IconButton, LanguageMenu, Icon, NgbDropdownModule, NgTemplateOutlet, SimpleEditor, TabStrip, TranslatePipe],
  providers: [Workspace, { provide: Pictures, useFactory: () => inject(Workspace).pictures }],
  templateUrl: './workspace-page.html',
  styleUrl: './workspace-page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkspacePage implements HoldsWork {
  protected readonly workspace = inject(Workspace);
  private readonly router = inject(Router);
  private readonly modals = inject(NgbModal);
  private readonly texts = inject(TranslateService);
  private readonly user = inject(UserSessionService);
  private readonly doors = inject(DOORS, { optional: true });
  private readonly injector = inject(Injector);
  readonly productCode = input('');
  readonly albumCode = input('');
  /** The options that the customer chose before starting a new project. */
  readonly pageCount = input<string>();
  readonly coverCode = input<string>();
  readonly paperCode = input<string>();
  readonly copies = input<string>();
  readonly themeId = input<string>();
  readonly designId = input<string>();

  constructor() {
    effect(() => {
      const [productCode, albumCode] = [this.productCode(), this.albumCode()];
      if (!productCode || !albumCode) return void untracked(() => this.proceed());
      // Depends only on the project: the other parameters may change while it is open.
      untracked(() => {
        const counts = { pageCount: Number(this.pageCount()) || undefined, copies: Number(this.copies()) || undefined };
        const choice = { ...counts, cover: this.coverCode(), paper: this.paperCode() };
        const design = { themeId: this.themeId(), designId: this.designId() };
        this.workspace.show({ productCode, albumCode, choice, ...design });
      });
    });
    // Keeps the address in step with the visible project and its current product, so that a reload opens them again.
    effect(() => {
      const albumCode = this.workspace.active();
      const tab = untracked(() => this.workspace.tabs()).find((each) => each.albumCode === albumCode);
      const productCode = tab && this.workspace.named(tab).productCode;
      if (!tab || (albumCode === untracked(this.albumCode) && productCode === untracked(this.productCode))) return;
      // While the customer is leaving the editor, `canDeactivate` may show a tab with unsaved work. That must not start
      // another navigation.
      if (untracked(this.router.currentNavigation)) return;
      void this.router.navigate([], { queryParams: { productCode, albumCode }, replaceUrl: true, info: STAYS_OPEN });
    });
    warnBeforeUnload(() => this.workspace.sessions().some((session) => session.unsaved()));
    bindWindowTitle(() => this.shown()?.projectName());
  }

  /** Shows the projects of the last session when the address names none. */
  private async proceed(): Promise<void> {
    if (!this.user.isSignedIn()) await this.doors?.signIn({ reason: 'editor', needsAccount: true });
    if (!this.workspace.proceed()) await this.router.navigateByUrl('/');
  }

  async canDeactivate(): Promise<boolean> {
    for (const session of this.workspace.sessions()) {
      if (session.unsaved()) this.workspace.active.set(session.albumCode());
      if (!(await mayLeave(session))) return false;
    }
    return true;
  }

  /** Leaves the editor and forgets its tabs. */
  protected async leave(): Promise<void> {
    if (await this.router.navigateByUrl('/')) this.workspace.forget();
  }

  protected async close(albumCode: string): Promise<void> {
    const session = this.workspace.sessionOf(albumCode);
    if (session && !(await mayLeave(session))) return;
    this.workspace.close(albumCode);
    // After the last tab is closed, the customer can choose another project.
    if (!this.workspace.tabs().length && !(await this.openProjects())) await this.leave();
  }

  protected async rename(): Promise<void> {
    await this.shown()?.dialog(ProjectNameDialog);
  }
  protected async copy(): Promise<void> {
    const session = this.shown();
    const copy = session && (await copyProject(session));
    if (copy) this.workspace.show(copy);
  }

  /**
   * Commands that make prints. They are also in the top bar because the page's context menu can't be opened where
   * photos cover the whole page.
   */
  protected readonly prints = computed(() => {
    const session = this.shown();
    const commands = session ? ['print-as', 'add-format'].map((id) => commandOf(session.kind, id)) : [];
    return commands.filter((command) => command.applies(session!));
  });
  protected print(command: Command): void {
    const session = this.shown();
    if (session) command.run(session, {});
  }

  private readonly now = everyMinute();
  /** Tooltip of a tab, with everything that the tab itself has no room for. */
  protected tipOf({ albumCode, name, product }: KeptTab): string {
    const session = this.workspace.sessionOf(albumCode);
    const saved = savedStatus(session, this.now());
    const words = saved && this.texts.instant(saved.text, { value1: saved.ago });
    return [name, product, words].filter(Boolean).join('\n');
  }

  /** Lets the customer choose a project to open. Returns whether they did. */
  protected async openProjects(): Promise<boolean> {
    const { injector } = this;
    const options = { size: 'lg', centered: true, scrollable: true, injector } as const;
    const chosen = this.modals.open(ProjectsDialog, options).result as Promise<OpenRequest>;
    return chosen.then(
      (request) => {
        this.workspace.show(request);
        return true;
      },
      () => false,
    );
  }

  protected readonly shownName = computed(() => {
    const tab = this.workspace.tabs().find(({ albumCode }) => albumCode === this.workspace.active());
    const named = tab && this.workspace.named(tab);
    return named && `${named.albumCode} ${named.name} ${named.product}`;
  });

  protected readonly mayLeave = (): Promise<boolean> => this.canDeactivate();

  protected async toggleFullScreen(): Promise<void> {
    await (document.fullscreenElement ? document.exitFullscreen() : document.documentElement.requestFullscreen());
  }

  /** The session of the visible tab. Undefined while its project is still opening. */
  protected shown(): ProjectSession | undefined {
    const session = this.workspace.sessionOf(this.workspace.active());
    return session?.state() === 'open' ? session : undefined;
  }
}
