import { Database } from './database';

/**
 * Creates the tables that are missing and gives those of an earlier version their present form: new columns get their
 * default, old ones go, and rows that don't fit any more are left out and counted in the log.
 */
export async function prepareTables(database: Database, tables: string): Promise<void> {
  const present = formsIn(database);
  if (present.size) {
    const model = await Database.open();
    model.prepare(tables);
    const outdated = [...formsIn(model)].filter(([name, form]) => (present.get(name) ?? form) !== form);
    model.close();
    if (outdated.length) {
      const names = outdated.map(([name]) => name);
      renew(database, names, tables);
    }
  }
  database.prepare(tables);
}

/** How each table was made, with its indexes. */
function formsIn(database: Database): Map<string, string> {
  const rows = database.all<{ name: string; form: string }>(
    `select tbl_name name, group_concat(sql, ';') form from (select * from sqlite_master order by name)
     where tbl_name not like 'sqlite_%' group by tbl_name`,
  );
  return new Map(rows.map(({ name, form }) => [name, form]));
}

function renew(database: Database, names: readonly string[], tables: string): void {
  // As long as it is on, a table takes with it what belongs to its rows.
  database.prepare('pragma foreign_keys = off');
  database.transaction(() => {
    const lastIds = database.all<{ name: string; seq: number }>('select name, seq from sqlite_sequence');
    for (const name of names)
      database.prepare(`create temp table "old ${name}" as select * from ${name}; drop table ${name}`);
    database.prepare(tables);
    for (const name of names) takeOver(database, `old ${name}`, name);
    // No number is given twice, also not that of an order which is gone.
    for (const last of lastIds)
      if (!database.run('update sqlite_sequence set seq = max(seq, ?) where name = ?', last.seq, last.name).changes)
        database.insert('sqlite_sequence', last);
    removeStrays(database);
  });
  database.prepare('pragma foreign_keys = on');
}

function takeOver(database: Database, old: string, name: string): void {
  const columnsOf = (table: string) =>
    database.all<{ name: string }>('select name from pragma_table_info(?)', table).map((column) => column.name);
  const known = columnsOf(old);
  const columns = columnsOf(name).filter((column) => known.includes(column));
  const { count } = database.get<{ count: number }>(`select count(*) count from "${old}"`)!;
  const taken = columns.length
    ? database.run(`insert or ignore into ${name} (${columns.join()}) select ${columns.join()} from "${old}"`).changes
    : 0;
  if (taken < count)
    console.warn(`Left out of the local shop's ${name}: ${count - taken} of ${count} rows of an earlier version.`);
  database.prepare(`drop table "${old}"`);
}

/** Removes rows that belong to one which is no longer there, and then what belonged to them. */
function removeStrays(database: Database): void {
  const strays = () => database.all<{ table: string; rowid: number }>('pragma foreign_key_check');
  for (let found = strays(); found.length; found = strays())
    for (const { table, rowid } of found) database.run(`delete from ${table} where rowid = ?`, rowid);
}
