import type { Box } from './project';

/** What a photo's picture tells about it. What is absent is unknown, and nothing is decided by it. */
export interface PhotoAnalysis {
  /** 16 hexadecimal digits: pictures that look alike differ in few bits. */
  readonly phash?: string;
  /** From about 0, blurred beyond use, to over 100. */
  readonly sharpness?: number;
  /** "#rrggbb", the one that covers most first. */
  readonly dominantColors?: readonly string[];
  /** Heads, as parts of the upright picture. */
  readonly faces?: readonly Box[];
}
