/**
 * What a list offers, and first what is set where that isn't offered any more: the list would show its first entry in its
 * place.
 */
export const withOwn = <Entry>(
  offered: readonly Entry[],
  own: Entry,
  isSame: (one: Entry, other: Entry) => boolean,
): readonly Entry[] => (offered.some((entry) => isSame(entry, own)) ? offered : [own, ...offered]);
