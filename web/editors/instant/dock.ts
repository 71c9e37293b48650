/*
 * Backs the toolbar template: it tells which tools suit the product and starts the actions behind
 * them. The computed flags follow the session, while the text actions combine the session with the
 * pack that is current in PackStore.
 */
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { ArrangePagesDialog } from '#web/editors/shared/dialogs/arrange-pages';
import { PackStore } from '#web/editors/shared/packs/pack-store';
import { hasFreePages } from '#web/editors/shared/pages/page-commands';
import { ProjectSession } from '#web/editors/shared/project-session';
import { isRetro } from './retro/prints-of-one';
import { addPrintText, addRole, roles } from './texts/add-role';

/** The toolbar beside the page, with the panel that is open. */
@Component({
  selector: 'app-dock',
  imports: [Icon, NgComponentOutlet, NgbDropdownModule, TranslatePipe],
  templateUrl: './dock.html',
  styleUrl: './dock.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Dock {
  protected readonly session = inject(ProjectSession);
  private readonly packs = inject(PackStore);
  protected readonly isLong = computed(() => hasFreePages(this.session));
  protected readonly isRetro = computed(() => isRetro(this.session));
  /**
   * Templates reach only members of their class, so the imported list is repeated here.
   */
  protected readonly roles = roles;

  protected readonly arrange = (): Promise<unknown> =>
    this.session.dialog(ArrangePagesDialog, { size: 'xl', scrollable: true });
  /**
   * The pack is read at the click and not when the dock is created, so the text goes with the pack
   * that is current by then.
   */
  protected readonly addText = (role: (typeof roles)[number]['role']): void =>
    addRole(this.session, role, this.packs.pack.value());
  protected readonly addPrintText = (): void => addPrintText(this.session, this.packs.pack.value());
}
