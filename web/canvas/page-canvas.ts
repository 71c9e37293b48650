import { Canvas, FabricObject } from 'fabric';
import { Guide } from '#web/document/snapping';
import { Page } from '#web/document/project';

/** What the stage draws around the objects of a page; lengths in pixels. */
export interface Surroundings {
  readonly page?: Page;
  readonly guides: readonly Guide[];
  /** Marks on objects, drawn above all of them. */
  readonly marks: (surface: CanvasRenderingContext2D, pixelsPerCm: number) => void;
}

const GUIDE_COLOUR = '#45CED8';

/** The canvas of a stage: white paper that cuts off what hangs over it, and the customer's helpers above it. */
export class PageCanvas extends Canvas {
  surroundings: Surroundings = { guides: [], marks: () => undefined };

  override _renderObjects(surface: CanvasRenderingContext2D, objects: FabricObject[]): void {
    const { page } = this.surroundings;
    if (!page) return;
    surface.save();
    surface.beginPath();
    surface.rect(0, 0, page.width, page.height);
    surface.clip();
    surface.fillStyle = '#ffffff';
    surface.fillRect(0, 0, page.width, page.height);
    super._renderObjects(surface, objects);
    surface.restore();
  }

  /** Above the objects, below the handles. */
  override _renderOverlay(surface: CanvasRenderingContext2D): void {
    const { page, guides, marks } = this.surroundings;
    if (!page) return;
    const [zoom, , , , left, top] = this.viewportTransform;
    surface.save();
    surface.translate(left, top);
    marks(surface, zoom);
    surface.strokeStyle = GUIDE_COLOUR;
    surface.beginPath();
    for (const guide of guides) {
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
      surface.moveTo(from![0]!, from![1]!);
      surface.lineTo(to![0]!, to![1]!);
    }
    surface.stroke();
    surface.restore();
  }
}
