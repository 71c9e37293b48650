import { expect, it } from 'vitest';
import { Page } from '../project';
import { applyTheme } from './apply-design';
import { readDesigns } from './read-design';

const element = (type: string, x: number, more: object = {}) => ({
  type,
  x,
  y: 1,
  w: 2,
  h: 1,
  iw: 30,
  ih: 10,
  ...more,
});
const half = (...elements: object[]) => ({ w: 10, h: 10, b: 0.5, elements });
const record = (ID: string, layoutType: string, json: object, more: object = {}) => ({
  ID,
  layoutType,
  isDefault: 'Yes',
  isDesignSet: 'No',
  status: 'Active',
  json: JSON.stringify(json),
  ...more,
});

const designs = readDesigns([
  record('other', 'spread', {}, { isDefault: 'No' }),
  { ...record('broken', 'spread', {}), json: '{' },
  record(
    'cover',
    'hardcover',
    { cover: { w: 21, h: 11, b: 1, elements: [element('image', 3)] } },
    { isDesignSet: 'Yes' },
  ),
  record('1', 'spread', {
    left: half(element('background', 0, { is: true, src: 'sea.jpg' })),
    right: half(element('clipart', 4.5, { src: 'star.png' })),
  }),
  record('2', 'spread', {
    left: half(element('text', 1, { pt: 'Ahoi', f: 'Lora-Bold', fs: 15, fc: 'ff0000' })),
    right: half(),
  }),
]);

const holder = {
  elementType: 'image',
  elementId: 'h',
  name: 'h',
  left: 0,
  top: 0,
  width: 1,
  height: 1,
  angle: 0,
} as const;
const page = (kind: Page['kind']): Page => ({ id: kind, kind, width: 42, height: 22, objects: [holder] });
const project = {
  pages: [page('cover'), page('spread'), page('spread'), page('spread')],
  photos: [],
  orientation: 'square',
} as const;
const themed = applyTheme(project, '101', designs);

it('gives the cover its design and the pages theirs in turn', () => {
  expect(themed.pages.map(({ idPageId }) => idPageId)).toEqual(['cover', '1', '2', '1']);
  expect(themed.design).toEqual({ themeId: '101' });
});

it('replaces holders only where the design has its own', () => {
  const holders = themed.pages.map(({ objects }) => objects.filter(({ elementType }) => elementType === 'image'));
  expect(holders.map((each) => each.includes(holder))).toEqual([false, true, true, true]);
  expect(holders[0]).toMatchObject([{ left: 6, top: 2, width: 4, height: 2 }]);
});

it('fits what was made for another size: grounds cover, ornaments keep their shape', () => {
  const [ground, , star] = themed.pages[1]!.objects;
  expect(ground).toMatchObject({ currentImageName: 'sea.jpg', width: 42, height: 22, imageWidth: 66, cropX: 12 });
  // 4.5 cm on the right half are 14.5 cm from the corner of the spread.
  expect(star).toMatchObject({ currentImageName: 'star.png', left: 29, top: 2, width: 4, height: 2 });
  expect(themed.pages[2]!.objects[1]).toMatchObject({
    pt: 'Ahoi',
    fontFamily: 'Lora',
    fontWeight: 'bold',
    fontSize: 30,
  });
});
