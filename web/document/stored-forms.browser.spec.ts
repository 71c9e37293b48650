/*
 * Writes projects as XML in both stored forms and reads them back, and reads handwritten XML such
 * as older programs left. The helpers share one kind of context, in which no photo can be looked
 * up, so what a test finds after a round trip has come from the document. Some tests compare
 * projects, others parse the XML itself because other programs depend on its numbers. DOMParser
 * and fetch make this a test for the browser.
 */
import { describe, expect, it } from 'vitest';
import type { StoredForm } from './context';
import { type PageObject, type Photo, POINT, type Project, SPINE_TEXT, type Text } from './project';
import { readProject } from './read-project';
import { testBackground, testContext, testHolder, testPage, testProduct, testProject, testText } from './testing';
import { writeProject } from './write-project';

/**
 * Stands in for the real text layout. It breaks lines only where the text has a line break and
 * measures nothing, so long texts stay on one line.
 */
const layOut = ({ text }: Text) => ({ lines: text.split('\n'), lineMap: {}, svg: '' });
const forms: readonly StoredForm[] = ['canvas', 'simple'];

/**
 * newText is the word that an untouched text shows in the user's language. The photo lookup finds
 * nothing, as if the shop had lost every photo.
 */
const contextOf = (preview: string, newText = 'Text') => testContext(preview, { newText, photo: () => undefined });
/**
 * Throws with the whole result in its message, so a failed test shows the reason for the refusal.
 * Tests that expect a refusal or need madeFor call readProject themselves.
 */
function read(xml: string, preview: string, newText?: string): Project {
  const stored = readProject(xml, contextOf(preview, newText));
  if (stored.kind !== 'ok') throw new Error(JSON.stringify(stored));
  return stored.project;
}
const write = (project: Project, preview: string, form?: StoredForm): string =>
  writeProject(project, contextOf(preview), layOut, form);
const objectsOf = ({ pages }: Project): readonly PageObject[] => pages.flatMap(({ objects }) => objects);
const textsOf = (project: Project) =>
  objectsOf(project).filter((object): object is Text => object.elementType === 'text');

describe('documents of older programs', () => {
  const demo = async (name: string): Promise<string> => (await fetch(`/local-shop/demo/projects/${name}.xml`)).text();
  /** The content without ids, which are new at each reading, rounded to a hundredth of a millimetre. */
  const content = (project: Project): unknown =>
    JSON.parse(
      JSON.stringify(project, (key, value: unknown) => {
        // A replacer that returns undefined drops the key. Ids can't be compared, because
        // withOwnIds gives a random one to each page whose id has been used before.
        if (/^(id|elementId|pageSide|commonObjectId)$/.test(key)) return undefined;
        // Lengths are converted on the way out and in, which can leave tiny differences. With
        // three decimals, 21.30004 and 21.3 are equal.
        return typeof value === 'number' ? Number(value.toFixed(3)) : value;
      }),
    );

  it.each(forms)('keeps a book unchanged, saved as %s', async (form) => {
    const book = read(await demo('reise'), 'PHOTOBOOK');
    expect(book.pages).toHaveLength(10);
    expect(textsOf(book).filter(({ text }) => !text)).toEqual([expect.objectContaining({ pt: 'Text' })]);
    // The second reading is compared with the first, not with the demo file, because the form and
    // the formatting of the XML may change when it is saved.
    const again = read(write(book, 'PHOTOBOOK', form), 'PHOTOBOOK');
    expect(content(again)).toEqual(content(book));
  });

  it.each(forms)('keeps the months, dates and look of a calendar, saved as %s', async (form) => {
    const stored = read(await demo('familienjahr'), 'WALLCALENDAR');
    const saved = read(write(stored, 'WALLCALENDAR', form), 'WALLCALENDAR');
    // The same expectations run on the first reading and on the saved copy, so a value that was
    // already lost at the first reading can't pass as kept. Months count from 0: November 2026 to
    // October 2027 makes 12 pages, and the cover is the 13th.
    for (const { calendar, pages } of [stored, saved]) {
      expect(pages).toHaveLength(13);
      expect(calendar).toMatchObject({
        first: { year: 2026, month: 10 },
        last: { year: 2027, month: 9 },
        look: { style: 'month-box' },
        entries: expect.arrayContaining([
          expect.objectContaining({ year: 2026, month: 11, date: 26, text: 'Oma Rosa', shortLabel: 'Rosa' }),
          expect.objectContaining({ year: 2027, month: 4, date: 21, text: "Annas & Jonas' Fest", type: 'travel' }),
          expect.objectContaining({ year: 2027, month: 0, date: 1, type: 'holiday', source: 'system' }),
        ]),
      });
      // arrayContaining accepts additional entries. The exact count shows that saving neither
      // repeats dates, such as the system's holidays, nor drops any.
      expect(calendar?.entries).toHaveLength(10);
    }
  });
});

