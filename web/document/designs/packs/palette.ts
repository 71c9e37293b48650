/** Compares colours, to find the packs that suit some photos and the borders that suit a photo. */

type Rgb = readonly [red: number, green: number, blue: number];

/** Reads a colour of three or six digits, with or without "#". `undefined` for any other text. */
export function parseHexColour(text: string): Rgb | undefined {
  const digits = text.trim().replace(/^#/, '');
  if (!/^([\da-f]{3}|[\da-f]{6})$/i.test(digits)) return undefined;
  const long = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits;
  const value = Number.parseInt(long, 16);
  return [value >> 16, (value >> 8) & 255, value & 255];
}

/** Adds the "#" that some of the shop's colours lack. */
export const withSign = (colour: string): string => `#${colour.trim().replace('#', '')}`;

/** The brightness of a colour, from 0 for black to 1 for white. `NaN` if the text isn't a colour. */
export function brightnessOf(colour: string): number {
  const [red = NaN, green = NaN, blue = NaN] = (parseHexColour(colour) ?? []).map((value) => (value / 255) ** 2.2);
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

export const hexOf = (rgb: readonly number[]): string =>
  `#${rgb.map((value) => Math.round(value).toString(16).padStart(2, '0')).join('')}`;

/** Whether a colour is black, white or grey, with hardly any tint. */
export function isGrey(colour: string): boolean {
  const rgb = parseHexColour(colour.slice(0, 7)) ?? [0, 255];
  return Math.max(...rgb) - Math.min(...rgb) < 50;
}

/** The colour that a transparent colour has on white paper. */
export function onWhite(colour: string, opacity = 1): string {
  const rgb = opacity < 1 ? parseHexColour(colour) : undefined;
  return rgb ? hexOf(rgb.map((value) => 255 + (value - 255) * opacity)) : colour;
}

/** Mixes two colours. `share` is the part of the other colour, from 0 to 1. */
export function mixed(colour: string, other: string, share: number): string {
  const [from, to] = [parseHexColour(colour), parseHexColour(other)];
  return from && to ? hexOf(from.map((value, index) => value + (to[index]! - value) * share)) : colour;
}

/** Whether two colours can hardly be told apart, such as white and cream. */
export function looksAlike(colour: string, other: string): boolean {
  const [one, two] = [parseHexColour(colour), parseHexColour(other)];
  return !!one && !!two && colourDistance(one, two) < 40;
}

/** How different two colours look: green counts more than red and blue do. */
function colourDistance(one: Rgb, other: Rgb): number {
  const red = (one[0] + other[0]) / 2 / 256;
  const [r, g, b] = [one[0] - other[0], one[1] - other[1], one[2] - other[2]];
  return Math.sqrt((2 + red) * r ** 2 + 4 * g ** 2 + (2 + 255 / 256 - red) * b ** 2);
}

/** Average distance of the wanted colours from the nearest offered ones. The first one counts most. */
function paletteDistance(wanted: readonly string[], offered: readonly string[]): number {
  const colours = offered.map(parseHexColour).filter((colour) => colour !== undefined);
  let [sum, weights] = [0, 0];
  wanted.forEach((text, place) => {
    const colour = parseHexColour(text);
    if (!colour) return;
    const weight = 1 / (place + 1);
    sum += weight * Math.min(...colours.map((each) => colourDistance(colour, each)));
    weights += weight;
  });
  return weights ? sum / weights : Infinity;
}

/** The candidates with the best matching colours first. Candidates without colours are left out. */
export function rankByPalette<T>(
  wanted: readonly string[],
  candidates: readonly T[],
  paletteOf: (candidate: T) => readonly string[],
): readonly T[] {
  return candidates
    .map((candidate) => ({ candidate, distance: paletteDistance(wanted, paletteOf(candidate)) }))
    .filter(({ distance }) => distance < Infinity)
    .toSorted((a, b) => a.distance - b.distance)
    .map(({ candidate }) => candidate);
}

/** The colours for borders of photos: white, and the colours of the design. */
export const borderColours = (colours: readonly { readonly fill: string }[]): readonly string[] => [
  ...new Set(['#ffffff', ...colours.map(({ fill }) => fill.toLowerCase())]),
];
