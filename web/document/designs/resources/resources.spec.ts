/*
 * Checks how the shop's raw records become grouped resources, and how these then land on pages as
 * backgrounds, overlays and stickers. A small set of records is read once at the top, and several
 * tests take their resources from it. Others read records of their own where the shape or
 * alignment of the picture matters. Pages come from test projects, and results are compared by
 * object names, crops and positions.
 */
import { expect, it } from 'vitest';
import type { ThemeResource } from '#web/api/records/themes';
import type { Background, Page, PageObject } from '../../project';
import { testPage, testProduct, testProject } from '../../testing';
import { newSticker } from './place-sticker';
import { putGround } from './put-ground';
import { isLight, readResources, type Resource } from './read-resources';

/**
 * An empty `transparency` parses to NaN, which fails `percent >= 0`, so such a record is fully
 * opaque.
 */
const record = (thumbImage: string, styleId: string, more: Partial<ThemeResource> = {}): ThemeResource => ({
  id: thumbImage,
  thumbImage,
  styleId,
  resourceWidth: '2000',
  resourceHeight: '1000',
  hexCode: 'DDEEFF',
  transparency: '',
  rotation: 0,
  ...more,
});
/**
 * 'air' and the empty style have no entry in `groupedStyles`, so those records are grouped by
 * their file and get an empty name.
 */
const set = readResources({
  BACKGROUNDS: [record('sea', 'water'), record('sky', 'air', { transparency: '40' }), record('lake', 'water')],
  CLIPARTS: [record('boat', '')],
  groupedStyles: [{ styleId: 'water', groupedBGName: 'Wasser' }],
});
/**
 * Groups keep the order in which they first appear, so 'lake' joins 'sea' in the first group
 * although 'sky' stands between them.
 */
const [water, sky] = set.background;

it('groups the variants of a design, and lists all others separately', () => {
  expect(set.background.map(({ name, members }) => [name, members.length])).toEqual([
    ['Wasser', 2],
    ['', 1],
  ]);
  expect(sky?.members[0]?.opacity).toBe(0.4);
  expect(set.frame).toEqual([]);
  // DC is just below the limit of DD, and a single digit is too short to match.
  expect(['#DDEEFF', 'dd0000', 'DC0000', 'f', ''].map((colour) => isLight(colour))).toEqual([
    ...[true, true, false, false, false],
  ]);
});

it('puts a background only on the printed halves of a book', () => {
  const product = testProduct('PHOTOBOOK');
  const project = testProject(product, [], [], []);
  const laid = (index: number, side?: 'left' | 'right') =>
    putGround({ project, page: project.pages[index]!, product }, water!.members[0]!, side).objects.map(
      ({ name }) => name,
    );
  // A wanted half that isn't printed returns the page unchanged, hence the empty list.
  expect([laid(0), laid(1), laid(1, 'left'), laid(2)]).toEqual([
    ...[['spread-background'], ['right-page-background'], [], ['left-page-background']],
  ]);
});

it('shows the part of a design that the shop names', () => {
  const product = testProduct('CANVAS');
  const project = testProject(product, []);
  const tall = { resourceHeight: '9000' };
  const { background } = readResources({
    BACKGROUNDS: [record('hill', '', { ...tall, verticalAlignment: 'B' }), record('plain', '', tall)],
  });
  const [hill, plain] = background.map(
    ({ members }) => putGround({ project, page: project.pages[0]!, product }, members[0]!).objects[0] as Background,
  );
  // Aligned to the bottom, the picture loses its whole excess height at the top; by default the
  // loss is split evenly, so the crop is half as large.
  expect(hill!.cropY).toBeCloseTo(hill!.imageHeight! - hill!.height);
  expect(plain!.cropY).toBeCloseTo(hill!.cropY! / 2);
});

it('shows the matching half of a design on each half of a spread', () => {
  const product = testProduct('SOFTBOOK');
  const project = testProject(product, [], []);
  const [sea] = water!.members;
  const half = (side: 'left' | 'right') =>
    putGround({ project, page: project.pages[1]!, product }, sea!, side).objects[0];
  const [left, right] = [half('left'), half('right')] as Background[];
  // The picture spans both halves, and the crops differ by the width of one half, so the halves
  // meet at the fold.
  expect(left!.imageWidth).toBeGreaterThan(2 * left!.width - 0.1);
  expect(right!.cropX! - left!.cropX!).toBeCloseTo(left!.width);
});

it('shows an overlay that was made for one page whole on each page', () => {
  const product = testProduct('SOFTBOOK');
  const project = testProject(product, [], [], []);
  const square = { resourceHeight: '2000' };
  const [bunting] = readResources({ OVERLAY: [record('bunting', '', square)] }).overlay[0]!.members;
  const { objects } = putGround({ project, page: project.pages[1]!, product }, bunting!);
  // The square picture is narrow enough against the spread to be laid once per side, each starting
  // at its own left edge.
  expect(new Set(objects.map(({ left }) => Math.round(left)))).toEqual(new Set([0, 21]));
  for (const overlay of objects as Background[]) expect(overlay.imageHeight).toBeCloseTo(overlay.height);
});

it('keeps the crop of a background for its other colours, but not for other backgrounds', () => {
  const product = testProduct('SOFTBOOK');
  const project = testProject(product, [], [], []);
  const put = (page: Page, resource?: Resource) => putGround({ project, page, product }, resource!);
  const [sea, lake] = water!.members;
  const laid = put(project.pages[1]!, sea);
  // 80 by 40 has the same 2:1 shape as the records; with another shape, the crop would not be
  // carried over.
  const near = { imageWidth: 80, imageHeight: 40, cropX: 7, cropY: 3, flipX: true };
  const page = { ...laid, objects: laid.objects.map((object) => ({ ...object, ...near }) as PageObject) };
  expect(put(page, lake).objects).toMatchObject([{ ...near, currentImageName: 'lake' }]);
  expect(put(page, sky!.members[0]).objects).not.toMatchObject([{ cropX: 7 }]);
});

it('places stickers below each other, and starts again at the top', () => {
  const page = testPage(testProduct('SOFTBOOK'), 1);
  const area = { left: 0, top: 0, width: 20, height: 10 };
  const boat = set.clipart[0]!.members[0]!;
  const stickers = [newSticker(page, boat, area)];
  while (stickers.length < 6) stickers.push(newSticker(page, boat, area, stickers.at(-1)));
  // A fourth sticker in the column would have its middle below the area, so it returns to the
  // first height, one step to the right.
  expect(stickers.map(({ top }) => Math.round(top))).toEqual([0, 3, 5, 0, 3, 5]);
  expect(stickers[3]!.left).toBeGreaterThan(stickers[2]!.left);
});