/** Other programs must find a spread's photos in the same place. Each form has its own origin for right halves. */
it.each([
  ['canvas', 21],
  ['simple', 21.3],
] as const)('%s: places the photos of a spread where other programs expect them', (form, rightHalf) => {
  // The fold is at 21.3. One photo lies on the left half, one runs from 18 to 26 across the fold,
  // and one lies on the right half.
  const photos = [
    testHolder({ name: 'left', left: 2, currentImageName: 'PHOTO_1' }),
    testHolder({ name: 'both', left: 18, width: 8, currentImageName: 'PHOTO_2' }),
    testHolder({ name: 'right', left: 30, currentImageName: 'PHOTO_3' }),
  ];
  const xml = write(testProject(testProduct('SOFTBOOK'), [], photos), 'SOFTBOOK', form);
  const halves = [...new DOMParser().parseFromString(xml, 'text/xml').querySelectorAll('layout > page')];
  // In a half with rpagexml, positions count from that half's own origin, so the origin is added
  // to get back to the spread. The photo at 30 is stored as 9 in the canvas form and as 8.7 in the
  // simple form.
  const seen = halves.map((half) =>
    [...half.querySelectorAll('node[type=image]')].map((node) => [
      node.querySelector('name')?.textContent,
      Number(node.querySelector('holderX')?.textContent) + (half.hasAttribute('rpagexml') ? rightHalf : 0),
    ]),
  );
  // The photo across the fold must be in both halves, or one side of it would be missing in print.
  // In the right half its holderX is negative: 18 less the origin gives -3 or -3.3.
  expect(seen).toEqual([
    [
      ['left', 2],
      ['both', 18],
    ],
    [
      ['both', expect.closeTo(18)],
      ['right', expect.closeTo(30)],
    ],
  ]);
});

// The background covers the right half only, but its image is 44 wide and cropped by 22. The first
// spread of this book is the one of which a single half is printed.
it('keeps a background across a spread in place, even if only one half is printed', () => {
  const page = testPage(testProduct('PHOTOBOOK'), 1);
  const half = { name: 'right-page-background', isSpread: undefined, left: 21.3, width: 21.3, currentImageName: 'sea' };
  const sea = testBackground(page, { ...half, imageWidth: 44, imageHeight: 21.6, cropX: 22, cropY: 0 });
  const xml = write(testProject(testProduct('PHOTOBOOK'), [], [sea], []), 'PHOTOBOOK', 'simple');
  const node = new DOMParser().parseFromString(xml, 'text/xml').querySelector('layout node[type=background]')!;
  const [x, y, width, height] = ['xpos', 'ypos', 'width', 'height'].map(
    (name) => node.querySelector(name)!.textContent,
  );
  // Seen from the right half, the background starts at 0 and its image 22 further left, which
  // gives an xpos of -22. The image keeps its full size of 44 by 21.6, and reading adds 21.3 to
  // get the place on the spread.
  expect([x, y, width, height].map(Number)).toEqual([-22, 0, 44, 21.6]);
  expect(objectsOf(read(xml, 'PHOTOBOOK'))).toMatchObject([{ left: 21.3, width: 21.3, imageWidth: 44, cropX: 22 }]);
});

