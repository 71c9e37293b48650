import type { CmsColour } from '../pages/page';

/** The colour as CSS, or null: "#2b6cb0", "2b6cb0" and the older "2b6cb0_Blue" are all in use. */
export function colourOf(colour: CmsColour | string | null | undefined): string | null {
  const code = typeof colour === 'string' ? colour : colour?.hex_code;
  const digits = /^#?([\da-f]{8}|[\da-f]{6}|[\da-f]{3,4})(_|$)/i.exec(code?.trim() ?? '')?.[1];
  return digits ? `#${digits}` : null;
}
