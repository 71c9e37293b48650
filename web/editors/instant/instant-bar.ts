/*
 * Backs the top bar with the customer's name, the links out of the editor, and the actions for
 * renaming, leaving, fullscreen and going on to the order. It keeps hardly any state of its own:
 * the name and the open page are read from the session when needed, and only the visibility of the
 * panel is held here and shared with the parent.
 */
import { ChangeDetectionStrategy, Component, computed, inject, model } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { displayName } from '#web/api/session/user-info';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { ProjectNameDialog } from '#web/editors/shared/dialogs/project-name';
import { HistoryTools } from '#web/editors/shared/history-tools';
import { LanguageMenu } from '#web/editors/shared/language-menu';
import { OrderButton } from '#web/editors/shared/order-button';
import { openPage } from '#web/editors/shared/pages/page-commands';
import { ProjectSession } from '#web/editors/shared/project-session';
import { mayLeave } from '#web/editors/shared/saving';
import { linksOf } from '#web/editors/shared/ways-out';

/** The top bar of the instant editor. The price is projected into it by the editor. */
@Component({
  selector: 'header[app-instant-bar]',
  imports: [HistoryTools, IconButton, LanguageMenu, Icon, NgbDropdownModule, OrderButton, RouterLink, TranslatePipe],
  templateUrl: './instant-bar.html',
  styles: `
    .name {
      max-width: 14rem;
    }
  `,
  host: { class: 'ed-top' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstantBar {
  /**
   * A model can be bound in both directions, so the bar can switch the panel and the parent sees
   * the change. Without a binding it starts as shown.
   */
  readonly hasPanel = model(true);
  protected readonly session = inject(ProjectSession);
  protected readonly name = computed(() => displayName(this.session.user.user()));
  protected readonly links = linksOf(this.session);

  /** Goes from the overview to a single page, where the project can be ordered. */
  protected readonly proceed = (): void => openPage(this.session, this.session.view.page());
  protected readonly rename = (): Promise<unknown> => this.session.dialog(ProjectNameDialog);
  protected readonly mayLeave = (): Promise<boolean> => mayLeave(this.session);

  protected toggleFullscreen(): void {
    // Asks the browser for the current state instead of keeping a flag, because fullscreen can
    // also be left with the Escape key. The root element is enlarged, not the editor, so that
    // elements elsewhere in the document stay visible, too.
    void (document.fullscreenElement ? document.exitFullscreen() : document.documentElement.requestFullscreen());
  }
}
