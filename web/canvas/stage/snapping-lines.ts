import type { FabricObject, Transform } from 'fabric';
import { distanceOffEndSheet } from '#web/document/pages/end-sheets';
import { outOfMargin, snapEdge, snapMoved } from '#web/document/placement/snapping';
import { bleedOf } from '#web/document/product-rules';
import { type Box, SPINE_TEXT } from '#web/document/project';
import type { Editor } from '../editor';
import { PictureBox } from '../objects/picture-box';
import type { PageCanvas } from './page-canvas';

/** Texts and photos keep this distance from the trim edge, in centimetres. */
const SAFE = 0.3;

/** An object that is being turned snaps to multiples of this angle. */
const CATCH_ANGLE = 15;

/** Snaps a moved object into line with the others, and shows the lines. */
export class Snapping {
  /** Boxes of the other objects in pixels, measured once for each gesture. */
  private others?: readonly Box[];

  constructor(
    private readonly canvas: PageCanvas,
    private readonly editor: Editor,
  ) {
    canvas.on('object:moving', ({ target }) => this.pull(target));
    canvas.on('object:scaling', ({ target, transform }) => this.pullHandle(target, transform));
    canvas.on('before:transform', ({ transform }) => {
      transform.target.snapAngle = editor.snaps() ? CATCH_ANGLE : undefined;
    });
  }

  /** Moves an object out of the margin between the safe line and the trim edge, where nothing may stay. */
  leaveMargin(): void {
    const { page } = this.canvas;
    const moved = this.canvas.getActiveObject();
    const safe = moved && this.safeLine(moved);
    if (!page || !moved) return;
    const zoom = this.canvas.getZoom();
    const size = { width: page.width * zoom, height: page.height * zoom };
    if (safe !== undefined) this.move(moved, outOfMargin(this.boxOf(moved), size, safe));
    this.leaveEndSheet(moved);
  }

  /** Moves an object off the side that is glued to a book's cover, where nothing can be placed. */
  private leaveEndSheet(moved: FabricObject): void {
    this.move(moved, { x: this.wayOffEndSheet(this.boxOf(moved)), y: 0 });
  }

  private wayOffEndSheet({ left, top, width, height }: Box): number {
    const zoom = this.canvas.getZoom();
    const box = { left: left / zoom, top: top / zoom, width: width / zoom, height: height / zoom };
    const { product } = this.editor.context();
    return distanceOffEndSheet(box, this.canvas.page!, this.editor.project(), product) * zoom;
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
    const snap = snapMoved(this.boxOf(moved), this.others, size, this.safeLine(moved), this.editor.snaps());
    this.move(moved, snap);
    this.leaveEndSheet(moved);
    this.canvas.guides = snap.guides;
  }

  /** Snaps the edges that a handle moves. The opposite edges stay where they are. */
  private pullHandle(resized: FabricObject, { corner, originX, originY }: Transform): void {
    this.canvas.guides = [];
    if (resized.angle) return;
    const box = this.boxOf(resized);
    const across = /[lr]$/.exec(corner)?.[0];
    const down = /^[tb]|[tb]$/.exec(corner)?.[0];
    const over = Math.abs(this.wayOffEndSheet(box));
    const limited = over > 0 && over < box.width - 1 ? { longer: -over, guide: undefined } : undefined;
    this.others ??= this.attracting(resized).map((object) => this.boxOf(object));
    const pulls = this.editor.snaps();
    const x = across && (limited ?? snapEdge(across === 'l' ? 'start' : 'end', 'x', box, this.others, pulls));
    const y = down && snapEdge(down === 't' ? 'start' : 'end', 'y', box, this.others, pulls);
    // A corner handle keeps the proportions, so only one of its edges can snap.
    const factor = x ? 1 + x.longer / box.width : y ? 1 + y.longer / box.height : 1;
    const pulled = x || y;
    if (!pulled) return;
    const still = resized.getPositionByOrigin(originX, originY);
    const isCorner = !corner.startsWith('m');
    if (x || isCorner) resized.scaleX *= factor;
    if (!x || isCorner) resized.scaleY *= factor;
    resized.setPositionByOrigin(still, originX, originY);
    if (pulled.guide) this.canvas.guides = [pulled.guide];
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

  /** The distance that an object keeps from the edge of the sheet, in pixels. Cliparts may lie anywhere. */
  private safeLine(object: FabricObject): number | undefined {
    if (object instanceof PictureBox && object.record.elementType === 'clipart') return undefined;
    const { page } = this.canvas;
    const bleed = page ? bleedOf(page, this.editor.project(), this.editor.context().product) : 0;
    return (SAFE + bleed) * this.canvas.getZoom();
  }

  private boxOf(object: FabricObject): Box {
    // During a gesture, an object's corners are still where the last gesture left them.
    object.setCoords();
    const zoom = this.canvas.getZoom();
    const { left, top, width, height } = object.getBoundingRect();
    return { left: left * zoom, top: top * zoom, width: width * zoom, height: height * zoom };
  }
}
