/**
 * Rejects a request. The customer sees the message, which can be a key of `texts/messages`. `extra` adds fields to the
 * top level of the reply.
 */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly extra: Readonly<Record<string, unknown>> = {},
  ) {
    super(message);
  }
}

export type Json = Record<string, unknown>;

export const isRecord = (value: unknown): value is Json =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Converts a condition to the "Yes" or "No" of records and replies. */
export const yes = (is: unknown): 'Yes' | 'No' => (is ? 'Yes' : 'No');

/**
 * Reads the fields of a request. Every method refuses a value of the wrong type, and a missing value unless a fallback
 * is given. Some screens send numbers and flags as text, so both forms are accepted.
 */
export class Fields {
  constructor(readonly raw: Json) {}

  has(name: string): boolean {
    return this.raw[name] !== undefined && this.raw[name] !== null;
  }

  /** A text, which may be empty. Numbers are converted to text. */
  text(name: string, fallback?: string): string {
    const value = this.value(name, fallback);
    if (typeof value === 'number') return String(value);
    if (typeof value !== 'string') throw this.wrong(name, 'a text');
    return value;
  }

  /** A text that must not be empty. */
  filled(name: string): string {
    const text = this.text(name).trim();
    if (!text) throw new Refusal(`"${name}" is empty.`);
    return text;
  }

  number(name: string, fallback?: number): number {
    const value = this.value(name, fallback);
    const number = typeof value === 'string' && value.trim() ? Number(value) : value;
    if (typeof number !== 'number' || !Number.isFinite(number)) throw this.wrong(name, 'a number');
    return number;
  }

  /** A whole number from 0, such as a page or a quantity. */
  count(name: string, fallback?: number): number {
    const number = this.number(name, fallback);
    if (!Number.isSafeInteger(number) || number < 0) throw this.wrong(name, 'a whole number');
    return number;
  }

  /** True, "true" and "Yes" are yes; false, "false", "No" and "" are no. */
  flag(name: string, fallback?: boolean): boolean {
    const value = this.value(name, fallback);
    if (value === true || value === 'true' || value === 'Yes') return true;
    if (value === false || value === 'false' || value === 'No' || value === '') return false;
    throw this.wrong(name, '"Yes" or "No"');
  }

  /** One of the given words. */
  word<Word extends string>(name: string, words: readonly Word[], fallback?: Word): Word {
    const text = this.text(name, fallback);
    const word = words.find((candidate) => candidate === text);
    if (word === undefined) throw this.wrong(name, `one of ${words.map((each) => `"${each}"`).join(', ')}`);
    return word;
  }

  /** The non-empty parts of a comma-separated text. */
  codes(name: string, fallback?: string): string[] {
    return this.text(name, fallback)
      .split(',')
      .map((code) => code.trim())
      .filter(Boolean);
  }

  list(name: string, fallback?: Json[]): Fields[] {
    const value = this.value(name, fallback);
    if (!Array.isArray(value)) throw this.wrong(name, 'a list');
    return value.map((entry: unknown) => {
      if (!isRecord(entry)) throw this.wrong(name, 'a list of records');
      return new Fields(entry);
    });
  }

  texts(name: string, fallback?: string[]): string[] {
    const value = this.value(name, fallback);
    if (!Array.isArray(value) || !value.every((entry) => typeof entry === 'string'))
      throw this.wrong(name, 'a list of texts');
    return value;
  }

  record(name: string, fallback?: Json): Fields {
    const value = this.value(name, fallback);
    if (!isRecord(value)) throw this.wrong(name, 'a record');
    return new Fields(value);
  }

  private value(name: string, fallback: unknown): unknown {
    const value = Object.hasOwn(this.raw, name) ? (this.raw[name] ?? undefined) : undefined;
    if (value !== undefined) return value;
    if (fallback === undefined) throw new Refusal(`"${name}" is missing.`);
    return fallback;
  }

  private wrong(name: string, form: string): Refusal {
    return new Refusal(`"${name}" has to be ${form}.`);
  }
}
