/** The first few names, and how many more there are. */
export const shortList = (names: readonly string[]): string =>
  names.slice(0, 5).join(', ') + (names.length > 5 ? ` … (+${names.length - 5})` : '');
