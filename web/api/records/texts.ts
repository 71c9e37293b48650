import { text } from '../fields';

/** The shop's flags are words. */
export type YesNo = 'Yes' | 'No';

/** "12.50", always with a point. */
export const decimalText = text;
export type DecimalText = string;

/** A whole number: "12". */
export const wholeText = text;

/** "YYYY-MM-DD"; empty where there is no day. */
export const dateText = text;

/** "YYYY-MM-DD HH:mm:ss"; empty where there is no time. */
export const timeText = text;

/** "ff8800", without "#". */
export const hexColour = text;
export type HexColour = string;

/** A file of the resource store, without its folder; empty where there is none. */
export const fileName = text;
export type FileName = string;
