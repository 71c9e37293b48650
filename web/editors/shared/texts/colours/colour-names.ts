import { parseHexColour } from '#web/document/designs/packs/palette';

/** The name of a colour for screen readers: one of the words below, possibly with "light" or "dark". */
export interface ColourName {
  readonly word: string;
  readonly tone?: 'light' | 'dark';
}

/** The hue in degrees at which each word begins. Red is at both ends of the colour circle. */
const words = [
  [0, 'red'],
  [14, 'orange'],
  [44, 'yellow'],
  [68, 'green'],
  [165, 'turquoise'],
  [190, 'blue'],
  [248, 'purple'],
  [300, 'pink'],
  [348, 'red'],
] as const;

export function colourName(colour: string): ColourName {
  const rgb = (parseHexColour(colour) ?? [0, 0, 0]).map((part) => part / 255) as [number, number, number];
  const [most, least] = [Math.max(...rgb), Math.min(...rgb)];
  const lightness = (most + least) / 2;
  const spread = most - least;
  if (lightness > 0.98) return { word: 'white' };
  if (lightness < 0.04) return { word: 'black' };
  const tone = lightness > 0.74 ? 'light' : lightness < 0.3 ? 'dark' : undefined;
  // At medium lightness, a touch of colour still looks grey. Near white or black, it already counts as a colour.
  if (spread < Math.max(0.06, 0.1 * (1 - Math.abs(2 * lightness - 1)))) return { word: 'grey', tone };
  const [red, green, blue] = rgb;
  const sixth =
    most === red ? (green - blue) / spread : most === green ? 2 + (blue - red) / spread : 4 + (red - green) / spread;
  const hue = (sixth * 60 + 360) % 360;
  const word = words.findLast(([from]) => hue >= from)![1];
  // Dark or dull orange is called brown, and light red is called pink.
  if (word === 'orange' && (lightness < 0.4 || spread < 0.45) && !tone) return { word: 'brown' };
  if (word === 'orange' && tone === 'dark') return { word: 'brown', tone };
  if (word === 'red' && tone === 'light') return { word: 'pink', tone };
  return { word, tone };
}

/** Names that tell these colours apart for screen readers. Colours with the same name are numbered. */
export function coloursByName(
  colours: readonly string[],
  text: (key: string, values?: object) => string,
): ReadonlyMap<string, string> {
  const counts = new Map<string, number>();
  return new Map(
    colours.map((colour) => {
      const { word, tone } = colourName(colour);
      const plain = text(`colours.${word}`);
      const name = tone ? text(`colours.${tone}`, { value1: plain }) : plain;
      const count = (counts.get(name) ?? 0) + 1;
      counts.set(name, count);
      return [colour, count > 1 ? `${name} ${count}` : name];
    }),
  );
}