// Each side that lies on the outer edge of the page moves in by the bleed of 0.3, and the others
// stay. In the first row the bottom at 12 is inside the page, so the height is 12 - 0.3 = 11.7. In
// the second the right side is the fold at 21.3, so the width is 21.3 - 0.3 = 21. The third box
// isn't changed.
it.each([
  ['top of a month', 'WALLCALENDAR', { left: 0, top: 0, width: 21.6, height: 12 }, [0.3, 0.3, 21, 11.7]],
  ['left page of a book', 'SOFTBOOK', { left: 0, top: 0, width: 21.3, height: 21.6 }, [0.3, 0.3, 21, 21]],
  ['photo beside the edge', 'WALLCALENDAR', { left: 1, top: -1, width: 9, height: 9 }, [1, -1, 9, 9]],
])('prints all visible sides of a border, and shows them in the same place again: %s', (_, preview, box, printed) => {
  const border = { stroke: '#ff0000', borderWidth: 6 };
  // A frame that moves by 0.3 would take its picture along unless the crop changes too. Crop and
  // mirroring are set here so that an error in this correction shows when the project is read
  // back.
  const picture = { currentImageName: 'PHOTO_1', imageWidth: 30, imageHeight: 30, cropX: 5, cropY: 2, flipX: true };
  const project = testProject(testProduct(preview), [], [testHolder({ ...border, ...picture, ...box })]);
  const xml = write(project, preview, 'simple');
  const node = new DOMParser().parseFromString(xml, 'text/xml').querySelector('layout node[type=image]')!;
  const stored = ['holderX', 'holderY', 'holderWidth', 'holderHeight'].map((name) => node.querySelector(name));
  expect(stored.map((length) => Number(length!.textContent))).toEqual(printed);
  const [photo] = objectsOf(read(xml, preview)) as [Photo];
  // Moving the sides in and out again is arithmetic on fractions, so box and crop are compared
  // with a tolerance.
  const near = Object.entries({ ...box, cropX: 5, cropY: 2 }).map(([key, value]) => [key, expect.closeTo(value)]);
  expect(photo).toMatchObject({ ...border, ...Object.fromEntries(near) });
});

it('stores the new width and height of a wall picture that was turned upright', () => {
  const product = testProduct('CANVAS', { width: 60, height: 40, bleed: 3 });
  const project: Project = { ...testProject(product, []), orientation: 'portrait' };
  const xml = writeProject(project, testContext('CANVAS', { product }), layOut);
  // Turned upright, 60 by 40 becomes 40 by 60. The template itself states the size with the bleed
  // of 3 on both sides, 46 by 66, and a later attribute pair states it without, 40 by 60.
  expect(xml).toMatch(/<template templateWidth="46" templateHeight="66".* templateWidth="40" templateHeight="60"/);
});

