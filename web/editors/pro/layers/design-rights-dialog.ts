/*
 * Builds a table with a row for each layer of the open page and a cell for each right, and writes
 * edits back to the project. The rows are computed from the page in the editor, so they follow
 * from a change without being updated by hand. The three handlers differ only in the function they
 * build from an old object to a new one; `change` is the one place that passes such a function to
 * the editor.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { withObjects } from '#web/document/changes';
import { productKind } from '#web/document/product-traits';
import type { PageObject } from '#web/document/project';
import { layersOf, pictureOf, layerTitle } from '#web/editors/shared/objects/layers';
import { ProjectSession } from '#web/editors/shared/project-session';
import { type DesignRight, designRights, textTypes } from './design-rights';

/** A designer's table of what customers may do with each object of the open page. */
@Component({
  selector: 'app-design-rights',
  imports: [DialogHeader, TranslatePipe],
  templateUrl: './design-rights-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DesignRightsDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  /**
   * Read once, when the dialog is created. It has to stand above `rights`, whose initializer
   * already uses it.
   */
  private readonly editorType = productKind(this.session.product().preview);
  protected readonly textTypes = textTypes;
  protected readonly rights = designRights.filter(
    ({ text }) => text !== 'allow_bubble' || this.editorType === 'INPAGE',
  );
  /**
   * A right that doesn't apply stays in the row as undefined, so that cell and column keep the
   * same index. An unlocked image outside INPAGE gets object_lock, undefined, content_lock,
   * content_allow_unlock, undefined.
   */
  protected readonly rows = computed(() =>
    layersOf(this.session.editor.page()?.objects ?? []).map((object) => ({
      object,
      title: layerTitle(object, this.session.photos),
      picture: pictureOf(object, this.session),
      rights: this.rights.map((right) => (right.applies(object, this.editorType) ? right : undefined)),
    })),
  );

  protected toggle(object: PageObject, right: DesignRight): void {
    // The new state is the opposite of what the object in the project says at that moment, not of
    // what the row showed.
    this.change(object, (each) => right.set(each, !right.isOn(each)));
  }

  protected setSlot(object: PageObject, event: Event): void {
    // An emptied field gives '', which becomes undefined, so the object has no slot rather than
    // one with an empty name.
    const slot = (event.target as HTMLInputElement).value || undefined;
    this.change(object, (each) => ({ ...each, slot }) as PageObject);
  }

  protected setType(object: PageObject, event: Event): void {
    const type = (event.target as HTMLSelectElement).value;
    // The normal type is stored as undefined, so a text without a type and one set back to normal
    // look the same.
    this.change(object, (each) => ({ ...each, textType: type === 'type_normal' ? undefined : type }) as PageObject);
  }

  private change({ elementId }: PageObject, change: (object: PageObject) => PageObject): void {
    // Only the id is taken from the row's object. Slots and text types are changed under the name
    // 'object_lock' as well.
    this.session.editor.change('object_lock', (project) => withObjects(project, [elementId], change));
  }
}
