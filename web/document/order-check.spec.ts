/*
 * Checks which issues a project raises, first page by page with checkPages and then before
 * ordering with checkOrder. The tests put photos, texts and backgrounds of chosen sizes and
 * positions on the pages of a test product, while the context decides which photos exist and in
 * what state. checkOrder also gives each issue a level that tells, asks or stops, and only its
 * first issue is compared here.
 */
import { describe, expect, it } from 'vitest';
import { checkOrder, checkPages } from './order-check';
import { type PageObject, type Project, SPINE_TEXT } from './project';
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

describe('check of pages', () => {
  const photo = { currentImageName: 'PHOTO_1', imageWidth: 6, imageHeight: 4 };
  const good = testHolder(photo);
  // Fills the right half of a spread, so that an empty right page doesn't add an issue of its own.
  const onRight = testHolder({ ...photo, left: 30 });
  const blank = testPage(testProduct('CANVAS'), 0);
  // Stretched over a width of 40, the 240 pixels given below leave just 6 for each unit.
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
    ['warns about a page with only an empty holder', 'CANVAS', [testHolder()], ['emptyPage']],
    ['warns about a missing photo', 'CANVAS', [testHolder({ currentImageName: 'gone' })], ['missingPhoto']],
    ['warns about a sample text that was not changed', 'CANVAS', [good, testText('', { pt: 'Party!' })], ['blankTxt']],
    ['accepts a text that repeats its sample', 'CANVAS', [testText('Party!', { pt: 'Party!' })], []],
    ['accepts a text up to the trim edge', 'CANVAS', [testText('a', { left: 0.3, width: 21 })], []],
    ['warns about a text across the trim edge', 'CANVAS', [testText('a', { top: 0.2 })], ['textCutOff']],
    [
      'warns about a text over another',
      'CANVAS',
      [testText('a b c d'), testText('e\nf g', { top: 3.1 })],
      ['overText'],
    ],
    [
      'warns about a white text that reaches beyond its photo',
      'CANVAS',
      [good, testText('Am Meer in Bergen', { fill: '#ffffff', fontSize: 40, left: 5, width: 12 })],
      ['faintText'],
    ],
    ['accepts a white text on a photo', 'CANVAS', [good, testText('Am Meer', { fill: '#ffffff', width: 6 })], []],
    ['warns about a text across the fold', 'PHOTOBOOK', [testText('a', { left: 20 })], ['throughSpineTxt']],
    ['accepts a text turned away from the fold', 'PHOTOBOOK', [testText('a', { left: 16, angle: 90 })], []],
    ['accepts the same place on a single page', 'CANVAS', [testText('a', { left: 10 })], []],
  ])('%s', (_, preview, objects, expected) => {
    const context = testContext(preview);
    // A book's first page is its cover, so the objects go on the spread behind it; for other
    // products they go on page 0.
    const project = testProject(context.product, preview === 'PHOTOBOOK' ? [good] : objects, [...objects, onRight]);
    const page = preview === 'PHOTOBOOK' ? 1 : 0;
    const found = checkPages(project, context).filter(({ pageId }) => pageId === project.pages[page]!.id);
    expect(found.map((issue) => issue.case)).toEqual(expected);
  });

  it('reports a photo that could not be uploaded', () => {
    // The photo is found here, but a failed upload counts as missing just the same.
    const context = testContext('CANVAS', { photo: (image) => testPhoto(image, { upload: 'failed' }) });
    const found = checkPages(testProject(context.product, [good]), context);
    expect(found.map((issue) => issue.case)).toEqual(['missingPhoto']);
  });

  // Photo and sharpness are the same in both rows; only the size of the product, 60 by 40 against
  // 15 by 10, decides whether the blur is reported.
  it.each([
    ['on a wall', { width: 60, height: 40 }, ['blurred']],
    ['on a card', { width: 15, height: 10 }, []],
  ])('a blurred photo: %s', (_, size, expected) => {
    const analysis = { phash: '0123456789abcdef', sharpness: 12 };
    const product = testProduct('CANVAS', size);
    const context = testContext('CANVAS', { product, photo: (image) => testPhoto(image, { analysis }) });
    const found = checkPages(testProject(product, [good]), context);
    expect(found.map((issue) => issue.case)).toEqual(expected);
  });

  it('checks each page of a spread, except the halves glued to the cover', () => {
    const context = testContext('PHOTOBOOK');
    const across = testHolder({ ...photo, left: 5, width: 30 });
    const overTheEdge = testHolder({ ...photo, left: 0, width: 21.7 });
    // Spread 1 has no photo on its left and the last one none on its right, yet neither is
    // reported, as these halves are glued. Spread 2 has one photo for both pages, spread 3 lacks
    // one on the left, and the photo of spread 4 ends at 21.7, too little for its right page to
    // count as filled.
    const project = testProject(context.product, [good], [onRight], [across], [onRight], [overTheEdge], [good]);
    const found = checkPages(project, context).map(({ pageId, side }) => [
      project.pages.findIndex(({ id }) => id === pageId),
      side,
    ]);
    expect(found).toEqual([
      [3, 'left'],
      [4, 'right'],
    ]);
  });

  it('warns only about an empty front of a card, as its other sides may stay blank', () => {
    // A card has four sides, so eight pages make two cards with fronts at 0 and 4; the first has
    // its photo, the second doesn't.
    const product = testProduct('BILET', { minPage: 4, pageRange: [4, 8] });
    const context = testContext('BILET', { product });
    const project = testProject(product, [good], [], [], [], [], [], [], []);
    const found = checkPages(project, context).map(({ pageId }) => project.pages.findIndex(({ id }) => id === pageId));
    expect(found).toEqual([4]);
  });

  it('accepts texts that lie on the spine, but none that reach into it from the back or the front', () => {
    const context = testContext('PHOTOBOOK');
    const spine = testText('Titel', { name: SPINE_TEXT, left: 15, top: 12, width: 15, height: 1, angle: 90 });
    // The back's text ends at 19 + 4.2 = 23.2 and the front's begins at 23.7, which puts both ends
    // on the part of the spine that the year covers, from 23.1 to 23.8.
    const [back, front] = [testText('hinten', { left: 19, width: 4.2 }), testText('vorn', { left: 23.7, width: 4 })];
    const year = testText('26', { left: 23.1, width: 0.7 });
    const project = testProject(context.product, [spine, back, year, front], [onRight]);
    // toMatchObject compares the length of arrays too, so this also proves that the title and the
    // year raise nothing.
    expect(checkPages(project, context)).toMatchObject(
      [back, front].map(({ elementId }) => ({ case: 'throughSpineTxt', elementId })),
    );
  });
});