describe('saving and reading', () => {
  // The lookup finds no photo, so the album code and the original name can only survive if the
  // document holds them. Otherwise the next save would lose track of whose photo it was.
  it.each(forms)('keeps a photo that the shop no longer lists, saved as %s', (form) => {
    const lost = { currentImageName: 'GONE.jpg', imageAlbumCode: 'FRIEND', OriginalImageName: 'owl.jpg' };
    const product = testProduct('CANVAS');
    const ground = testBackground(testPage(product, 0), { ...lost, owner: 'user', imageWidth: 30, imageHeight: 30 });
    const photo = testHolder({ ...lost, imageWidth: 9, imageHeight: 6, cropX: 1, cropY: 0.5 });
    const project = read(write(testProject(product, [ground, photo]), 'CANVAS', form), 'CANVAS');
    expect(objectsOf(project)).toMatchObject([lost, { ...lost, imageWidth: 9, cropX: 1 } satisfies Partial<Photo>]);
  });

  it.each(forms)('keeps a finished page closed to photos, saved as %s', (form) => {
    const card = testProject(testProduct('CARD-SINGLE'), []);
    const pages = card.pages.map((page) => ({ ...page, takesNoPhotos: true }));
    expect(read(write({ ...card, pages }, 'CARD-SINGLE', form), 'CARD-SINGLE').pages[0]?.takesNoPhotos).toBe(true);
  });

  it.each(forms)('remembers which photos belong to a month or to an order, saved as %s', (form) => {
    const calendar = testProject(testProduct('WALLCALENDAR'), [], [], []);
    // No list and an empty list are different states, and both have to come back as they were. An
    // empty list read as undefined would look like a month for which nothing has been stored.
    const chosen = [undefined, ['PHOTO_1', 'PHOTO_2'], []];
    const pages = calendar.pages.map((page, index) => ({
      ...page,
      monthPhotos: chosen[index],
      isInOrder: index === 2,
    }));
    const stored = read(write({ ...calendar, pages }, 'WALLCALENDAR', form), 'WALLCALENDAR');
    expect(stored.pages.map(({ monthPhotos }) => monthPhotos)).toEqual(chosen);
    // The pages were saved with false, false and true. False comes back as undefined, so code that
    // reads the flag must not compare it with false.
    expect(stored.pages.map(({ isInOrder }) => isInOrder)).toEqual([undefined, undefined, true]);
  });

  it('recognises placeholder text of any language', () => {
    const german = testProject(testProduct('CANVAS'), [testText('', { pt: 'Text' }), testText('Text dazu')]);
    // Without the g flag, replace removes only the first pt, which is the one of the empty text.
    // What is left is a document that shows the word "Text" with no hint that it is a placeholder.
    const older = write(german, 'CANVAS').replace(/<pt>.*?<\/pt>/, '');
    const texts = textsOf(read(older, 'CANVAS', 'Testo'));
    // The word is recognised although this reader's own is "Testo", which then replaces it. "Text
    // dazu" only begins with the word and stays typed text.
    expect(texts.map(({ text, pt }) => [text, pt])).toEqual([
      ['', 'Testo'],
      ['Text dazu', undefined],
    ]);
  });

  it.each(forms)('keeps the bold and italic style of an unknown font, saved as %s', (form) => {
    const look = { fontFamily: 'Open Sans', fontWeight: 'bold', fontStyle: 'italic' } as const;
    const xml = write(testProject(testProduct('CANVAS'), [testText('Luna', look)]), 'CANVAS', form);
    expect(textsOf(read(xml, 'CANVAS'))).toMatchObject([look]);
  });

  it('prints text in full that was typed over the dimmed placeholder of an older program', () => {
    // Both nodes have the same dimmed look. Only the words and isPrint differ between the
    // placeholder and the text that a customer has typed.
    const node = (name: string, words: string, isPrint: boolean) =>
      `<node type="text" depth="1" isPrint="${isPrint}"><cl>false</cl><alpha>0.5</alpha><name>${name}</name>` +
      `<backgroundColor>ededed</backgroundColor><textData>${words}</textData></node>`;
    const box =
      '<node type="rect" name="rect-b"><width>4</width><height>2</height><backgroundColor>grey</backgroundColor></node>';
    // The rectangle is named "rect-b" after the text node b, so it changes the fill of that text
    // alone and isn't an object of its own.
    const nodes = node('a', 'Text', false) + box + node('b', 'Luna', true);
    const xml = `<template><layout><page width="21" height="21">${nodes}</page></layout></template>`;
    // The placeholder loses the dimmed look along with its words, so a text typed there later
    // starts without it. The typed text keeps its opacity and background.
    expect(textsOf(read(xml, 'CANVAS'))).toMatchObject([
      { text: '', opacity: undefined, backgroundColor: undefined, boxFill: undefined },
      { text: 'Luna', opacity: 0.5, backgroundColor: '#ededed', boxFill: 'transparent' },
    ]);
  });

  // The document doesn't state its form. The name attribute on its background, with neither
  // gridnode nor cl anywhere, is what makes isOfSimpleEditor answer yes.
  it('ignores what the simple editor itself put on an advent calendar', () => {
    const ground = '<node type="background" name="spread-background"><colorCode>#ffffff</colorCode></node>';
    const words = '<node type="text" isPrint="true"><alpha>1</alpha><textData>Enter your text here</textData></node>';
    const sign = '<node type="image" owner="admin"><source>https://shop.example/logo.png</source></node>';
    const page = `<page width="21" height="21">${ground}${words}${sign}</page>`;
    const objects = objectsOf(read(`<template><layout>${page}</layout></template>`, 'ADVENTSCAL'));
    // One object is left of three: the white ground and the admin's image are dropped. The text is
    // emptied although isPrint is true, because its words are those of a placeholder, and it gets
    // the word of the current language.
    expect(objects).toMatchObject([{ elementType: 'text', text: '', pt: 'Text' }]);
  });

  // Here isPrint is true for both texts, so it can't tell them apart. The hint is known by its
  // words, and a real title must stay.
  it('does not print the placeholder of an older program on the spine', () => {
    const spine = (words: string) =>
      `<node type="text" depth="1" isPrint="true"><name>cover-spine</name><textData>${words}</textData></node>`;
    const xml = (words: string) =>
      `<template><layout><page width="21" height="21">${spine(words)}</page></layout></template>`;
    const [hint, title] = ['Type your text here', 'Norwegen'].map((words) => textsOf(read(xml(words), 'CANVAS')));
    expect([hint?.[0]?.text, title?.[0]?.text]).toEqual(['', 'Norwegen']);
  });

  // The first two were typed and happen to equal their placeholder, the last two were never
  // touched. Text and placeholder alone can't tell these cases apart after saving, so the document
  // has to record which one it is.
  it.each(forms)('tells typed text from the same text of a design, saved as %s', (form) => {
    const texts = [
      testText('Luna', { pt: 'Luna' }),
      testText('Text', { pt: 'Text' }),
      testText('', { pt: 'Luna', isPT: true }),
      testText('', { pt: 'Text' }),
    ];
    const xml = write(testProject(testProduct('CANVAS'), texts), 'CANVAS', form);
    expect(textsOf(read(xml, 'CANVAS')).map(({ text }) => text)).toEqual(texts.map(({ text }) => text));
    // The flags are in the order of the texts. An untouched text of a design, marked by isPT, is
    // printed as it stands; only the plain placeholder is not.
    expect([...xml.matchAll(/isPrint="(\w+)"/g)].map(([, isPrinted]) => isPrinted)).toEqual([
      'true',
      'true',
      'true',
      'false',
    ]);
  });

  // The casts get values past the type checker that no editor offers. Written as it is, the "&"
  // would make the document malformed, and read would throw instead of returning objects.
  it('escapes XML characters in values that rarely have any', () => {
    const text = testText('a', { textAlign: '<b>&' as Text['textAlign'] });
    const photo = testHolder({ filters: [{ type: '<script/>' as 'Sepia', value: 1 }] });
    const objects = objectsOf(read(write(testProject(testProduct('CANVAS'), [text, photo]), 'CANVAS'), 'CANVAS'));
    expect(objects).toMatchObject([{ textAlign: '<b>&' }, { filters: [{ type: '<script/>', value: 1 }] }]);
  });

  const half = (side: string) => `<page ${side}="21" width="21" height="21" bleed="0.3"/>`;
  const [left, right] = [half('lpagexml'), half('rpagexml')];
  // A book starts with a right half and ends with a left one, so four halves make three spreads.
  // If the first or last half is missing, its spread must still be there, or every later page
  // would move to the other side.
  it.each([
    ['all halves', right + left + right + left, 3],
    ['without the first half', left + right + left, 3],
    ['without the last half', right + left + right, 3],
  ])('reads the pages of a book: %s', (_, halves, spreads) => {
    const { pages } = read(`<template><layout>${halves}</layout></template>`, 'PHOTOBOOK');
    // The document has no cover, so readBook puts a blank one in front. That is the one page more.
    expect(pages).toHaveLength(spreads + 1);
  });

  // The first two rows have two page elements where only one is read, and the third has a node
  // inside a node, so checkWhole throws. Reading such a document would be worse than refusing it,
  // since the next save would delete the part that was skipped.
  it.each([
    ['a page in a page', '<layout><page><page/></page></layout>'],
    ['a second layout', '<layout><page/></layout><layout><page/></layout>'],
    ['an object in an object', '<layout><page><node type="image"><node type="text"/></node></page></layout>'],
    ['a cover alone', '<layout/><elements><page/></elements>'],
  ])('refuses to read %s', (_, content) => {
    // The 10 pages on record matter for the last row: a cover alone is refused only if the shop
    // counts more than one page.
    expect(readProject(`<template>${content}</template>`, contextOf('WALLCALENDAR'), 10).kind).toBe('failed');
  });

  // The cover's page element has no width or height, so the size has to come from the background
  // node inside it.
  it('reads the size of a cover from its background', () => {
    const ground = '<node type="background"><width>46.1</width><height>25</height><colorCode>#fff</colorCode></node>';
    const halves = `<layout>${right + left}</layout><elements><page id="hardcover">${ground}</page></elements>`;
    expect(read(`<template>${halves}</template>`, 'PHOTOBOOK').pages[0]).toMatchObject({ width: 46.1, height: 25 });
  });
});

