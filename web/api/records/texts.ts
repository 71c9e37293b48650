import { text } from '../fields';

/** The shop's flags are words. */
export type YesNo = 'Yes' | 'No';

/** "12.50", always with a point. */
export const decimalText = text;
export type DecimalText = string;

/** A whole number: "12". */
export const wholeText = text;
export type WholeText = string;

/** "YYYY-MM-DD"; empty where there is no day. */
export const dateText = text;
export type DateText = string;

/** "YYYY-MM-DD HH:mm:ss"; empty where there is no time. */
export const timeText = text;
export type TimeText = string;

/** "ff8800", without "#". */
export const hexColour = text;
export type HexColour = string;

/** A file of the resource store, without its folder; empty where there is none. */
export const fileName = text;
export type FileName = string;
