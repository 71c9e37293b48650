import { Canvas, type FabricObject } from 'fabric';
import type { Guide } from '#web/document/placement/snapping';
import type { Page } from '#web/document/project';
import { PictureBox } from '../objects/picture-box';

const GUIDE_COLOUR = '#45CED8';

/** The canvas of a stage. It cuts off objects at the edge of the white page and draws guides and marks above them. */
export class PageCanvas extends Canvas {
  page?: Page;
  /** Lines that show what a moved object is in line with, in pixels. */
  guides: readonly Guide[] = [];
  /** Draws signs above all objects, in the same size on every page. */
  marks?: (surface: CanvasRenderingContext2D, pixelsPerCm: number) => void;
  /** Whether the customer is moving something with a gesture that the canvas library doesn't know. */
  isHolding = false;
  private layers?: readonly (HTMLCanvasElement | undefined)[];

  override _renderObjects(surface: CanvasRenderingContext2D, objects: FabricObject[]): void {
    const { page } = this;
    if (!page) return;
    surface.save();
    this.layPaper(surface, page);
    if (this.isHolding || this._currentTransform?.actionPerformed) this.renderHeld(surface, objects);
    else {
      this.layers = undefined;
      super._renderObjects(surface, objects);
    }
    if (page.kind === 'spread') shadeFold(surface, page);
    surface.restore();
  }

  /** Draws the objects below and above the held ones only once, so that these follow the pointer without delay. */
  private renderHeld(surface: CanvasRenderingContext2D, objects: FabricObject[]): void {
    const held = this.getActiveObjects().map((object) => objects.indexOf(object));
    const [first, last] = [Math.min(...held), Math.max(...held)];
    this.layers ??= [objects.slice(0, first), objects.slice(last + 1)].map((part) => this.drawLayer(surface, part));
    const [below, above] = this.layers;
    stamp(surface, below);
    super._renderObjects(surface, objects.slice(first, last + 1));
    stamp(surface, above);
  }

  private drawLayer(surface: CanvasRenderingContext2D, objects: FabricObject[]): HTMLCanvasElement | undefined {
    if (!objects.length) return undefined;
    const layer = document.createElement('canvas');
    layer.width = surface.canvas.width;
    layer.height = surface.canvas.height;
    const context = layer.getContext('2d')!;
    context.setTransform(surface.getTransform());
    super._renderObjects(context, objects);
    return layer;
  }

  /** Draws everything again after a change to an object that isn't held, such as a picture that has arrived. */
  drawAnew(): void {
    this.layers = undefined;
    this.requestRenderAll();
  }

  /** Draws the white page and clips to it, both in whole pixels. Clipping between pixels is slow and blurs the edge. */
  private layPaper(surface: CanvasRenderingContext2D, page: Page): void {
    const within = surface.getTransform();
    const from = within.transformPoint({ x: 0, y: 0 });
    const to = within.transformPoint({ x: page.width, y: page.height });
    const [left, top] = [Math.round(from.x), Math.round(from.y)];
    const [width, height] = [Math.round(to.x) - left, Math.round(to.y) - top];
    surface.resetTransform();
    surface.fillStyle = '#ffffff';
    surface.fillRect(left, top, width, height);
    surface.beginPath();
    surface.rect(left, top, width, height);
    surface.clip();
    surface.setTransform(within);
  }

  /** A press on a transparent part of a sticker or masked photo goes to the object below. */
  override isTargetTransparent(target: FabricObject, x: number, y: number): boolean {
    return target instanceof PictureBox && target.isCutOut && super.isTargetTransparent(target, x, y);
  }

  /** Draws the guides and marks above the objects, below the handles. */
  override _renderOverlay(surface: CanvasRenderingContext2D): void {
    const { page } = this;
    if (!page) return;
    const [zoom, , , , left, top] = this.viewportTransform;
    surface.save();
    surface.translate(left, top);
    this.marks?.(surface, zoom);
    surface.strokeStyle = GUIDE_COLOUR;
    surface.beginPath();
    for (const guide of this.guides) {
      const [from, to] =
        'x' in guide
          ? [
              [guide.x, 0],
              [guide.x, page.height * zoom],
            ]
          : [
              [0, guide.y],
              [page.width * zoom, guide.y],
            ];
      surface.moveTo(from[0]!, from[1]!);
      surface.lineTo(to[0]!, to[1]!);
    }
    surface.stroke();
    surface.restore();
  }
}

function stamp(surface: CanvasRenderingContext2D, layer?: HTMLCanvasElement): void {
  if (!layer) return;
  const within = surface.getTransform();
  surface.resetTransform();
  surface.drawImage(layer, 0, 0);
  surface.setTransform(within);
}

/** How far from the fold the paper bends, in centimetres. */
const BEND = 1.2;

/** Darkens an open book towards its fold. */
function shadeFold(surface: CanvasRenderingContext2D, { width, height }: Page): void {
  const fold = width / 2;
  const shade = surface.createLinearGradient(fold - BEND, 0, fold + BEND, 0);
  shade.addColorStop(0, 'rgb(0 0 0 / 0)');
  shade.addColorStop(0.49, 'rgb(0 0 0 / 0.16)');
  shade.addColorStop(0.51, 'rgb(0 0 0 / 0.1)');
  shade.addColorStop(1, 'rgb(0 0 0 / 0)');
  surface.fillStyle = shade;
  surface.fillRect(fold - BEND, 0, 2 * BEND, height);
}
