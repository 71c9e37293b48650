/*
 * Checks that `prepareTables` can run again on a filled database as long as the table definitions
 * stay the same.
 */
import { expect, it } from 'vitest';
import { Database } from './database';
import { prepareTables } from './tables';

it('keeps the data of the same version, and asks for --fresh when the tables have changed', async () => {
  const database = await Database.open();
  const people = 'create table if not exists people (name text)';
  prepareTables(database, people);
  database.insert('people', { name: 'Ada' });
  prepareTables(database, people);
  expect(database.all('select * from people')).toEqual([{ name: 'Ada' }]);
  // The version is a hash of the whole text, so one more table is enough to change it.
  expect(() => prepareTables(database, `${people}; create table if not exists books (title text)`)).toThrow('--fresh');
  database.close();
});
