import { FabricObject } from 'fabric';
import { outOfMargin, snapMoved } from '#web/document/snapping';
import { Box, SPINE_TEXT } from '#web/document/project';
import { Editor } from '../editor';
import { PageCanvas } from './page-canvas';
import { PictureBox } from '../objects/picture-box';

/** Texts and photos keep this distance from the cut, in centimetres. */
const SAFE = 0.3;

/** Pulls a moved object into line with the others, and shows along what. */
export class Snapping {
  /** The others' boxes in pixels, measured once for each gesture. */
  private others?: readonly Box[];

  constructor(
    private readonly canvas: PageCanvas,
    private readonly editor: Editor,
  ) {
    canvas.on('object:moving', ({ target }) => this.pull(target));
  }

  /** On release nothing stays in the margin between the safe line and the cut. */
  leaveMargin(): void {
    const { page } = this.canvas;
    const moved = this.canvas.getActiveObject();
    const safe = moved && this.safeLine(moved);
    if (!page || !moved || safe === undefined) return;
    const zoom = this.canvas.getZoom();
    const way = outOfMargin(this.boxOf(moved), { width: page.width * zoom, height: page.height * zoom }, safe);
    this.move(moved, way);
  }

  end(): void {
    this.others = undefined;
    if (!this.canvas.guides.length) return;
    this.canvas.guides = [];
    this.canvas.requestRenderAll();
  }

  private pull(moved: FabricObject): void {
    const { page } = this.canvas;
    if (!page || moved.lockMovementX) return;
    const zoom = this.canvas.getZoom();
    this.others ??= this.attracting(moved).map((object) => this.boxOf(object));
    const size = { width: page.width * zoom, height: page.height * zoom };
    const snap = snapMoved(this.boxOf(moved), this.others, size, this.safeLine(moved));
    this.move(moved, snap);
    this.canvas.guides = snap.guides;
  }

  private attracting(moved: FabricObject): FabricObject[] {
    const inHand = new Set([moved, ...this.canvas.getActiveObjects()]);
    const spine = this.editor.page()?.objects.findIndex(({ name }) => name === SPINE_TEXT);
    return this.canvas
      .getObjects()
      .filter((object, index) => object.evented && !inHand.has(object) && index !== spine)
      .reverse();
  }

  private move(object: FabricObject, way: { x: number; y: number }): void {
    if (!way.x && !way.y) return;
    const zoom = this.canvas.getZoom();
    object.set({ left: object.left + way.x / zoom, top: object.top + way.y / zoom });
    object.setCoords();
  }

  /** Cliparts may lie anywhere. */
  private safeLine(object: FabricObject): number | undefined {
    if (object instanceof PictureBox && object.record.elementType === 'clipart') return undefined;
    const { page } = this.canvas;
    return (SAFE + (page?.bleed ?? this.editor.context().product.bleed)) * this.canvas.getZoom();
  }

  private boxOf(object: FabricObject): Box {
    const zoom = this.canvas.getZoom();
    const { left, top, width, height } = object.getBoundingRect();
    return { left: left * zoom, top: top * zoom, width: width * zoom, height: height * zoom };
  }
}
