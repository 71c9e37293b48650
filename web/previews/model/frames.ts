import type { Engine } from './engine';

/** Number of frames drawn after the last movement, so that textures that load late still appear. */
const LAST_FRAMES = 5;

/** Draws frames, but only while something moves. */
export class Frames {
  private stillFrames = 0;
  private isDrawing = false;

  constructor(
    private readonly engine: Engine,
    /** Draws a frame and returns whether anything has moved. */
    private readonly draw: () => boolean,
  ) {}

  wake(): void {
    this.stillFrames = 0;
    if (this.isDrawing || this.engine.isDisposed) return;
    this.isDrawing = true;
    this.engine.runRenderLoop(this.next);
  }

  private readonly next = (): void => {
    this.stillFrames = this.draw() ? 0 : this.stillFrames + 1;
    if (this.stillFrames <= LAST_FRAMES) return;
    this.isDrawing = false;
    this.engine.stopRenderLoop(this.next);
  };
}
