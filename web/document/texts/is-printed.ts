import type { Text } from '../project';

/** Whether somebody wrote a text, be it the same words as the placeholder, which is only in `pt`. */
export const isWritten = ({ text }: Pick<Text, 'text'>): boolean => !!text.trim();

/** Whether a text is printed: it has been written, or its design prints the placeholder. */
export const isPrinted = (text: Text): boolean => !!text.isPT || isWritten(text);
