/** A field that the program gives, or that the shop answers. `read` makes of what came what the field promises. */
export class Given<Value> {
  readonly from = 'caller';
  declare readonly value: Value;
  constructor(
    readonly read: (value: unknown) => Value,
    /** Of a list or a record. */
    readonly members?: Kinds,
  ) {}
}

export class Optional<Value> {
  readonly from = 'caller or table';
  declare readonly value: Value;
  constructor(
    readonly otherwise?: Value,
    readonly read = (value: unknown) => value as Value,
  ) {}
}

/** A field that is taken as it comes. */
export const given = <Value>(): Given<Value> => new Given((value) => value as Value);

export function maybe<Value>(field: Given<Value>): Optional<Value>;
export function maybe<Value>(otherwise?: Value): Optional<Value>;
/** A field that may be missing: a kind of field, or what is sent in place of a missing one. */
export function maybe<Value>(field?: Value | Given<Value>): Optional<Value> {
  return field instanceof Given ? new Optional(undefined, field.read) : new Optional(field);
}

/** The shop sends some numbers as texts, and some texts as numbers. */
export const text = new Given((value) => (typeof value === 'string' ? value : isNumber(value) ? String(value) : ''));
export const number = new Given((value) => (isNumber(value) ? value : Number.parseFloat(String(value)) || 0));
/** A number by which the shop says what happened. What can't be read is none of them, not even 0. */
export const code = new Given((value) => Number.parseFloat(String(value)));
export const flag = new Given((value) => value === true || /^(true|yes|1)$/i.test(String(value)));

/** One of these words or numbers, the first where the shop says nothing. */
export const oneOf = <const Value extends string | number>(...values: readonly [Value, ...Value[]]): Given<Value> =>
  new Given((value) => {
    if (values.includes(value as Value)) return value as Value;
    // A word that is new is nobody's to guess.
    return values.find((each) => String(each) === String(value)) ?? ((value || values[0]) as Value);
  });

/** The shop's flags are words. */
export const yesNo = oneOf('No', 'Yes');
/** What is so unless the shop says no. */
export const usually = oneOf('Yes', 'No');

export const listOf = <Value>(entry: Given<Value>): Given<Value[]> =>
  new Given((value) => {
    const entries = Array.isArray(value) ? value : Object.values(recordOf(value));
    for (const [index, each] of entries.entries()) entries[index] = entry.read(each);
    return entries as Value[];
  }, {});

/** Members whose names aren't known beforehand. */
export const byName = <Value>(entry: Given<Value>): Given<Record<string, Value>> =>
  new Given((value) => {
    const members = recordOf(value);
    for (const name of Object.keys(members)) members[name] = entry.read(members[name]);
    return members as Record<string, Value>;
  }, {});

/** What kind of field each member of a record is. */
export type Kinds = Readonly<Record<string, Given<unknown> | Optional<unknown>>>;

type ValueOf<Field> = Field extends Given<infer Value> | Optional<infer Value> ? Value : never;

/** One record instead of several joined ones, so that editors and error messages show it as a reader would write it. */
export type Plain<Record> = { [Key in keyof Record]: Record[Key] } & {};

/** What stands in fields like these. Those that the table fills itself are left out. */
export type RecordOf<Table> = Plain<
  {
    -readonly [Key in keyof Table as Table[Key] extends Given<unknown> ? Key : never]: ValueOf<Table[Key]>;
  } & {
    -readonly [Key in keyof Table as Table[Key] extends Optional<unknown> ? Key : never]?: ValueOf<Table[Key]>;
  }
>;

/** A record whose missing fields are filled. It has its other members, too. */
export const record = <const Table extends Kinds>(fields: Table): Given<RecordOf<Table>> => {
  const entries = Object.entries(fields);
  return new Given((value) => {
    const members = recordOf(value);
    for (const [name, field] of entries) {
      const came = members[name];
      if (field instanceof Optional && (came === undefined || came === null)) {
        if (came === null) delete members[name];
        continue;
      }
      const read = field.read(came);
      if (read !== came) members[name] = read;
    }
    return members as RecordOf<Table>;
  }, fields);
};

/** Whether an answer has each list and each record that belongs to it: without them it says nothing, not even "none". */
export const isWhole = ({ members = {} }: Given<unknown>, answer: Readonly<Record<string, unknown>>): boolean =>
  Object.entries(members).every(
    ([name, field]) => !(field instanceof Given && field.members) || answer[name] !== undefined,
  );

const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);

/** An answer is read where it came: nobody else has it yet. */
const recordOf = (value: unknown): Record<string, unknown> =>
  value !== null && typeof value === 'object' && !Array.isArray(value) ? (value as Record<string, unknown>) : {};
