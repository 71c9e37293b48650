import type { Text } from '../project';

/**
 * A text is printed once the customer has typed something, or where the design says so. `newText` is what a new text says,
 * which older documents have as if it were typed.
 */
export function isPrinted({ text, pt, isPT }: Text, newText = ''): boolean {
  return isPT || (!!text.trim() && text.toLowerCase() !== newText.toLowerCase() && text !== pt);
}
