/** The first of a start's arguments that is a link of the program's own scheme. */
export const linkAmong = (args: readonly string[], scheme: string): string | undefined =>
  args.find((arg) => arg.startsWith(`${scheme}://`));
