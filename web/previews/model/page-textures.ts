import { drawFinished } from '#web/canvas/draw-finished';
import { looksOf, sameLooks } from '#web/canvas/page-looks';
import type { ProjectContext } from '#web/document/context';
import type { Project } from '#web/document/project';
import type { Pictures } from '#web/photos/pictures/pictures';
import { includesBleed, isTransparent } from '../preview-settings';
import { foldOf, shadeFold } from './fold';

/** Longer side of a page's picture on a model, in pixels. */
const LONGER_SIDE = 1200;

/**
 * Draws the pages of a project for their places on the model. A place is only drawn again if its picture has changed.
 */
export class PageTextures {
  private readonly drawn = new Map<number, readonly unknown[]>();

  constructor(private readonly pictures: Pictures) {}

  /** Called when the model has freed the picture of a place. */
  forget(place: number): void {
    this.drawn.delete(place);
  }

  /** Returns the picture for a place, or undefined if the last one is still valid. */
  async draw(
    place: number,
    project: Project,
    context: ProjectContext,
    signal?: AbortSignal,
  ): Promise<HTMLCanvasElement | undefined> {
    const page = project.pages[place];
    const looks = page && looksOf(page, project, context);
    if (!looks || sameLooks(looks, this.drawn.get(place) ?? [])) return undefined;
    const drawing = document.createElement('canvas');
    const part = includesBleed(context.product) ? { left: 0, top: 0, ...sizeOf(page) } : undefined;
    const width = LONGER_SIDE * Math.min(1, page.width / page.height);
    const isClear = isTransparent(context.product);
    await drawFinished(drawing, page, project, context, this.pictures, { part, width, isClear, signal });
    if (signal?.aborted) return undefined;
    const fold = foldOf(page, place, context.product);
    if (fold) shadeFold(drawing, fold);
    this.drawn.set(place, looks);
    return drawing;
  }
}

const sizeOf = ({ width, height }: { width: number; height: number }) => ({ width, height });
