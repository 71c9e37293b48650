import { ChangeDetectionStrategy, Component, computed, inject, model } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { displayName } from '#web/api/session/user-info';
import { Hint } from '#web/core/controls/hint';
import { LibIconComponent } from '#web/core/controls/icon';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals } from '#web/core/edition/globals';
import { ProjectNameDialog } from '#web/editors/shared/dialogs/project-name';
import { HistoryTools } from '#web/editors/shared/history-tools';
import { openPage } from '#web/editors/shared/pages/page-commands';
import { ProjectSession } from '#web/editors/shared/project-session';
import { mayLeave, order } from '#web/editors/shared/saving';
import { changeLanguage, linksOf } from '#web/editors/shared/ways-out';

/** The bar of the instant editor. What the product costs comes from the screen that it belongs to. */
@Component({
  selector: 'header[app-instant-bar]',
  imports: [Hint, HistoryTools, LibIconComponent, NgbDropdownModule, RouterLink, TranslatePipe],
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
  readonly hasPanel = model(true);
  protected readonly session = inject(ProjectSession);
  protected readonly languages = EnvironmentConfig.arrLanguage;
  protected readonly language = AppGlobals.lang.toUpperCase();
  protected readonly name = computed(() => displayName(this.session.user.user()));
  protected readonly links = linksOf(this.session);

  /** From all pages to a large one, where the project can be ordered. */
  protected readonly goOn = (): void => openPage(this.session, this.session.page());
  protected readonly order = (): Promise<void> => order(this.session);
  protected readonly rename = (): Promise<unknown> => this.session.dialog(ProjectNameDialog);
  protected readonly changeLanguage = (language: string): Promise<void> =>
    changeLanguage(this.session.router, language, () => mayLeave(this.session));

  protected toggleFullscreen(): void {
    void (document.fullscreenElement ? document.exitFullscreen() : document.documentElement.requestFullscreen());
  }
}
