import { createHash } from 'node:crypto';
import type { Database } from './database';

/** Creates the tables. There is no migration from another version: `--fresh` deletes the old data. */
export function prepareTables(database: Database, tables: string): void {
  const version = createHash('sha1').update(tables).digest().readInt32BE();
  const stored = database.get<{ user_version: number }>('pragma user_version')!.user_version;
  const isNew = !database.get("select 1 from sqlite_master where type = 'table'");
  if (!isNew && stored !== version)
    throw new Error("The local shop's data are of another version. Forget them once: npm start -- --fresh");
  database.prepare(`${tables}; pragma user_version = ${version}`);
}
