/** A decoded picture. */
export type Drawable = ImageBitmap | HTMLCanvasElement;
