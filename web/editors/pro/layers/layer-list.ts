/*
 * Turns the objects of the open page into rows and passes what is done to a row on to the session.
 * Data runs one way: `rows` is computed from the page, the photos and the selection, and the
 * handlers change the session but never the rows. Row 0 is the front layer, and a dragged row's
 * positions are handed on as layer indexes, so the rows must keep the order and length that
 * `layersOf` gives them.
 */
import { CdkDrag, type CdkDragDrop, CdkDropList } from '@angular/cdk/drag-drop';
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { isLocked, type PageObject } from '#web/document/project';
import { deleteSelected } from '#web/editors/shared/objects/deleting';
import { layersOf, moveLayer, pictureOf, layerTitle } from '#web/editors/shared/objects/layers';
import { mayUse } from '#web/editors/shared/objects/rights';
import { hasDepth } from '#web/editors/shared/objects/stacking';
import { ProjectSession } from '#web/editors/shared/project-session';
import { DesignRightsDialog } from './design-rights-dialog';

/**
 * Partial, so a kind of object that is missing here gets a row with an undefined icon.
 */
const icons: Partial<Record<PageObject['elementType'], string>> = {
  image: 'photo',
  text: 'typography',
  background: 'texture',
  overlay: 'layers-intersect',
  clipart: 'sticker',
};

/** Lists the objects of the open page from front to back. Also selects and moves objects that others cover. */
@Component({
  selector: 'app-layer-list',
  imports: [CdkDrag, CdkDropList, IconButton, Icon, TranslatePipe],
  templateUrl: './layer-list.html',
  styleUrl: './layer-list.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LayerList {
  private readonly session = inject(ProjectSession);
  /**
   * The selection becomes a set once for all rows. A row may go only if the customer has the right
   * to delete its object and the object isn't locked; `isFixed` marks objects without a depth,
   * which keep their place in the stack.
   */
  protected readonly rows = computed(() => {
    const { editor, photos } = this.session;
    const selected = new Set(editor.selection());
    return layersOf(editor.page()?.objects ?? []).map((object) => {
      return {
        object,
        icon: icons[object.elementType],
        title: layerTitle(object, photos),
        picture: pictureOf(object, this.session),
        isSelected: selected.has(object.elementId),
        isLocked: isLocked(object),
        isFixed: !hasDepth(object),
        mayGo: mayUse(this.session, object, 'delete') && !isLocked(object),
      };
    });
  });
  /**
   * Whether a dragged row may take this position. The row of a fixed object refuses, while an
   * index past the end finds no row and counts as allowed. It is an arrow function so that it
   * keeps `this` when it is passed on as a value.
   */
  protected readonly mayBeHere = (index: number): boolean => !this.rows()[index]?.isFixed;

  /**
   * Read once, when the list is created, so a later change of the user doesn't alter it.
   */
  protected readonly isDesigner = this.session.user.user()?.isDesigner === 'Yes';
  protected readonly setRights = (): Promise<unknown> =>
    this.session.dialog(DesignRightsDialog, { size: 'xl', scrollable: true });

  protected select({ elementId }: PageObject): void {
    // Runs while the old selection is still in place; the next line replaces that selection as a
    // whole, even if several objects were selected.
    this.session.editor.settle();
    this.session.editor.selection.set([elementId]);
  }

  protected remove(object: PageObject): void {
    // `deleteSelected` gets no object, only the session, so the row's object has to be the
    // selection first. Otherwise the call would concern whatever was selected before.
    this.select(object);
    deleteSelected(this.session);
  }

  protected move({ previousIndex, currentIndex }: CdkDragDrop<unknown>): void {
    moveLayer(this.session, previousIndex, currentIndex);
  }
}
