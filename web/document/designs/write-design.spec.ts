import { expect, it } from 'vitest';
import { newBackground, newClipart } from '../templates';
import { testHolder, testPage, testProduct, testProject, testText } from '../testing';
import { applyDesign } from './apply-design';
import { readDesign } from './read-design';
import { designJson } from './write-design';

it.each(['cover', 'spread', 'page'])('a %s saved as a design looks the same on another page', (kind) => {
  const product = testProduct(kind === 'page' ? 'CANVAS' : 'SOFTBOOK');
  const index = kind === 'spread' ? 1 : 0;
  const empty = testPage(product, index);
  const at = (share: number) => ({ left: empty.width * share, top: 3, width: 4, height: 3 });
  const rights = { isContentLockedByDesign: true, mayContentBeUnlocked: false, hasHint: false };
  const { width: imageWidth, height } = empty;
  const corner = {
    imageWidth: 2 * imageWidth,
    imageHeight: 2 * height,
    cropX: expect.closeTo(1),
    cropY: expect.closeTo(2),
  };
  const edited = { rotation: 90, flipX: true, opacity: 0.4 };
  const ground = { ...newBackground(empty, 'spread'), fill: undefined, currentImageName: 'sea.jpg', ...edited };
  const objects = [
    { ...ground, ...corner, cropX: 1, cropY: 2, ...rights },
    testHolder({ ...at(0.1), currentImageName: 'MINE', borderWidth: 3, stroke: '#ff0000' }),
    testHolder({ ...at(0.7), angle: 20, maskImage: 'star.png' }),
    testHolder({ ...at(0.8), maskImage: 'window.png', frameOverlayImage: 'frame.png' }),
    newClipart('boat.png', at(0.55)),
    testText('Ahoi', { ...at(0.6), fontSize: 20, textType: 'type_header_1' }),
  ];
  const project = testProject(product, ...(index ? [[], objects] : [objects]));
  const record = { ID: '7', layoutType: kind === 'cover' ? 'hardcover' : kind, isDesignSet: 'Yes', isDefault: 'No' };
  const json = designJson(project, project.pages[index]!, product);
  const design = readDesign({ ...record, status: 'Active', json })!;
  const blank = testProject(product, [], []);
  const { objects: again } = applyDesign({ project: blank, page: blank.pages[index]!, product }, design);

  expect(json).not.toMatch(/MINE|window/);
  for (const { elementType, left, top, width, height, angle } of objects) {
    const near = { left: expect.closeTo(left, 3), top: expect.closeTo(top, 3), width: expect.closeTo(width, 3) };
    expect(again).toContainEqual(expect.objectContaining({ elementType, ...near, height, angle }));
  }
  expect(again).toContainEqual(
    expect.objectContaining({ ...ground, elementId: expect.anything(), ...corner, ...rights }),
  );
  expect(again).toContainEqual(expect.objectContaining({ borderWidth: 3, stroke: '#ff0000' }));
  expect(again).toContainEqual(expect.objectContaining({ text: '', pt: 'Ahoi', textType: 'type_header_1' }));
});

it('uses a single first page as the design of both halves of a spread', () => {
  const product = testProduct('PHOTOBOOK');
  const { width } = testPage(product, 1);
  const project = testProject(product, [], [testText('Ahoi', { left: width * 0.6 })], [], []);
  const json = designJson(project, project.pages[1]!, product);
  const record = { ID: '7', layoutType: 'spread', isDesignSet: 'No', isDefault: 'No', status: 'Active', json };
  const { objects } = applyDesign({ project, page: project.pages[2]!, product }, readDesign(record)!);
  expect(objects.map(({ left }) => left)).toEqual([
    expect.closeTo(width * 0.1 + 0.3, 3),
    expect.closeTo(width * 0.6, 3),
  ]);
});
