import { Gradient } from 'fabric';
import type { Text } from '#web/document/project';

/** The colours of shiny letters, spread evenly from the upper left to the lower right corner of the text. */
export const textEffects = {
  metallic: ['#9a9a9a', '#f5f5f5', '#6b6b6b', '#e8e8e8', '#8e8e8e'],
  gold: ['#8a6d1f', '#f6e27a', '#b8860b', '#fff4c2', '#7a5c14'],
} as const satisfies Record<string, readonly string[]>;

export type TextEffect = keyof typeof textEffects;

export const edgeColours: Readonly<Record<TextEffect, string>> = { metallic: '#6b6b6b', gold: '#7a5c14' };

export const effectOf = ({ textEffects: names }: Pick<Text, 'textEffects'>): TextEffect | undefined =>
  names?.find((name): name is TextEffect => name in textEffects);

/** The fill of a text's letters: a colour or an effect. */
export function fillOf(text: Text): string | Gradient<'linear'> {
  const effect = effectOf(text);
  if (!effect) return text.fill;
  const colours = textEffects[effect];
  return new Gradient({
    type: 'linear',
    gradientUnits: 'percentage',
    coords: { x1: 0, y1: 0, x2: 1, y2: 1 },
    colorStops: colours.map((color, index) => ({ offset: index / (colours.length - 1), color })),
  });
}

/** The thickness of the outline of shiny letters, relative to their font size. */
export const EDGE = 0.025;

/** Shiny letters have a thin outline in their darkest colour, so that their light parts don't get lost on paper. */
export function edgeOf(text: Text): { readonly stroke: string | null; readonly strokeWidth: number } {
  const effect = effectOf(text);
  return effect ? { stroke: edgeColours[effect], strokeWidth: EDGE * text.fontSize } : { stroke: null, strokeWidth: 0 };
}
