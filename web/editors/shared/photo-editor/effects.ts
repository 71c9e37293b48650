import type { FilterRecord } from '#web/document/project';

/** Effects that change a picture. An amount of 0 leaves it as it was taken. */
export interface Effects {
  readonly tone: 'Original' | 'Sepia' | 'Grayscale';
  readonly brightness: number;
  readonly contrast: number;
  readonly blur: number;
}

export function readEffects(filters: readonly FilterRecord[] = []): Effects {
  const amount = (type: FilterRecord['type']) => Number(filters.find((filter) => filter.type === type)?.value ?? 0);
  const tone = filters.findLast(({ type }) => type === 'Sepia' || type === 'Grayscale')?.type;
  return {
    tone: tone === 'Sepia' || tone === 'Grayscale' ? tone : 'Original',
    brightness: amount('Brightness'),
    contrast: amount('Contrast'),
    blur: amount('Blur'),
  };
}

/** Changes the effects in the picture's filters. Filters that older programs have added stay. */
export function withEffects(
  filters: readonly FilterRecord[] = [],
  { tone, brightness, contrast, blur }: Effects,
): readonly FilterRecord[] | undefined {
  const amounts = [
    { type: 'Brightness', value: brightness },
    { type: 'Contrast', value: contrast },
    { type: 'Blur', value: blur },
  ] as const;
  const written: readonly FilterRecord[] = [
    ...(tone === 'Original' ? [] : [{ type: tone }]),
    // Steps of a slider add up to numbers like 0.15000000000000002.
    ...amounts.map(({ type, value }) => ({ type, value: Math.round(value * 100) / 100 })).filter(({ value }) => value),
    ...filters.filter(({ type }) => type === 'Convolute'),
  ];
  return written.length ? written : undefined;
}
