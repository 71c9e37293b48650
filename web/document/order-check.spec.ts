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
    ['a photo and a text well inside', 'PHOTOBOOK', [good, testText('Hallo')], []],
    ['a photo too large for its pixels', 'PHOTOBOOK', [testHolder({ ...photo, imageWidth: 60 })], ['lowResolution']],
    [
      'a background of the customer’s own that is no photo of the project',
      'CANVAS',
      [good, testBackground(blank, { ...own, pixels: { width: 240, height: 100 } })],
      ['lowResolution'],
    ],
    ['nothing but an empty holder', 'CANVAS', [testHolder()], ['emptyPhotoContainer', 'emptyPage']],
    [
      'a photo that is gone',
      'CANVAS',
      [testHolder({ currentImageName: 'gone' })],
      ['emptyPhotoContainer', 'emptyPage'],
    ],
    ['a sample that nobody has written over', 'CANVAS', [good, testText('', { pt: 'Party!' })], ['blankTxt']],
    ['a sample that somebody has written again', 'CANVAS', [testText('Party!', { pt: 'Party!' })], []],
    ['on the cutting line, not over it', 'CANVAS', [testText('a', { left: 0.3, width: 21 })], []],
    ['over the cutting line', 'CANVAS', [testText('a', { top: 0.2 })], ['textCutOff']],
    ['over the fold', 'PHOTOBOOK', [testText('a', { left: 20 })], ['throughSpineTxt']],
    ['turned away from the fold', 'PHOTOBOOK', [testText('a', { left: 16, angle: 90 })], []],
    ['the same place on a single page', 'CANVAS', [testText('a', { left: 10 })], []],
  ])('%s', (_, preview, objects, expected) => {
    const context = testContext(preview);
    const project = testProject(context.product, preview === 'PHOTOBOOK' ? [good] : objects, [...objects, onRight]);
    const page = preview === 'PHOTOBOOK' ? 1 : 0;
    const found = checkOrder(project, context).find(({ pageId }) => pageId === project.pages[page]!.id);
    expect(found?.objects.map((issue) => issue.case) ?? []).toEqual(expected);
  });

  it('a photo that could not be uploaded', () => {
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

  it('asks about photos that print badly, not about those that could be better', () => {
    const [bad, better] = [{ case: 'lowResolution' }, { case: 'limitedResolution' }] as const;
    const asked = issuesToConfirm([
      { pageId: '1', objects: [better, bad] },
      { pageId: '2', objects: [better] },
    ]);
    expect(asked).toEqual([{ pageId: '1', objects: [bad] }]);
  });

  it('each page of a spread counts, but not what is glued to the cover', () => {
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

  it('only the front of a card has to show something: elsewhere there may be words by hand', () => {
    const product = testProduct('BILET', { minPage: 4, pageRange: [4, 8] });
    const context = testContext('BILET', { product });
    const project = testProject(product, [good], [], [], [], [], [], [], []);
    const found = checkOrder(project, context).map(({ pageId }) => project.pages.findIndex(({ id }) => id === pageId));
    expect(found).toEqual([4]);
  });

  it('on a cover, the spine text may lie on the fold and no other may touch the back of the spine', () => {
    const context = testContext('PHOTOBOOK');
    const spine = testText('Titel', { name: SPINE_TEXT, left: 15, top: 12, width: 15, height: 1, angle: 90 });
    const texts = [spine, testText('hinten', { left: 19, width: 4.2 }), testText('vorn', { left: 23.5, width: 4 })];
    const project = testProject(context.product, texts, [onRight]);
    expect(checkOrder(project, context)).toMatchObject([
      { objects: [{ case: 'throughSpineTxt', name: texts[1]!.name }] },
    ]);
  });
});