it('keeps the border of an older print as wide as its preview showed it', () => {
  // Three pixels in a preview where the paper is 200 pixels wide.
  const line = (3 * 15) / 200;
  // The line is 0.225 wide. The frame starts half a line outside the paper, at -0.1125, and is one
  // line wider and higher than the photo, 15.225 by 10.225.
  const photo =
    `<node type="image"><holderX>${-line / 2}</holderX><holderY>${-line / 2}</holderY><holderWidth>${15 + line}</holderWidth>` +
    `<holderHeight>${10 + line}</holderHeight><xpos>${-line / 2}</xpos><ypos>${-line / 2}</ypos><width>15</width>` +
    '<height>10</height><source>PHOTO_1</source><borderColor>ff0000</borderColor><borderThinkness>3</borderThinkness></node>';
  // Package ids without a form on the template are what make readTemplate treat the page as an
  // older print and call withOlderBorder.
  const setting = '<setting><packageIds><projectInfo projectId="a" productCode="TEST"/></packageIds></setting>';
  const xml = `<template>${setting}<layout><page width="15" height="10">${photo}</page></layout></template>`;
  const [object] = objectsOf(read(xml, 'PRINT')) as [Photo];
  const { left, top, width, height, cropX, cropY } = object;
  // The frame comes back exactly as large as the paper, with no crop. The line's width is no
  // longer part of the frame but is held in borderWidth, as 2 * 0.225 = 0.45 when converted by
  // POINT.
  [left, top, width - 15, height - 10, cropX, cropY].forEach((off) => expect(off).toBeCloseTo(0));
  expect(object.borderWidth! * POINT).toBeCloseTo(2 * line);
});

