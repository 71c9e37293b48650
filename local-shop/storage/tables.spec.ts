import { expect, it, vi } from 'vitest';
import { Database } from './database';
import { prepareTables } from './tables';

const present = `
  create table if not exists people (id integer primary key autoincrement, name text not null, city text not null default 'Ulm');
  create table if not exists books (id integer primary key autoincrement, personId integer not null references people on delete cascade);
  create table if not exists letters (id integer primary key autoincrement, body text not null);
  create index if not exists peopleByCity on people (city);`;

it('keeps what an earlier version stored, as far as it still has a place', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const database = await Database.open();
  database.prepare(`
    create table people (id integer primary key autoincrement, name text, age integer);
    create table books (id integer primary key autoincrement, personId integer not null references people on delete cascade);
    create table letters (id integer primary key autoincrement, page integer not null);
    insert into people values (1, 'Ada', 36), (2, null, 1), (9, 'Bea', 40);
    delete from people where id = 9;
    insert into books (personId) values (1), (2);
    insert into letters values (5, 1);`);
  await prepareTables(database, present);
  expect(database.all('select * from people')).toEqual([{ id: 1, name: 'Ada', city: 'Ulm' }]);
  // Those of people who are gone go with them, and the numbers of both are not given again.
  expect(database.all('select * from books')).toEqual([{ id: 1, personId: 1 }]);
  expect([database.insert('people', { name: 'Cleo' }), database.insert('letters', { body: 'Hello' })]).toEqual([10, 6]);
  expect(warn.mock.calls).toHaveLength(2);

  await prepareTables(database, present);
  expect(database.all('select * from people')).toHaveLength(2);
  database.close();
  warn.mockRestore();
});
