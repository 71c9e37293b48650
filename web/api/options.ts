/** The names of an option in the shop's answers, in requests and in texts. */
interface OptionNames {
  /** Its code in documents, price lists, carts and orders. */
  readonly code: string;
  /** Its name, description and price in the price list. */
  readonly name: string;
  readonly about: string;
  readonly price: string;
  /** Its price in the cart, where it is part of the product's price. */
  readonly cartPrice: string;
  /** Its code where a request names the line that is changed, and whether it may be changed there. */
  readonly changed: string;
  readonly mayChange: string;
  /** What the product offers, as a field of `ProductInfo`. */
  readonly offered: string;
  /** The end of the file name of its pictures, unless the shop names the file. */
  readonly picture?: string;
  /** Text keys of its name, of the question for it, and of its name in the cart. */
  readonly title: string;
  readonly question: string;
  readonly cartTitle: string;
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
    cartPrice: 'coverPrice',
    changed: 'coverCode',
    mayChange: 'allowChangeCover',
    offered: 'covers',
    title: 'settings.cover_title',
    question: 'settings.cover_type_setting_title',
    cartTitle: 'web.mycart_type_cover',
  },
  paper: {
    code: 'paperCode',
    name: 'paperName',
    about: 'paperDiscription',
    price: 'paperPrice',
    cartPrice: 'paperPrice',
    changed: 'paperCode',
    mayChange: 'allowChangePaper',
    offered: 'papers',
    picture: 'thumb.jpg',
    title: 'label_finishing_type',
    question: 'settings.paper_type_setting_title',
    cartTitle: 'web.mycart_type_paper',
  },
  envelope: {
    code: 'envelopesCode',
    name: 'envelopeName',
    about: 'description',
    price: 'envelopePriceString',
    cartPrice: 'envelopesPrice',
    changed: 'envelopeCode',
    mayChange: 'allowChangeEnvelopes',
    offered: 'envelopes',
    picture: 'envelope.png',
    title: 'settings.envelope_title',
    question: 'settings.envelope_type_setting_title',
    cartTitle: 'web.checkout_options',
  },
} as const satisfies Readonly<Record<string, OptionNames>>;

export type OptionKind = keyof typeof productOptions;
export const optionKinds = Object.keys(productOptions) as readonly OptionKind[];

/** The options that can be changed at any time. The cover is part of the design. */
export type Material = Exclude<OptionKind, 'cover'>;
export const materials = optionKinds.filter((kind): kind is Material => kind !== 'cover');

/** The code of each option that was chosen, by its field in a project. */
export type OptionsInProject = Readonly<Partial<Record<OptionKind, string>>>;

type Names = (typeof productOptions)[OptionKind];
export type OptionCode = Names['code'];
export type OptionPrice = Names['cartPrice'];

/** A record with a value for each option, by its field in a project: `{ cover: …, paper: …, … }`. */
export const byOptionKind = <Value>(
  valueOf: (kind: OptionKind, code: OptionCode) => Value,
): Record<OptionKind, Value> =>
  Object.fromEntries(optionKinds.map((kind) => [kind, valueOf(kind, productOptions[kind].code)])) as Record<
    OptionKind,
    Value
  >;

/** A record with a value for each option, by one of its names: `{ coverCode: …, paperCode: …, … }` for "code". */
export const byOption = <Name extends 'code' | 'cartPrice' | 'changed' | 'mayChange', Value>(
  name: Name,
  valueOf: (kind: OptionKind, code: OptionCode) => Value,
): Record<Names[Name], Value> =>
  Object.fromEntries(
    optionKinds.map((kind) => [productOptions[kind][name], valueOf(kind, productOptions[kind].code)]),
  ) as Record<Names[Name], Value>;

/** The codes of all options of a line in the cart or in an order. */
export const optionCodes = (line: Readonly<Record<OptionCode, string>>): Record<OptionCode, string> =>
  byOption('code', (_, code) => line[code]);