describe('check before ordering', () => {
  const filled = [testHolder({ currentImageName: 'PHOTO_1', imageWidth: 6, imageHeight: 4 })];
  // Ten times as wide as the photo above from the same pixels, so it has a tenth of its
  // resolution; the next two are 20 and almost 6 times as wide.
  const coarse = [testHolder({ currentImageName: 'PHOTO_1', imageWidth: 60, imageHeight: 40 })];
  const tiny = [testHolder({ currentImageName: 'PHOTO_1', imageWidth: 120, imageHeight: 80 })];
  const almost = [testHolder({ currentImageName: 'PHOTO_1', imageWidth: 35, imageHeight: 24 })];
  // A lost photo is one that the holder names but the context doesn't know; an open holder names
  // none.
  const [lost, open] = [[testHolder({ currentImageName: 'gone' })], [testHolder()]];
  const asGround = (currentImageName: string) => [
    testBackground(testPage(testProduct('RETRO'), 0), {
      currentImageName,
      owner: 'user',
      imageWidth: 6,
      imageHeight: 4,
    }),
  ];
  // A year long past, so that the calendar has begun on whatever day the tests run.
  const begun = { first: { year: 2001, month: 0 }, last: { year: 2001, month: 11 }, language: '', holidays: '' };
  const pages = (objects: readonly PageObject[], count = 24) => Array.from({ length: count }, () => objects);
  const except = (objects: readonly PageObject[]) => [...pages(filled, 23), objects];

  // Expected are the level and case of the first issue, or undefined if there is none. The same
  // coarse photo is asked about on a picture but only mentioned on a print, where the photo twice
  // as wide is asked about.
  it.each<[string, string, (readonly PageObject[])[], string | undefined, Partial<Project>?]>([
    ['a finished picture is ordered', 'CANVAS', [filled], undefined],
    ['a picture may have an empty holder', 'CANVAS', [[...filled, ...open]], 'asks emptyPhotoContainer'],
    ['an advent calendar may have empty doors', 'ADVENTSCAL', [[...filled, ...open]], 'asks emptyPhotoContainer'],
    ['a picture can be ordered without a lost photo', 'CANVAS', [lost], 'asks missingPhoto'],
    ['a coarse photo is asked about', 'CANVAS', [coarse], 'asks lowResolution'],
    ['a photo that could be better is only shown', 'CANVAS', [almost], 'tells limitedResolution'],
    ['retro prints are ordered', 'RETRO', pages(filled), undefined],
    ['retro prints need a photo each', 'RETRO', except([]), 'stops lackingPhotos'],
    ['a retro print may have its photo as background', 'RETRO', except(asGround('PHOTO_1')), undefined],
    ['retro prints are never paid without such a photo', 'RETRO', except(asGround('PHOTO_gone')), 'stops lostPrints'],
    ['retro prints are never paid without their photo', 'RETRO', except(lost), 'stops lostPrints'],
    ['retro prints come in a least number', 'RETRO', pages(filled, 23), 'stops tooFewPrints'],
    ['a photo print needs half the resolution', 'PRINT', pages(coarse), 'tells limitedResolution'],
    ['a print of a far too small photo is asked about', 'PRINT', pages(tiny), 'asks lowResolution'],
    ['prints are never paid without their photo', 'PRINT', except(lost), 'stops lostPrints'],
    ['a book may have blank pages', 'RINGBOOK', pages(filled, 13), 'asks emptyPage'],
    ['a book needs a length that is sold', 'RINGBOOK', pages(filled, 12), 'stops unsoldLength'],
    [
      'a calendar may have begun',
      'FAMILYCALENDAR',
      [filled],
      'asks begunCalendar',
      { calendar: { ...begun, entries: [] } },
    ],
  ])('%s', (_, preview, objects, expected, changes) => {
    const context = testContext(preview, { photo: (image) => (image === 'PHOTO_1' ? testPhoto(image) : undefined) });
    const project = { ...testProject(context.product, ...objects), ...changes };
    const [first] = checkOrder([{ project, context }]);
    expect(first && `${first.level} ${first.case}`).toBe(expected);
  });

  // Sets have 12, 24 or 36 prints. With 14 photos, 10 more make 24, or 2 fewer leave 12; with 23,
  // one more makes 24.
  it.each([
    [14, 'se.retro.missing_or_fewer', { value1: 10, value3: 2, value4: 12 }],
    [23, 'se.retro.missing_photos', { value1: 1, value2: 24, value5: '24' }],
  ])('tells how to complete a set of retro prints with %d photos', (count, text, values) => {
    const product = testProduct('RETRO', { minPage: 12, pageRange: [12, 24, 36] });
    const context = testContext('RETRO', { product });
    const project = testProject(product, ...pages(filled, count), ...pages([], 24 - count));
    // Pages count from 0, so this is the first one without a photo.
    expect(checkOrder([{ project, context }])[0]).toMatchObject({ text, values, pageId: project.pages[count]!.id });
  });

  // With true as the second argument, an open holder stops a picture, which is only asked about
  // without it; the two calendars still ask.
  it.each([
    ['CANVAS', 'stops'],
    ['BILET', 'stops'],
    ['ADVENTSCAL', 'asks'],
    ['FAMILYCALENDAR', 'asks'],
  ])('needs all photos in some editors: %s', (preview, level) => {
    const context = testContext(preview);
    const project = testProject(context.product, [...filled, ...open]);
    expect(checkOrder([{ project, context }], true)[0]?.level).toBe(level);
  });
});
