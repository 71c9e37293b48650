/** The names of an option in the shop's answers, in requests and in texts. */
interface OptionNames {
  /** Its code in documents, price lists, carts and orders. */
  readonly code: string;
  /** Its name, description and price in the price list. */
  readonly name: string;
  readonly about: string;
  readonly price: string;
  /** What the product offers, as a field of `ProductInfo`. */
  readonly offered: string;
  /** The end of the file name of its pictures, unless the shop names the file. */
  readonly picture?: string;
  /** Text keys of its name and of the question for it. */
  readonly title: string;
  readonly question: string;
}

/**
 * The options with which a product can be ordered, by their field in a project and in the price list. Everything that
 * reads, stores, prices, shows or orders options goes through this table.
 */
export const productOptions = {
  cover: {
    code: 'coverCode',
    name: 'coverName',
    about: 'coverDiscription',
    price: 'coverPriceString',
    offered: 'covers',
    title: 'settings.cover_title',
    question: 'settings.cover_type_setting_title',
  },
  paper: {
    code: 'paperCode',
    name: 'paperName',
    about: 'paperDiscription',
    price: 'paperPrice',
    offered: 'papers',
    picture: 'thumb.jpg',
    title: 'label_finishing_type',
    question: 'settings.paper_type_setting_title',
  },
  envelope: {
    code: 'envelopesCode',
    name: 'envelopeName',
    about: 'description',
    price: 'envelopePriceString',
    offered: 'envelopes',
    picture: 'envelope.png',
    title: 'settings.envelope_title',
    question: 'settings.envelope_type_setting_title',
  },
} as const satisfies Readonly<Record<string, OptionNames>>;

export type OptionKind = keyof typeof productOptions;
export const optionKinds = Object.keys(productOptions) as readonly OptionKind[];

/** The options that can be changed at any time. The cover is part of the design. */
export type Material = Exclude<OptionKind, 'cover'>;
export const materials = optionKinds.filter((kind): kind is Material => kind !== 'cover');

/** The code of each option that was chosen, by its field in a project. */
export type OptionsInProject = Readonly<Partial<Record<OptionKind, string>>>;

export type OptionCode = (typeof productOptions)[OptionKind]['code'];

/** A record with a value for each option, by the name of its code: `{ coverCode: …, paperCode: …, … }`. */
export const byOptionCode = <Value>(valueOf: (kind: OptionKind) => Value): Record<OptionCode, Value> =>
  Object.fromEntries(optionKinds.map((kind) => [productOptions[kind].code, valueOf(kind)])) as Record<
    OptionCode,
    Value
  >;

/** The options of a project, from a function that returns the value of a code. */
export const byOption = <Value>(valueOf: (code: OptionCode) => Value): Record<OptionKind, Value> =>
  Object.fromEntries(optionKinds.map((kind) => [kind, valueOf(productOptions[kind].code)])) as Record<
    OptionKind,
    Value
  >;
