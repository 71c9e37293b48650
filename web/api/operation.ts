/** What fills the fields that every request has alike. Read anew for each request: the language may have changed. */
export interface Sender {
  readonly oemCode: string;
  /** Lower case. */
  readonly lang: string;
  /** How this program names itself: "ONL v 1.0.0". */
  readonly application: string;
  /** Whether the customer who asks sees designs that aren't published. */
  readonly isDesigner: 'Yes' | 'No';
}

/** Whose token a request carries. `user-or-default` is for what a visitor may ask too. */
export type TokenRule = 'user' | 'default' | 'user-or-default' | 'lookup';

/** One operation of the shop: a row of the tables in `operations/`. */
export interface Operation<Request, Answer, Refused> {
  readonly path: string;
  readonly token: TokenRule;
  readonly data: Data;
  readonly special: Special<Fields>;
  /** Never filled: carries the types of what is asked and answered. */
  readonly types?: [Request, Answer, Refused];
}

/** What sets an operation apart from the others. */
export interface Special<Top extends Fields> {
  /** Fields that stand beside `data`. An `application` here replaces the program's own. */
  readonly top?: Top;
  /** `form`: sent as a form, for its files. */
  readonly body?: 'form';
  /** `bare`: the reply has no `success`, and having come means that it worked. `text`: it isn't JSON. */
  readonly reply?: 'bare' | 'text';
  /** How long the shop may take; half a minute where it isn't given. */
  readonly limitMs?: number;
  /** In its place for what is large: how long nothing of it may move. */
  readonly idleMs?: number;
}

/** The fields of `data` in their order on the wire, or a function that makes it. */
export type Data = Fields | DataRule<never>;
type DataRule<Request> = (request: Request) => unknown;

/** A field is given by the caller, filled from what is known, or always the same. */
export type Fields = Readonly<Record<string, Given<unknown> | Optional<unknown> | Filled | string | number | boolean>>;
export type Filled = (sender: Sender, request: Readonly<Record<string, unknown>>) => unknown;

class Given<Value> {
  readonly from = 'caller';
  declare readonly value: Value;
}

class Optional<Value> {
  readonly from = 'caller or table';
  constructor(readonly otherwise?: Value) {}
}

/** A field that the caller gives. */
export const given = <Value>(): Given<Value> => new Given();
/** A field that the caller may give; without a value to take instead it is left out. */
export const maybe = <Value>(otherwise?: Value): Optional<Value> => new Optional(otherwise);

export const text = given<string>();
export const number = given<number>();
export const yesNo = given<'Yes' | 'No'>();

export const oem: Filled = (sender) => sender.oemCode;
export const lang: Filled = (sender) => sender.lang;
export const upperLang: Filled = (sender) => sender.lang.toUpperCase();
export const isDesigner: Filled = (sender) => sender.isDesigner;
export const application: Filled = (sender) => sender.application;

/** Operations that the shop knows from the phone. */
export const asPhone = { top: { application: 'IPHONE_APP' } } as const;

type KeysOf<Table, Kind> = { [Key in keyof Table]: Table[Key] extends Kind ? Key : never }[keyof Table];

/** What the caller hands over, read off the fields. */
type RequestOf<Table> = {
  [Key in KeysOf<Table, Given<unknown>>]: Table[Key] extends Given<infer Value> ? Value : never;
} & {
  [Key in KeysOf<Table, Optional<unknown>>]?: Table[Key] extends Optional<infer Value> ? Value : never;
};

/** One record instead of several joined ones, so that editors and error messages show it as a reader would write it. */
type Plain<Record> = { [Key in keyof Record]: Record[Key] } & {};

type Asking<Asked, Top> =
  Asked extends DataRule<infer Request> ? Request & RequestOf<Top> : Plain<RequestOf<Asked> & RequestOf<Top>>;

/**
 * Writes a row of the table. Its types are what an answer holds beside `success` and `message`, and what a refusal holds
 * beside the fields of every refusal.
 */
export function post<const Asked extends Data, const Top extends Fields = Record<never, never>>(
  path: string,
  token: TokenRule,
  data: Asked,
  special: Special<Top> = {},
) {
  return {
    answers: <Answer = object, Refused = object>(): Operation<Asking<Asked, Top>, Answer, Refused> => ({
      path,
      token,
      data,
      special,
    }),
  };
}

/** The fields in the order of the table. What nobody gave is undefined, and so left out when it is written. */
export function fill(fields: Fields, request: unknown, sender: Sender): Record<string, unknown> {
  const values = (request ?? {}) as Readonly<Record<string, unknown>>;
  return Object.fromEntries(
    Object.entries(fields).map(([key, field]) => {
      if (field instanceof Given) return [key, values[key]];
      if (field instanceof Optional) return [key, values[key] ?? field.otherwise];
      return [key, typeof field === 'function' ? field(sender, values) : field];
    }),
  );
}
