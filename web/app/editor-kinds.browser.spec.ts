/*
 * Checks the command tables of the editors against their menus, once per editor. The editor's name
 * becomes part of the test title.
 */
import { expect, it } from 'vitest';
import { easy } from '#web/editors/easy/easy';
import { instant } from '#web/editors/instant/instant';
import { prints } from '#web/editors/instant/prints/prints';
import { pro } from '#web/editors/pro/pro';
import { simple } from '#web/editors/simple/simple';

it.each(Object.entries({ easy, instant, prints, pro, simple }))(
  '%s: each command has its own id and keys, and menus use only known commands',
  (_, kind) => {
    const ids = kind.commands.map(({ id }) => id);
    const keys = kind.commands.flatMap((command) => command.keys ?? []);
    const wanted = Object.values(kind.menu).flatMap((sections) => sections.flatMap(({ entries }) => entries));
    // Comparing the leftover ids with an empty list makes a failure name them.
    expect(wanted.filter((id) => !ids.includes(id))).toEqual([]);
    // A set drops duplicates: ids a, b, b give 2 instead of 3.
    expect([new Set(ids).size, new Set(keys).size]).toEqual([ids.length, keys.length]);
  },
);
