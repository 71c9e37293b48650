import { describe, expect, it } from 'vitest';
import { checkOrder, issuesToConfirm } from './order-check';
import { type PageObject, SPINE_TEXT } from './project';
import {
  testBackground,
  testContext,
  testHolder,
  testPage,
  testPhoto,
  testProduct,
  testProject,
  testText,
} from './testing';

describe('order check', () => {
  const photo = { currentImageName: 'PHOTO_1', imageWidth: 6, imageHeight: 4 };
  const good = testHolder(photo);
  const onRight = testHolder({ ...photo, left: 30 });
  const blank = testPage(testProduct('CANVAS'), 0);
  const own = { currentImageName: 'BACKGROUND_1', imageWidth: 40, owner: 'user' } as const;
  it.each<[string, string, PageObject[], string[]]>([
    ['accepts a photo and a text inside the page', 'PHOTOBOOK', [good, testText('Hallo')], []],
    [
      'warns about a photo without enough pixels',
      'PHOTOBOOK',
      [testHolder({ ...photo, imageWidth: 60 })],
      ['lowResolution'],
    ],
    [
      'warns about a coarse background that the customer uploaded',
      'CANVAS',
      [good, testBackground(blank, { ...own, pixels: { width: 240, height: 100 } })],
      ['lowResolution'],
    ],
    ['warns about a page with only an empty holder', 'CANVAS', [testHolder()], ['emptyPhotoContainer', 'emptyPage']],
    [
      'warns about a missing photo',
      'CANVAS',
      [testHolder({ currentImageName: 'gone' })],
      ['emptyPhotoContainer', 'emptyPage'],
    ],
    ['warns about a sample text that was not changed', 'CANVAS', [good, testText('', { pt: 'Party!' })], ['blankTxt']],
    ['accepts a text that repeats its sample', 'CANVAS', [testText('Party!', { pt: 'Party!' })], []],
    ['accepts a text up to the trim edge', 'CANVAS', [testText('a', { left: 0.3, width: 21 })], []],
    ['warns about a text across the trim edge', 'CANVAS', [testText('a', { top: 0.2 })], ['textCutOff']],
    ['warns about a text across the fold', 'PHOTOBOOK', [testText('a', { left: 20 })], ['throughSpineTxt']],
    ['accepts a text turned away from the fold', 'PHOTOBOOK', [testText('a', { left: 16, angle: 90 })], []],
    ['accepts the same place on a single page', 'CANVAS', [testText('a', { left: 10 })], []],
  ])('%s', (_, preview, objects, expected) => {
    const context = testContext(preview);
    const project = testProject(context.product, preview === 'PHOTOBOOK' ? [good] : objects, [...objects, onRight]);
    const page = preview === 'PHOTOBOOK' ? 1 : 0;
    const found = checkOrder(project, context).find(({ pageId }) => pageId === project.pages[page]!.id);
    expect(found?.objects.map((issue) => issue.case) ?? []).toEqual(expected);
  });

  it('reports a photo that could not be uploaded', () => {
    const context = testContext('CANVAS', { photo: (image) => testPhoto(image, { upload: 'failed' }) });
    const [page] = checkOrder(testProject(context.product, [good]), context);
    expect(page?.objects.map((issue) => issue.case)).toEqual(['emptyPhotoContainer', 'emptyPage']);
  });

  it.each([
    ['on a wall', { width: 60, height: 40 }, ['blurred']],
    ['on a card', { width: 15, height: 10 }, []],
  ])('a blurred photo: %s', (_, size, expected) => {
    const analysis = { phash: '0123456789abcdef', sharpness: 12 };
    const product = testProduct('CANVAS', size);
    const context = testContext('CANVAS', { product, photo: (image) => testPhoto(image, { analysis }) });
    const [page] = checkOrder(testProject(product, [good]), context);
    expect(page?.objects.map((issue) => issue.case) ?? []).toEqual(expected);
  });

  it('asks only about photos that print badly, not about those that could be better', () => {
    const [bad, better] = [{ case: 'lowResolution' }, { case: 'limitedResolution' }] as const;
    const asked = issuesToConfirm([
      { pageId: '1', objects: [better, bad] },
      { pageId: '2', objects: [better] },
    ]);
    expect(asked).toEqual([{ pageId: '1', objects: [bad] }]);
  });

  it('checks each page of a spread, except the halves glued to the cover', () => {
    const context = testContext('PHOTOBOOK');
    const across = testHolder({ ...photo, left: 5, width: 30 });
    const overTheEdge = testHolder({ ...photo, left: 0, width: 21.7 });
    const project = testProject(context.product, [good], [onRight], [across], [onRight], [overTheEdge], [good]);
    const found = checkOrder(project, context).map(({ pageId, objects }) => [
      project.pages.findIndex(({ id }) => id === pageId),
      objects.find((issue) => issue.case === 'emptyPage')?.side,
    ]);
    expect(found).toEqual([
      [3, 'left'],
      [4, 'right'],
    ]);
  });

  it('warns only about an empty front of a card, as its other sides may stay blank', () => {
    const product = testProduct('BILET', { minPage: 4, pageRange: [4, 8] });
    const context = testContext('BILET', { product });
    const project = testProject(product, [good], [], [], [], [], [], [], []);
    const found = checkOrder(project, context).map(({ pageId }) => project.pages.findIndex(({ id }) => id === pageId));
    expect(found).toEqual([4]);
  });

  it('allows the spine text on the fold of a cover, but no other text', () => {
    const context = testContext('PHOTOBOOK');
    const spine = testText('Titel', { name: SPINE_TEXT, left: 15, top: 12, width: 15, height: 1, angle: 90 });
    const texts = [spine, testText('hinten', { left: 19, width: 4.2 }), testText('vorn', { left: 23.5, width: 4 })];
    const project = testProject(context.product, texts, [onRight]);
    expect(checkOrder(project, context)).toMatchObject([
      { objects: [{ case: 'throughSpineTxt', name: texts[1]!.name }] },
    ]);
  });
});
