import type { Text } from '../project';

/** Whether somebody has put words into a text, be they the design's own sample: that is in `pt` alone. */
export const isWritten = ({ text }: Pick<Text, 'text'>): boolean => !!text.trim();

/** A text is printed once it was written, or where the design says so. */
export const isPrinted = (text: Text): boolean => !!text.isPT || isWritten(text);
