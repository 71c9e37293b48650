import type { Text } from '../project';

/** Somebody has put words here, be they the same that a design shows as its sample: those are in `pt` alone. */
export const isWritten = ({ text }: Pick<Text, 'text'>): boolean => !!text.trim();

/** A text is printed once it was written, or where the design says so. */
export const isPrinted = (text: Text): boolean => !!text.isPT || isWritten(text);