// The halves have no lpagexml or rpagexml, so their order alone tells left from right. The book
// isn't taken for one of the simple editor: 21.6 - 21 - 0.3 leaves 0.3, which is not below half
// the bleed, 0.15.
it('keeps the stickers of an older easy book in place, also on the first page', () => {
  const sticker = (x: number) =>
    `<node type="ornament" elementType="clipart" depth="1"><xposOrnament>${x}</xposOrnament><alpha>1</alpha></node>`;
  const half = (x: number) => `<page width="21" height="21" bleed="0.3">${sticker(x)}</page>`;
  // Ten centimetres from the fold of the first page, then of the two pages that follow.
  const halves = half(10) + half(0) + half(10.3) + half(0);
  const book = read(`<template templateWidth="21.6"><layout>${halves}</layout></template>`, 'PHOTOBOOK');
  // Both stickers are 10 from the fold at 21.3, but their numbers have different origins. On the
  // first page 21.3 + 10 gives 31.3, and on the later right half 21 + 10.3 gives the same. The
  // slice skips the blank cover.
  expect(book.pages.slice(1, 3).map(({ objects }) => objects.at(-1)?.left)).toEqual([
    expect.closeTo(31.3),
    expect.closeTo(31.3),
  ]);
});

it('adds the missing months to an older calendar that has only one', () => {
  const month =
    '<node type="calendar-grid"><xpos>-30</xpos><ypos>-400</ypos><width>500</width><height>200</height></node>';
  const page = (content = '') => `<page width="21" height="21" bleed="0.3">${content}</page>`;
  // January to March 2027, one month for each of the three inner pages. Only the middle page has a
  // grid, and since the layout's template states no form, withAllMonths fills in the others.
  const range = 'startMonth="0" startYear="2027" endMonth="2" endYear="2027"';
  const inner = `<layout ${range}>${page()}${page(month)}${page()}</layout>`;
  const { pages } = read(`<template>${inner}<elements>${page()}</elements></template>`, 'WALLCALENDAR');
  const months = pages.map(({ objects }) => objects.map(({ elementType, left, width }) => [elementType, left, width]));
  // The cover must stay without a month. The added grid on the first inner page has the same left
  // and width as the stored one on the second.
  expect(months.map(({ length }) => length)).toEqual([0, 1, 1, 1]);
  expect(months[2]).toEqual(months[1]);
});

// The user has opened the project with a SOFTBOOK, but readTemplate replaces the asked product by
// the one in the document before it reads any page. The cover and three spreads therefore stay as
// they were.
it('a document keeps the binding for which it was stored until it is converted', () => {
  const book = testProject(testProduct('PHOTOBOOK'), [], [], [], []);
  const opened = readProject(write(book, 'PHOTOBOOK'), contextOf('SOFTBOOK'));
  expect(opened).toMatchObject({ madeFor: { preview: 'PHOTOBOOK' }, project: { pages: { length: 4 } } });
});

