import { expect, test } from 'vitest';
import { valueOf } from './arithmetic';
import { Leaves } from './leaves';
import { meshRoleOf } from './meshes';
import type { ModelMaterials } from './model-materials';
import type { Movements } from './movements';
import { movementOf, type Play, turn } from './turns';

test.each([
  ['Math.PI / 2 - 0.35', Math.PI / 2 - 0.35],
  ['-(1 + 2) * 3 / -2', 4.5],
  ['8 / 2 / 2', 2],
  ['1 / 0', undefined],
  ['(1', undefined],
  ['alert(1)', undefined],
  ['', undefined],
])('calculates the angle "%s": %d', (text, value) => expect(valueOf(text)).toBe(value));

test.each([
  ['editor-page', { kind: 'page', page: 0 }],
  ['editor-page_12', { kind: 'page', page: 12 }],
  ['editor-page-1', { kind: 'page', page: 1 }],
  ['editor-page_1_back', { kind: 'own' }],
  ['Cover', { kind: 'page', page: 3 }],
  ['toString', { kind: 'own' }],
  ['box-Paper-Color', { kind: 'paper' }],
  ['mug', { kind: 'neutral' }],
])('gives the mesh "%s" the role %j', (name, role) => expect(meshRoleOf(name, { Cover: 3 })).toEqual(role));

test('turns pages in both directions, and all of them back from the last one to the front', () => {
  const groups = ['turn_0', 'turn_1', 'turn_2'];
  expect(movementOf(groups, 3)).toBe('turns');
  expect(movementOf(groups, 1)).toBe('opens');
  expect(turn(0, 1)).toEqual([{ group: 1, isBack: false, pace: 1 }]);
  expect(turn(2, 1)).toEqual([{ group: 2, isBack: true, pace: 1 }]);
  expect(turn(2, 0).map(({ group }) => group)).toEqual([1, 2]);
});

test.each([
  [40, false],
  [40, true],
  [14, false],
  [4, false],
  [4, true],
])('shows all %d pages of a book on the 14 leaves of its model, also while they turn: %s', (pages, isPlaying) => {
  const shown = new Map<number, number>();
  /** How many leaves lie on the left. */
  let over = 0;
  const movements = {
    count: 14,
    isPlaying,
    stop: () => undefined,
    put: (leaves: number) => (over = leaves),
    play(plays: readonly Play[]) {
      for (const { group, isBack } of isPlaying ? [] : plays) expect(over).toBe(isBack ? group : group - 1);
      over = plays[0]!.isBack ? plays[0]!.group - 1 : plays.at(-1)!.group;
    },
  };
  const wardrobe = { show: (page: number, place: number) => shown.set(place, page), openAt: () => undefined };
  const leaves = new Leaves(
    movements as unknown as Movements,
    { ...wardrobe, keep() {} } as unknown as ModelMaterials,
    pages,
  );
  const forth = Array.from({ length: pages - 1 }, (_, index) => index + 1);
  const seen = [...forth, ...forth.toReversed().map((page) => page - 1)].map((page) => {
    leaves.turnTo(page);
    return [page, shown.get(over), over === 0, over === 13];
  });
  expect(seen).toEqual(seen.map(([page]) => [page, page, page === 0, page === pages - 1]));
});
