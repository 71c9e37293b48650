import { Given, type Kinds, Optional, type Plain, record, type RecordOf } from './fields';

/** Values for the fields that all requests share. Looked up for each request, because the language may have changed. */
export interface Sender {
  readonly oemCode: string;
  /** Lower case. */
  readonly lang: string;
  /** Name and version of this program: "ONL v 1.0.0". */
  readonly application: string;
  /** Whether the customer sees unpublished designs. */
  readonly isDesigner: 'Yes' | 'No';
}

/** Whose token a request carries. `user-or-default` is for requests that visitors may send, too. */
export type TokenRule = 'user' | 'default' | 'user-or-default' | 'lookup';

/** One operation of the shop: a row of the tables in `operations/`. */
export interface Operation<Request, Answer, Refused> {
  readonly path: string;
  readonly token: TokenRule;
  readonly data: Data;
  readonly special: Special<Fields>;
  readonly answer: Given<Answer>;
  readonly refusal?: Given<Refused>;
  /** Never set. Carries the types of the request and its answers. */
  readonly types?: [Request, Answer, Refused];
}

/** Settings in which an operation differs from the others. */
export interface Special<Top extends Fields> {
  /** The operation changes nothing, so it can be repeated. */
  readonly isRead?: true;
  /** The operation checks whether something is still valid. A refusal without a reason is an answer, too. */
  readonly mayBeNo?: true;
  /** Fields next to `data`. An `application` here replaces the program's own. */
  readonly top?: Top;
  /** `form`: sent as a form, so that it can contain files. */
  readonly body?: 'form';
  /** `bare`: the reply has no `success`, only the HTTP status counts. `text`: the reply isn't JSON. */
  readonly reply?: 'bare' | 'text';
  /** Time limit for the answer. Defaults to 30 seconds. */
  readonly limitMs?: number;
  /** For large transfers, instead of `limitMs`: gives up after this long without progress. */
  readonly idleMs?: number;
}

/** The fields of `data` in the order in which they are sent, or a function that builds `data`. */
export type Data = Fields | DataRule<never>;
type DataRule<Request> = (request: Request) => unknown;

/** A field is given by the caller, filled in by the program, or constant. */
export type Fields = Readonly<Record<string, Given<unknown> | Optional<unknown> | Filled | string | number | boolean>>;
export type Filled = (sender: Sender, request: Readonly<Record<string, unknown>>) => unknown;

export const oem: Filled = (sender) => sender.oemCode;
export const lang: Filled = (sender) => sender.lang;
export const upperLang: Filled = (sender) => sender.lang.toUpperCase();
export const isDesigner: Filled = (sender) => sender.isDesigner;
export const application: Filled = (sender) => sender.application;

/** For operations that the shop expects from its phone app. */
export const asPhone = { top: { application: 'IPHONE_APP' } } as const;

type Asking<Asked, Top> =
  Asked extends DataRule<infer Request> ? Request & RecordOf<Top> : Plain<RecordOf<Asked> & RecordOf<Top>>;

/**
 * Defines an operation. `answers` takes the fields of the answer besides `success` and `message`, and the fields of a
 * refusal besides those that every refusal has.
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

/** Defines an operation that only reads, so that the request can be repeated if the shop fails. */
export const read = <const Asked extends Data, const Top extends Fields = Record<never, never>>(
  path: string,
  token: TokenRule,
  data: Asked,
  special: Special<Top> = {},
) => post<Asked, Top>(path, token, data, { ...special, isRead: true });

/** Fills in the fields in the order of the table. Missing values are undefined, which keeps them out of the request. */
export function fillFields(fields: Fields, request: unknown, sender: Sender): Record<string, unknown> {
  const values = (request ?? {}) as Readonly<Record<string, unknown>>;
  return Object.fromEntries(
    Object.entries(fields).map(([key, field]) => {
      if (field instanceof Given) return [key, values[key]];
      if (field instanceof Optional) return [key, values[key] ?? field.otherwise];
      return [key, typeof field === 'function' ? field(sender, values) : field];
    }),
  );
}
