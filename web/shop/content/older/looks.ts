import { colourOf } from '../values/colours';
import { hexToRgba } from './record';

export interface CoverLook {
  /** `beside` the picture, on a `card` over it, or on the picture itself. */
  readonly words: 'beside' | 'card' | 'over';
  readonly side: 'left' | 'right';
  /** In the width of the page's text, not of the window. */
  readonly isFramed: boolean;
  /** Of the whole block, or of the card. */
  readonly ground: string | null;
}

/**
 * How a cover looks, by its code: "Hero-Cover-L-1-v1", or "Hero-Cover-L1-v1" as it was written before. The letter is the
 * side of the picture, or of the words where they lie on it.
 */
export function coverLook(code: string | undefined, ground: string | undefined): CoverLook {
  const [, letter, number] = /Cover-([LRC])-?(\d)/i.exec(code ?? '') ?? [];
  const look = {
    words: number === '4' || number === '6' ? 'card' : number === '5' ? 'over' : 'beside',
    side: letter === 'R' ? 'right' : 'left',
    isFramed: number === '1',
  } as const;
  const opacity = number === '6' ? 0.25 : 0.7;
  const isOpaque = number === '1' || number === '5';
  return { ...look, ground: isOpaque ? colourOf(ground) : hexToRgba(ground, opacity) };
}
