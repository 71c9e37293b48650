/** The options with which a product is sold, by their list in its prices, and the names of their fields. */
export const options = {
  paper: { code: 'paperCode', price: 'paperPrice', mayChange: 'allowChangePaper' },
  cover: { code: 'coverCode', price: 'coverPriceString', mayChange: 'allowChangeCover' },
  envelope: { code: 'envelopesCode', price: 'envelopePriceString', mayChange: 'allowChangeEnvelopes' },
} as const;

export type OptionKind = keyof typeof options;
export const optionKinds = Object.keys(options) as readonly OptionKind[];
export type OptionCode = (typeof options)[OptionKind]['code'];

/** The codes of the options that were chosen. */
export type Options = Readonly<Record<OptionCode, string>>;

/** A record with the code of each option: `{ paperCode: …, coverCode: …, … }`. */
export const optionCodes = (codeOf: (kind: OptionKind, name: OptionCode) => string): Options =>
  Object.fromEntries(optionKinds.map((kind) => [options[kind].code, codeOf(kind, options[kind].code)])) as Options;

/** The columns of a table that stores the chosen options. */
export const optionColumns = optionKinds
  .map((kind) => `${options[kind].code} text not null default ''`)
  .join(',\n    ');
