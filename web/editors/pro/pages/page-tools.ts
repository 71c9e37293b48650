/*
 * Gives the page toolbar its state and its actions: picking pages, switching to the overview and
 * opening the dialog that arranges pages. The picked pages and the view's mode are kept in the
 * session, not here, so other parts of the editor see the same choice. Picking has two parts,
 * whether the checkboxes show and which halves are ticked, and `pickNone` has to reset both.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { canTurn } from '#web/document/layout/fit-to-product';
import { movablePages } from '#web/document/product-rules';
import { CommandButton } from '#web/editors/shared/commands/command-button';
import { ArrangePagesDialog } from '#web/editors/shared/dialogs/arrange-pages';
import { pickAll, pickedPages } from '#web/editors/shared/pages/page-selection';
import { ProjectSession } from '#web/editors/shared/project-session';

/** Tools for whole pages, at the foot of the canvas. */
@Component({
  selector: 'app-page-tools',
  imports: [CommandButton, IconButton, Icon, NgbDropdownModule, TranslatePipe],
  templateUrl: './page-tools.html',
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageTools {
  protected readonly session = inject(ProjectSession);

  protected readonly pickedCount = computed(() => pickedPages(this.session).length);
  protected readonly canTurn = computed(() => canTurn(this.session.product()));

  /**
   * A getter, so it is worked out again whenever the template is checked, unlike the computed
   * values above.
   */
  protected get hasSpreads(): boolean {
    return this.session.editor.project().pages.some(({ kind }) => kind === 'spread');
  }
  protected get mayMove(): boolean {
    // The range of pages that may move, as first and last index. If both are equal there is just
    // one such page and nothing to swap it with, so at least two are needed.
    const [first, last] = movablePages(this.session.editor.project().pages.length, this.session.product().preview);
    return last > first;
  }

  /** Opening the menu shows the checkboxes of all pages, so that the customer can also tick single pages. */
  protected showBoxes(isOpen: boolean): void {
    // Closing the menu changes nothing, so the checkboxes stay for ticking single pages until
    // `pickNone` hides them.
    if (isOpen) this.session.view.isPicking.set(true);
  }

  /**
   * Without an argument `only` is undefined, and the pick isn't limited to left or right pages.
   */
  protected readonly pick = (only?: 'left' | 'right'): void => pickAll(this.session, only);

  protected pickNone(): void {
    this.session.view.isPicking.set(false);
    // A new set, because a signal compares by identity: emptying the old set in place would notify
    // nobody, and the count would stay as it was.
    this.session.view.pickedHalves.set(new Set());
  }

  protected toggleOverview(): void {
    // Comes before the switch, while the editor is still in the old view.
    this.session.editor.settle();
    // Any mode other than 'page' leads back to 'page', so the button also leaves modes that it
    // can't enter itself.
    this.session.view.mode.update((view) => (view === 'page' ? 'overview' : 'page'));
  }

  protected readonly arrange = (): Promise<unknown> =>
    this.session.dialog(ArrangePagesDialog, { size: 'xl', scrollable: true });
}
