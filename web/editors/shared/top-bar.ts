import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { displayName } from '#web/api/session/user-info';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { unsoldLength } from '#web/document/order-check';
import { ProjectNameDialog } from './dialogs/project-name';
import { HistoryTools } from './history-tools';
import { LanguageMenu } from './language-menu';
import { OrderSummary } from './order-summary';
import { addToEnd } from './pages/page-commands';
import { showPreview } from './preview/open-preview';
import { ProjectSession } from './project-session';
import { mayLeave } from './saving';
import { linksOf, signOut } from './ways-out';

/**
 * The editor's top bar, with the project, undo and redo, a hint about the number of pages, and links that lead out of
 * the editor.
 */
@Component({
  selector: 'header[app-top-bar]',
  imports: [HistoryTools, IconButton, LanguageMenu, Icon, NgbDropdownModule, OrderSummary, RouterLink, TranslatePipe],
  templateUrl: './top-bar.html',
  styleUrl: './top-bar.css',
  host: { class: 'ed-top' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TopBar {
  protected readonly session = inject(ProjectSession);
  protected readonly name = computed(() => {
    const user = this.session.user.user();
    return user?.FirstName || displayName(user);
  });
  protected readonly links = linksOf(this.session);

  /** If a book can't be ordered with its number of pages, tells how many to add or delete. */
  protected readonly hint = computed(() => unsoldLength(this.session.editor.project(), this.session.product()));

  /** Clicking the hint adds the missing pages. */
  protected readonly addPages = (): Promise<boolean> => addToEnd(this.session);
  protected readonly preview = (): Promise<void> => showPreview(this.session);
  protected readonly rename = (): Promise<unknown> => this.session.dialog(ProjectNameDialog);
  protected readonly signOut = (): Promise<void> => signOut(this.session);
  protected readonly mayLeave = (): Promise<boolean> => mayLeave(this.session);
}
