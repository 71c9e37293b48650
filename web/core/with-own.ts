/** The offered entries. If the current one is no longer offered, it comes first, so that a list can show it. */
export const withCurrent = <Entry>(
  offered: readonly Entry[],
  own: Entry,
  isSame: (one: Entry, other: Entry) => boolean,
): readonly Entry[] => (offered.some((entry) => isSame(entry, own)) ? offered : [own, ...offered]);