// The words are in spineText, not among the cover's objects. They must come back in the same
// field: as an object they would be printed, and if they were dropped, a thicker book couldn't
// show them again.
it.each(forms)('words for which the spine is too thin are kept, saved as %s', (form) => {
  const book = testProject(testProduct('PHOTOBOOK'), [], [], []);
  const spineText = testText('Sommer', { name: SPINE_TEXT, fontFamily: 'Lora', angle: 90 });
  const [cover] = read(
    write({ ...book, pages: book.pages.with(0, { ...book.pages[0]!, spineText }) }, 'PHOTOBOOK', form),
    'PHOTOBOOK',
  ).pages;
  expect(cover).toMatchObject({ objects: [], spineText: { text: 'Sommer', fontFamily: 'Lora' } });
});

describe('calendar without a stored range', () => {
  const pages = (count: number, grid: (index: number) => string): string =>
    Array.from({ length: count }, (_, index) => `<page width="21" height="21">${grid(index)}</page>`).join('');
  const cell = (kind: string, index: number) => `<cell index="${index}" typeInternal="${kind}">x</cell>`;
  // Page 0 is September 2031, month 8. The year goes up where 8 + index reaches 12, so index 4 is
  // January 2032 and index 17, the last of 18 pages, is February 2033.
  const texts = (index: number) =>
    `<gridnode type="grid" calendarType="box"><node type="values">${cell('text_month', (8 + index) % 12)}` +
    `${cell('text_year', 2031 + Math.floor((8 + index) / 12))}</node></gridnode>`;

  // Without month names, the range starts in January of the year of the dates if that fits: 14
  // pages then end in February 2033. In the last row, twelve months from January 2032 would miss
  // the date in 2033, so the range starts with the earliest date. Its month="10" is index 9, as
  // stored months count from 1.
  it.each([
    ['its texts name them', 18, texts, [5], { first: { year: 2031, month: 8 }, last: { year: 2033, month: 1 } }],
    ['only dates have a year', 14, () => '', [5], { first: { year: 2032, month: 0 }, last: { year: 2033, month: 1 } }],
    ['its dates run on', 12, () => '', [15, 10], { first: { year: 2032, month: 9 }, last: { year: 2033, month: 8 } }],
  ])('%s', (_, count, grid, dates, range) => {
    const events = dates.map((month) => {
      // A number above 12 stands for a month of the following year: 15 becomes month 3 of 2033,
      // and 10 stays in 2032.
      const year = month > 12 ? 2033 : 2032;
      return `<event year="${year}" month="${month % 12}" date="01" text="a" color="#f00"/>`;
    });
    const setting = `<setting><calendarEvents>${events.join('')}</calendarEvents></setting>`;
    const xml = `<template>${setting}<layout>${pages(count, grid)}</layout></template>`;
    expect(read(xml, 'FAMILYCALENDAR').calendar).toMatchObject(range);
  });
});

// The first day of the week comes from the handwritten JSON, and the removed holidays are added by
// the test. Both must survive the same save, in either form.
it.each(forms)('keeps the first day of the week and removed holidays, saved as %s', (form) => {
  const data = JSON.stringify({ gridConfig: { month: 5, year: 2032, style: { startWeekOn: 'sunday' } } });
  const month = `<node type="calendarNode"><calendarData><![CDATA[${data}]]></calendarData></node>`;
  const stored = read(`<template><layout><page>${month}</page></layout></template>`, 'WALLCALENDAR');
  const removedHolidays = ['DE:2031-05-01', 'AT:2032-05-01'];
  const project = { ...stored, calendar: { ...stored.calendar!, removedHolidays } };
  const { calendar } = read(write(project, 'WALLCALENDAR', form), 'WALLCALENDAR');
  expect(calendar).toMatchObject({ startWeekOn: 'sunday', removedHolidays });
});

it('numbers family members whose names were never stored', () => {
  // The stored dates refer to members by id alone. Names are then made up from the order in which
  // the ids appear, so the first is "1" and the second "2".
  const ids = [crypto.randomUUID(), crypto.randomUUID()];
  const events = { '2032-05-01': ids.map((familyMemberId) => ({ title: 'a', familyMemberId })) };
  const data = JSON.stringify({ gridConfig: { month: 5, year: 2032 }, eventsByDate: events });
  const month = `<node type="calendarNode"><calendarData><![CDATA[${data}]]></calendarData></node>`;
  const page = `<page width="21" height="21">${month}</page>`;
  // The same month is on both pages, so each id occurs twice. It must still give two members, not
  // four.
  const { calendar } = read(`<template><layout>${page}${page}</layout></template>`, 'FAMILYCALENDAR');
  expect(calendar?.members).toEqual([
    { id: ids[0], name: '1' },
    { id: ids[1], name: '2' },
  ]);
  expect(calendar?.entries.slice(0, 2).map(({ member }) => member)).toEqual(ids);
});

