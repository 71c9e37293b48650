/*
 * Derives the state of the toolbar from the selection in the shared session and holds no selection
 * of its own. Its two actions pass that session on to dialogs: one for frames or masks, the other
 * for the words of a text.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { SPINE_TEXT } from '#web/document/project';
import { CommandButton } from '#web/editors/shared/commands/command-button';
import { canUse, selectedKind, selectedObjects, type Tool } from '#web/editors/shared/objects/rights';
import { ProjectSession } from '#web/editors/shared/project-session';
import { openTextDialog } from '#web/editors/shared/texts/text-dialog';
import { selectedTexts } from '#web/editors/shared/texts/text-tools';

/** A short toolbar for the selected objects, above the page. */
@Component({
  selector: 'app-object-bar',
  imports: [CommandButton, Icon, TranslatePipe],
  templateUrl: './object-bar.html',
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectBar {
  protected readonly session = inject(ProjectSession);
  protected readonly kind = computed(() => selectedKind(selectedObjects(this.session)));
  /**
   * Takes the tool as an argument, so it is a plain function that asks again on each call, not a
   * cached signal.
   */
  protected readonly may = (tool: Tool): boolean => canUse(this.session, tool);
  /** The spine text can be rotated but not deleted. */
  protected readonly isSpine = computed(() => selectedObjects(this.session)[0]?.name === SPINE_TEXT);

  protected async openLooks(kind: 'frames' | 'masks'): Promise<void> {
    // The dialog's code is loaded on the first call. The local function has the same name as this
    // method, which is only reachable through `this`, so the call below doesn't recurse.
    const { openLooks } = await import('../design/looks-dialog');
    await openLooks(this.session, kind);
  }

  protected editText(): void {
    // With several texts selected, the first one is edited. With none, `text` is undefined and
    // nothing opens.
    const [text] = selectedTexts(this.session);
    if (text) void openTextDialog(this.session, text);
  }
}
