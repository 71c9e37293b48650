/** A field that the caller provides or the shop returns. `read` converts the received value to the field's type. */
export class Given<Value> {
  readonly from = 'caller';
  declare readonly value: Value;
  constructor(
    readonly read: (value: unknown) => Value,
    /** Only set for lists and records. */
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

/** A field whose value isn't converted. */
export const given = <Value>(): Given<Value> => new Given((value) => value as Value);

export function maybe<Value>(field: Given<Value>): Optional<Value>;
export function maybe<Value>(otherwise?: Value): Optional<Value>;
/** An optional field. Takes the kind of the field, or a default value to send. */
export function maybe<Value>(field?: Value | Given<Value>): Optional<Value> {
  return field instanceof Given ? new Optional(undefined, field.read) : new Optional(field);
}

/** The shop sends some numbers as texts, and some texts as numbers. */
export const text = new Given((value) => (typeof value === 'string' ? value : isNumber(value) ? String(value) : ''));
export const number = new Given((value) => (isNumber(value) ? value : Number.parseFloat(String(value)) || 0));
/** A result code of the shop. An unreadable value is NaN and not 0, because 0 is a code. */
export const code = new Given((value) => Number.parseFloat(String(value)));
export const flag = new Given((value) => value === true || /^(true|yes|1)$/i.test(String(value)));

/** One of the given words or numbers. Defaults to the first one if the shop sends nothing. */
export const oneOf = <const Value extends string | number>(...values: readonly [Value, ...Value[]]): Given<Value> =>
  new Given((value) => {
    if (values.includes(value as Value)) return value as Value;
    // An unknown word is passed on unchanged.
    return values.find((each) => String(each) === String(value)) ?? ((value || values[0]) as Value);
  });

/** The shop's flags are words. Defaults to "No". */
export const yesNo = oneOf('No', 'Yes');
/** A flag that defaults to "Yes". */
export const usually = oneOf('Yes', 'No');

export const listOf = <Value>(entry: Given<Value>): Given<Value[]> =>
  new Given((value) => {
    const entries = Array.isArray(value) ? value : Object.values(recordOf(value));
    for (const [index, each] of entries.entries()) entries[index] = entry.read(each);
    return entries as Value[];
  }, {});

/** A record whose keys aren't known in advance. */
export const byName = <Value>(entry: Given<Value>): Given<Record<string, Value>> =>
  new Given((value) => {
    const members = recordOf(value);
    for (const name of Object.keys(members)) members[name] = entry.read(members[name]);
    return members as Record<string, Value>;
  }, {});

/** The kind of each field in a record. */
export type Kinds = Readonly<Record<string, Given<unknown> | Optional<unknown>>>;

type ValueOf<Field> = Field extends Given<infer Value> | Optional<infer Value> ? Value : never;

/** Merges joined records into a single one, so that editors and error messages show a readable type. */
export type Plain<Record> = { [Key in keyof Record]: Record[Key] } & {};

/** The values of a table of fields, without those that the table fills in itself. */
export type RecordOf<Table> = Plain<
  {
    -readonly [Key in keyof Table as Table[Key] extends Given<unknown> ? Key : never]: ValueOf<Table[Key]>;
  } & {
    -readonly [Key in keyof Table as Table[Key] extends Optional<unknown> ? Key : never]?: ValueOf<Table[Key]>;
  }
>;

/** A record whose missing fields get default values. Fields that aren't in the table stay. */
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

/** Whether an answer contains all its lists and records. A missing list doesn't mean that there are no entries. */
export const isWhole = ({ members = {} }: Given<unknown>, answer: Readonly<Record<string, unknown>>): boolean =>
  Object.entries(members).every(
    ([name, field]) => !(field instanceof Given && field.members) || answer[name] !== undefined,
  );

const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);

/** Returns the value itself and not a copy. Answers are converted in place, because nothing else uses them yet. */
const recordOf = (value: unknown): Record<string, unknown> =>
  value !== null && typeof value === 'object' && !Array.isArray(value) ? (value as Record<string, unknown>) : {};
