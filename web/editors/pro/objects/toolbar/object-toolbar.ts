/*
 * Works out what the toolbar shows for the current selection. Everything is computed from the
 * session, so a new selection or a change to an object updates the toolbar without any call. The
 * tools come from `toolsFor`, which decides by rights, and are then turned into buttons; commands
 * are asked separately whether they apply now. A button can therefore be absent for either reason.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { isLocked } from '#web/document/project';
import { commandOf } from '#web/editors/shared/commands/command';
import { CommandButton } from '#web/editors/shared/commands/command-button';
import { LazyPart } from '#web/editors/shared/commands/lazy-part';
import { isAllowed, selectedKind, selectedObjects } from '#web/editors/shared/objects/rights';
import { ProjectSession } from '#web/editors/shared/project-session';
import { LayerList } from '../../layers/layer-list';
import { toolsFor } from './tool-rules';
import { toolButtons } from './tools';

/**
 * The filter in `more` keeps this order, so it is also the order of the entries.
 */
const moreCommands = ['duplicate', 'copy', 'copy-style', 'paste-style', 'front', 'forward', 'backward', 'back'];

/** The toolbar for the selected objects, at a fixed place above the page: kind, tools, lock, delete, more. */
@Component({
  selector: 'app-object-toolbar',
  imports: [CommandButton, IconButton, LayerList, LazyPart, Icon, NgbDropdownModule, TranslatePipe],
  templateUrl: './object-toolbar.html',
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectToolbar {
  protected readonly session = inject(ProjectSession);
  /** Some products let only designers change the order of layers. */
  protected readonly hasLayers = computed(() => isAllowed(this.session, 'showLayer'));
  /**
   * Shared by `kind` and `isLocked`, so that both always describe the same selection.
   */
  private readonly selected = computed(() => selectedObjects(this.session));
  protected readonly kind = computed(() => selectedKind(this.selected()));
  /**
   * One locked object is enough to make the whole selection count as locked.
   */
  protected readonly isLocked = computed(() => this.selected().some(isLocked));

  protected readonly tools = computed(() => toolsFor(this.session));
  protected readonly writes = computed(() => commandOf(this.session.kind, 'write').applies(this.session));
  /**
   * Asks each command again when something it read has changed, so entries come and go with the
   * selection.
   */
  protected readonly more = computed(() =>
    moreCommands.filter((id) => commandOf(this.session.kind, id).applies(this.session)),
  );
  /**
   * Lock and delete have no entry in `toolButtons`, so they turn into an empty list and disappear
   * here. Only buttons with a single command are asked whether it applies; menus, panels and
   * controls stay once their tool is offered. For the tools fit, edit and lock this gives the fit
   * menu, the edit button if 'edit-photo' applies, and nothing for lock.
   */
  protected readonly buttons = computed(() =>
    this.tools()
      .flatMap((tool) => toolButtons[tool] ?? [])
      .filter((button) => !('command' in button) || commandOf(this.session.kind, button.command).applies(this.session)),
  );
}
