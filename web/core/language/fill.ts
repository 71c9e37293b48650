/** Values of a text's placeholders, by name: `{ d: 3, value1: 'Anna' }`. */
export type TextValues = Readonly<Record<string, string | number>>;

/** Fills both kinds of placeholders, "%d" and "{{value1}}". Placeholders without a value stay. */
export const fill = (text: string, values: TextValues = {}): string =>
  text.replace(/\{\{\s*(\w+)\s*\}\}|%([a-z])/g, (placeholder, long?: string, short?: string) =>
    String(values[long ?? short!] ?? placeholder),
  );
