import { colourOf } from '../values/colours';
import { hexToRgba } from './record';

export interface CoverLook {
  /** `beside` the picture, on a `card` over it, or on the picture itself. */
  readonly words: 'beside' | 'card' | 'over';
  readonly side: 'left' | 'right';
  /** Whether the cover is as wide as the page's text, not as the window. */
  readonly isFramed: boolean;
  /** Background of the block, or of the card. */
  readonly ground: string | null;
}

/**
 * Returns the look of a cover for its code: "Hero-Cover-L-1-v1", or "Hero-Cover-L1-v1" in older pages. The letter is
 * the side of the picture, or of the text if that is on the picture.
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
