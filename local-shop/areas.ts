import type { Area } from './area';
import { guests } from './accounts/guests';
import { sessionTables } from './accounts/sessions';

/** The tables of every area, created at each start when they are missing. */
export const tables: readonly string[] = [sessionTables];

/** Every operation that the shop answers. A new area adds one line here. */
export const areas: readonly Area[] = [guests];
