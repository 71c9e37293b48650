import type { JSValue, SQLiteValue } from 'node-sqlite3-wasm';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import { Refusal } from '../fields';

// Node finds no named exports in this package.
const { Database: Sqlite } = createRequire(import.meta.url)('node-sqlite3-wasm') as typeof import('node-sqlite3-wasm');

type Row = Record<string, SQLiteValue>;

/** The shop's database. Values are always passed separately from the SQL statement. */
export class Database {
  private depth = 0;

  private constructor(
    private readonly sqlite: InstanceType<typeof Sqlite>,
    private readonly folder?: string,
  ) {}

  /** Opens the database in a folder, or an empty one in memory. */
  static async open(folder?: string): Promise<Database> {
    if (folder) await releaseStaleLock(folder);
    const sqlite = new Sqlite(folder && join(folder, 'shop.sqlite'));
    // Without the exclusive lock every write is forty times slower.
    sqlite.exec('pragma locking_mode = exclusive; pragma journal_mode = wal; pragma foreign_keys = on');
    return new Database(sqlite, folder);
  }

  /**
   * Stores an address at which only this shop answers, so that a second shop can check whether the database is in use.
   */
  announce(address: string): void {
    if (this.folder) writeFileSync(join(this.folder, 'shop.address'), address);
  }

  /** Creates tables: "create table if not exists …". */
  prepare(tables: string): void {
    this.sqlite.exec(tables);
  }

  all<Result = Row>(statement: string, ...values: JSValue[]): Result[] {
    return this.sqlite.all(statement, values) as Result[];
  }

  get<Result = Row>(statement: string, ...values: JSValue[]): Result | undefined {
    return (this.sqlite.get(statement, values) ?? undefined) as Result | undefined;
  }

  /** Runs a statement that writes. */
  run(statement: string, ...values: JSValue[]): { changes: number; id: number } {
    const { changes, lastInsertRowid } = this.sqlite.run(statement, values);
    return { changes, id: Number(lastInsertRowid) };
  }

  /** Adds a row and returns its id. Column names have to come from the code, never from a request. */
  insert(table: string, row: Record<string, JSValue>): number {
    const columns = Object.keys(row);
    const places = columns.map(() => '?');
    return this.run(`insert into ${table} (${columns.join()}) values (${places.join()})`, ...Object.values(row)).id;
  }

  /** Changes columns of the row with that id. */
  update(table: string, id: number, row: Record<string, JSValue>): void {
    const columns = Object.keys(row).map((column) => `${column} = ?`);
    this.run(`update ${table} set ${columns.join()} where id = ?`, ...Object.values(row), id);
  }

  /**
   * Finds a row that belongs to the customer. The refusal is the same for a missing row and for another customer's row,
   * so that it reveals nothing. The table needs a `userId` column.
   */
  owned<Result = Row>(user: { readonly id: string }, table: string, key: Record<string, JSValue>): Result {
    const columns = Object.keys(key).map((column) => `${column} = ?`);
    const row = this.get<Result>(
      `select * from ${table} where ${columns.join(' and ')} and userId = ?`,
      ...Object.values(key),
      user.id,
    );
    if (!row) throw new Refusal('goneFromAccount');
    return row;
  }

  /** Keeps either all writes of `work` or none of them. `work` must not wait for anything. */
  transaction<Result>(work: () => Result): Result {
    const name = `step${this.depth++}`;
    this.sqlite.exec(`savepoint ${name}`);
    try {
      const result = work();
      this.sqlite.exec(`release ${name}`);
      return result;
    } catch (error) {
      this.sqlite.exec(`rollback to ${name}; release ${name}`);
      throw error;
    } finally {
      this.depth--;
    }
  }

  close(): void {
    this.sqlite.close();
  }
}

/**
 * Removes the lock that a killed shop has left behind. The address that the shop stored tells whether it is still
 * running.
 */
async function releaseStaleLock(folder: string): Promise<void> {
  const lock = join(folder, 'shop.sqlite.lock');
  const note = join(folder, 'shop.address');
  if (!existsSync(lock)) return;
  const address = existsSync(note) ? readFileSync(note, 'utf8') : '';
  const reply = address && (await fetch(address, { signal: AbortSignal.timeout(1000) }).catch(() => undefined));
  if (reply && reply.ok) throw new Error(`Another local shop is using ${folder}: ${address}`);
  rmSync(lock, { recursive: true });
}
