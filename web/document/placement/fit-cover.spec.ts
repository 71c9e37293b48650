/*
 * Checks how `fitCover` adapts a book's cover when the page count or the kind of cover changes.
 * The fixture cover is 42.8 wide: two sides of 20, a spine of 0.8 and a bleed of 1 at both ends.
 * The spine thus runs from 21 to 21.8, and the objects are placed around it to take the different
 * paths through the code.
 */
import { expect, it } from 'vitest';
import type { CoverInfo, ProductInfo } from '../context';
import { coverSize, getCoverSpineWidth } from '../product-rules';
import type { Page, PageObject, Photo, Project } from '../project';
import { fitCover } from './fit-cover';

const cover = {
  code: 'hard',
  width: 20,
  height: 15,
  bleed: 1,
  spineThickness: [
    { minPage: 20, maxPage: 40, spineWidth: 0.8 },
    { minPage: 40, maxPage: 60, spineWidth: 1 },
  ],
} as unknown as CoverInfo;
const product = { preview: 'PHOTOBOOK', covers: [cover], settings: {} } as unknown as ProductInfo;
const object = (name: string, left: number, more = {}): PageObject => ({
  elementType: 'image',
  elementId: name,
  name,
  left,
  top: 2,
  width: 4,
  height: 3,
  angle: 0,
  ...more,
});

const spreads = (count: number) =>
  Array.from({ length: count }, (_, index): Page => ({
    id: `${index}`,
    kind: 'spread',
    width: 42,
    height: 17,
    objects: [],
  }));
const project: Project = {
  orientation: 'landscape',
  photos: [],
  pages: [
    {
      id: 'cover',
      kind: 'cover',
      ...coverSize(cover, 40),
      objects: [
        object('ground', 0, { elementType: 'background', top: 0, width: 42.8, height: 17 }),
        object('back', 5),
        object('front', 25),
        object('upright', 14.9, { elementType: 'text', width: 15, height: 1, angle: 270 }),
        object('cover-spine', 14.4, { elementType: 'text', width: 14, fontSize: 40 }),
      ],
    },
    ...spreads(21),
  ],
};

// Both ranges include 40, and the first one wins. A count below all ranges gets the width of the
// first.
it.each([
  [40, 0.8],
  [41, 1],
  [10, 0.8],
])('finds the spine width for %i pages', (pages, width) =>
  expect(getCoverSpineWidth(cover.spineThickness, pages)).toBe(width),
);

it('moves the front cover when the spine gets thicker, and leaves the back alone', () => {
  // The cover already has the right size for 21 spreads, so the very same project comes back. One
  // more spread reaches the next range, and the spine grows from 0.8 to 1.
  expect(fitCover(project, product)).toBe(project);
  const longer = fitCover({ ...project, pages: [project.pages[0]!, ...spreads(22)] }, product);
  const [page] = longer.pages;
  expect(page).toMatchObject({ width: 43, height: 17 });
  const [ground, back, front, upright, spine] = page!.objects;
  expect(ground).toMatchObject({ left: 0, width: 43 });
  expect(back).toBe(project.pages[0]!.objects[1]);
  expect(front!.left).toBeCloseTo(25.2);
  // Its left edge lies on the back, but its middle, 14.9 + 7.5 = 22.4, is beyond the spine. It
  // therefore moves by 0.2 with the front.
  expect(upright!.left).toBeCloseTo(15.1);
  // Centred on the new cover: (43 - 14) / 2 = 14.5. The font shrinks from 40 to the limit of 28
  // points per centimetre of spine.
  expect(spine).toMatchObject({ left: 14.5, fontSize: 28 });
});

it('keeps a photo filling the front when the cover gets larger', () => {
  const padded = { ...cover, code: 'padded', width: 20.4, height: 15.6, bleed: 1.3 };
  const before = coverSize(cover, 40);
  // Runs from the spine's right edge to the cover's, 21.8 + 21 = 42.8, and over the full height,
  // so all its ends follow edges.
  const front = object('front', 21.8, { top: 0, width: 21, height: 17, imageWidth: 25.5, imageHeight: 17 });
  const [page, ...others] = project.pages;
  const filled = { ...project, pages: [{ ...page!, ...before, objects: [front] }, ...others], cover: 'padded' };
  const after = coverSize(padded, 40);
  // The project already names the padded cover, so the former code must be passed to find the old
  // spine edges.
  const [taken] = fitCover(filled, { ...product, covers: [cover, padded] }, 'hard').pages[0]!.objects as Photo[];
  // 21.7 is the new front with its bleed, 20.4 + 1.3, so the photo still begins at the spine.
  expect(taken).toMatchObject({ left: expect.closeTo(after.width - 21.7), top: 0, height: after.height });
  expect([taken!.left + taken!.width, taken!.imageWidth! / taken!.imageHeight!]).toEqual([
    expect.closeTo(after.width),
    expect.closeTo(1.5),
  ]);
});