// The names are equal, so the ids alone show whose date it is. A document that linked dates by
// name would give both of them to the first Anna.
it.each(forms)('keeps the dates of two family members with the same name apart, saved as %s', (form) => {
  const members = ['1', '2'].map((id) => ({ id, name: 'Anna' }));
  const month = { year: 2032, month: 4 };
  const entries = members.map(({ id }) => ({ ...month, date: 1, text: id, color: '#f00', member: id }));
  const calendar = { first: month, last: month, language: 'DE', holidays: 'DE', entries, members };
  const planner = { ...testProject(testProduct('FAMILYCALENDAR'), [], []), calendar };
  const stored = read(write(planner, 'FAMILYCALENDAR', form), 'FAMILYCALENDAR').calendar!;
  expect(stored.entries.map(({ member }) => member)).toEqual(['1', '2']);
});

it('draws the current months of a calendar, not those stored with it', () => {
  const product = testProduct('WALLCALENDAR');
  // The stored drawing shows 2031, while the calendar's range is 2032. If the writer reused the
  // drawing, the printed month would be a year old.
  const grid: PageObject = {
    elementType: 'calendar-grid',
    elementId: 'a',
    name: '',
    calendarType: '',
    svg: '<svg>2031</svg>',
    left: 1,
    top: 12,
    width: 19,
    height: 8,
    angle: 0,
  };
  const range = { last: { year: 2032, month: 11 }, language: 'DE', holidays: '', entries: [] };
  const project: Project = {
    ...testProject(product),
    pages: [testPage(product, 0), testPage(product, 1, [grid])],
    calendar: { ...range, first: { year: 2032, month: 0 }, look: { style: 'minimal' } },
  };
  // Draws nothing but the year it is asked for, so the XML shows which month the writer passed on.
  const monthMarks = (_: unknown, { year }: { year: number }) => [
    {
      kind: 'text',
      text: `${year}`,
      left: 0,
      top: 0,
      width: 5,
      height: 1,
      face: 'A',
      size: 9,
      colour: '',
      align: 'left',
    } as const,
  ];
  for (const form of forms) {
    const xml = writeProject(project, testContext('WALLCALENDAR', { monthMarks }), layOut, form);
    expect(xml).toContain('>2032</text>');
    expect(xml).not.toContain('2031');
  }
});

it.each(forms)('%s: draws a month on a dark page in light letters, and keeps its design', (form) => {
  const product = testProduct('WALLCALENDAR');
  const grid: PageObject = {
    elementType: 'calendar-grid',
    elementId: 'a',
    name: '',
    calendarType: 'box',
    dateColor: 'aa0000',
    left: 1,
    top: 12,
    width: 19,
    height: 8,
    angle: 0,
  };
  const box = { left: 0, top: 0, width: 5, height: 1 };
  const marks = [{ ...box, kind: 'text', text: 'Mai', face: 'A', size: 9, colour: '#222222', align: 'left' } as const];
  const context = testContext('WALLCALENDAR', { monthMarks: () => marks });
  const month = { year: 2032, month: 4 };
  const calendar = { first: month, last: month, language: 'DE', holidays: '', entries: [] };
  // Takes the place of the outer write in this test, because the page's fill has to vary and the
  // context needs its own marks.
  const write = (fill: string) => {
    const ground = testBackground(testPage(product, 1), { fill });
    return writeProject({ ...testProject(product, [], [ground, grid]), calendar }, context, layOut, form);
  };
  expect(write('#fffff0')).toContain('<gridnode');
  const dark = write('#102030');
  // Each pair of digits must begin with 8 or more, so every colour channel is at least 128. The
  // mark asked for #222222, where each channel is 34 and the word would hardly show on #102030.
  expect(dark).toMatch(/fill="#([89a-f][\da-f]){3}">Mai<\/text>/);
  const { calendar: stored, pages } = read(dark, 'WALLCALENDAR');
  expect(stored?.look).toBeUndefined();
  // The light letters belong to the drawing alone. The grid comes back with its own type and date
  // colour, so on a light page the month would have its old colours again.
  expect(pages[1]!.objects[1]).toMatchObject({ calendarType: 'box', dateColor: 'aa0000', left: expect.closeTo(1) });
});
