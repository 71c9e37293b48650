import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { isAllLocked, lockAll } from '#web/editors/shared/objects/locking';
import { isAllowed } from '#web/editors/shared/objects/rights';
import { ProjectSession } from '#web/editors/shared/project-session';
import { LayerList } from '../layers/layer-list';

/** Tools for all objects of the open page, below the canvas. */
@Component({
  selector: 'app-workspace-tools',
  imports: [IconButton, LayerList, Icon, NgbDropdownModule, TranslatePipe],
  templateUrl: './workspace-tools.html',
  styles: ':host { display: contents } .dropdown-menu { padding: 0.5rem }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkspaceTools {
  protected readonly session = inject(ProjectSession);
  /** Some products let only designers change the order of layers. */
  protected readonly hasLayers = computed(() => isAllowed(this.session, 'showLayer'));
  protected readonly snaps = this.session.editor.snaps;
  protected readonly isLocked = computed(() => isAllLocked(this.session));
  protected readonly lockAll = (): void => lockAll(this.session, !this.isLocked());
}
