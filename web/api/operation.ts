import { Given, type Kinds, Optional, type Plain, record, type RecordOf } from './fields';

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
  readonly answer: Given<Answer>;
  readonly refusal?: Given<Refused>;
  /** Never filled: carries the types of what is asked and answered. */
  readonly types?: [Request, Answer, Refused];
}

/** What sets an operation apart from the others. */
export interface Special<Top extends Fields> {
  /** Asking twice changes nothing for anybody. */
  readonly isRead?: true;
  /** Asks whether something still holds: a no without a reason is an answer, too. */
  readonly mayBeNo?: true;
  /** Fields that stand beside `data`. An `application` here replaces the program's own. */
  readonly top?: Top;
  /** `form`: sent as a form, for its files. */
  readonly body?: 'form';
  /** `bare`: the reply has no `success`, and having come means that it worked. `text`: it isn't JSON. */
  readonly reply?: 'bare' | 'text';
  /** How long the shop may take; half a minute where it isn't given. */
  readonly limitMs?: number;
  /** For what is large, in place of `limitMs`: how long nothing of it may move. */
  readonly idleMs?: number;
}

/** The fields of `data` in their order on the wire, or a function that makes it. */
export type Data = Fields | DataRule<never>;
type DataRule<Request> = (request: Request) => unknown;

/** A field is given by the caller, filled from what is known, or always the same. */
export type Fields = Readonly<Record<string, Given<unknown> | Optional<unknown> | Filled | string | number | boolean>>;
export type Filled = (sender: Sender, request: Readonly<Record<string, unknown>>) => unknown;

export const oem: Filled = (sender) => sender.oemCode;
export const lang: Filled = (sender) => sender.lang;
export const upperLang: Filled = (sender) => sender.lang.toUpperCase();
export const isDesigner: Filled = (sender) => sender.isDesigner;
export const application: Filled = (sender) => sender.application;

/** Operations that the shop knows from the phone. */
export const asPhone = { top: { application: 'IPHONE_APP' } } as const;

type Asking<Asked, Top> =
  Asked extends DataRule<infer Request> ? Request & RecordOf<Top> : Plain<RecordOf<Asked> & RecordOf<Top>>;

/**
 * Writes a row of the table, with what an answer holds beside `success` and `message`, and a refusal beside the fields of
 * every refusal.
 */
export function post<const Asked extends Data, const Top extends Fields = Record<never, never>>(
  path: string,
  token: TokenRule,
  data: Asked,
  special: Special<Top> = {},
) {
  type Row<Answer, Refused> = Operation<Asking<Asked, Top>, Answer, Refused>;
  function answers<const Table extends Kinds, Refused = object>(
    fields: Table,
    refusal?: Given<Refused>,
  ): Row<RecordOf<Table>, Refused>;
  function answers<Answer = object, Refused = object>(
    whole?: Given<Answer>,
    refusal?: Given<Refused>,
  ): Row<Answer, Refused>;
  function answers(answer: Kinds | Given<unknown> = {}, refusal?: Given<unknown>): Row<unknown, unknown> {
    return { path, token, data, special, answer: answer instanceof Given ? answer : record(answer), refusal };
  }
  return { answers };
}

/** A row of what only reads, and so may be asked again where the shop stumbles. */
export const read = <const Asked extends Data, const Top extends Fields = Record<never, never>>(
  path: string,
  token: TokenRule,
  data: Asked,
  special: Special<Top> = {},
) => post<Asked, Top>(path, token, data, { ...special, isRead: true });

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
