import { ActiveSelection, type FabricObject } from 'fabric';
import type { Editor } from '../editor';
import { applyLook, type HandleLook } from './handles';
import type { PageCanvas } from './page-canvas';
import type { PageObjects } from './page-objects';

/** Keeps the selection on the canvas and the selection in the editor the same. */
export class Selecting {
  private silent = false;

  constructor(
    private readonly canvas: PageCanvas,
    private readonly editor: Editor,
    private readonly objects: PageObjects,
    private readonly look: HandleLook,
  ) {
    const report = () => this.report();
    canvas.on({ 'selection:created': report, 'selection:updated': report, 'selection:cleared': report });
  }

  /** Selects on the canvas what is selected in the editor. */
  follow(): void {
    const objects = this.editor.selection().flatMap((id) => this.objects.objectOf(id) ?? []);
    const active = this.canvas.getActiveObjects();
    if (objects.length === active.length && objects.every((object) => active.includes(object))) return;
    this.withoutReporting(() => {
      this.canvas.discardActiveObject();
      if (objects.length === 1) this.canvas.setActiveObject(objects[0]!);
      else if (objects.length) this.canvas.setActiveObject(this.group(objects));
    });
    this.canvas.requestRenderAll();
  }

  /** Runs an action that changes the selection on the canvas, without changing the editor's selection. */
  withoutReporting(action: () => void): void {
    const before = this.silent;
    this.silent = true;
    action();
    this.silent = before;
  }

  private report(): void {
    if (this.silent) return;
    const active = this.canvas.getActiveObject();
    if (active instanceof ActiveSelection) this.dress(active);
    const ids = this.canvas.getActiveObjects().flatMap((object) => this.objects.idOf(object) ?? []);
    // The canvas library sorts objects by depth, but the object that was selected first has to come first, because it
    // leads the others.
    this.editor.selection.update((before) => [...new Set([...before.filter((id) => ids.includes(id)), ...ids])]);
  }

  private group(objects: FabricObject[]): ActiveSelection {
    const group = new ActiveSelection(objects, { canvas: this.canvas });
    this.dress(group);
    return group;
  }

  /** Gives a multiple selection the editor's handles, even if the canvas library has created it. */
  private dress(group: ActiveSelection): void {
    applyLook(group, this.look);
    group.setControlsVisibility({ ml: false, mr: false, mt: false, mb: false });
    // One locked object locks the whole selection.
    const locked = group.getObjects().some((object) => object.lockMovementX);
    group.set({ hasControls: !locked, lockMovementX: locked, lockMovementY: locked });
  }
}
