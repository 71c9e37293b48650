/*
 * Sends projects through the writer and the reader and checks that nothing is lost, then feeds the
 * reader XML typed by hand. The round trips compare XML with XML: a project is written, read and
 * written again, both in the default form and in the simple one. The hand-written documents hold
 * the same content as different editors store it, and must lead to the same positions, sizes and
 * months. A last table tells apart documents that can be read, hold no design or fail. The helpers
 * at the top are shared and keep no state, so the tests can run in any order.
 */
import { describe, expect, it } from 'vitest';
import type { StoredForm } from './context';
import {
  type Clipart,
  type MonthGrid,
  type Overlay,
  type PageObject,
  type Project,
  SPINE_TEXT,
  type Text,
} from './project';
import { readProject } from './read-project';
import { testBackground, testContext, testHolder, testPage, testProduct, testProject, testText } from './testing';
import { writeProject } from './write-project';

/**
 * Takes the place of real text measuring. It depends on nothing but the text, so writing the same
 * project twice gives the same layout and a difference in the XML must come from the project. The
 * line map has just one entry, however many lines there are.
 */
const layOut = ({ text }: Text) => ({
  lines: text.split('\n'),
  lineMap: { 0: { line: 0, offset: 0 } },
  svg: '<svg/>',
});

const write = (project: Project, preview: string, form?: StoredForm): string =>
  writeProject(project, testContext(preview), layOut, form);
/**
 * Splits only between a closing and an opening bracket, and the lookarounds consume nothing, so no
 * character escapes the comparison. `<a><b>1</b></a>` becomes `<a>`, `<b>1</b>` and `</a>`, and a
 * failing test shows the element that differs instead of one huge string.
 */
const lines = (xml: string): readonly string[] => xml.split(/(?<=>)(?=<)/);

/**
 * Narrows the result to a project. Any other kind, including a document without a design, throws
 * with the whole result as the message, so the test fails with the reader's own reason.
 */
function read(xml: string, preview: string): Project {
  const stored = readProject(xml, testContext(preview));
  if (stored.kind !== 'ok') throw new Error(JSON.stringify(stored));
  return stored.project;
}

/**
 * The id is made once, when the module loads. The clipart takes it over as it is, while the
 * overlay replaces it with a new one so that the two stay distinct.
 */
const common = { left: 3.5, top: 4.25, width: 5, height: 2.5, angle: 15, elementId: crypto.randomUUID() };

/** One object of each kind, with as many properties as possible. */
const everything: readonly PageObject[] = [
  testHolder({
    currentImageName: 'PHOTO_1.jpg',
    imageWidth: 9,
    imageHeight: 6,
    cropX: 1.2345,
    cropY: 0.5,
    rotation: 90,
    flipX: true,
    opacity: 0.5,
    angle: 30,
    slot: '3',
    stroke: '#ff0000',
    borderWidth: 4,
    roundCorners: true,
    maskImage: 'heart.png',
    frameOverlayImage: 'gold.png',
    frameOrientations: 'LPS',
    isDressedByDesign: true,
    filters: [{ type: 'Brightness', value: 0.2 }, { type: 'Convolute', value: '0,-1,0' }, { type: 'Sepia' }],
    isLocked: true,
    isLockedByDesign: true,
    isContentLockedByDesign: true,
    mayBeUnlocked: false,
    mayContentBeUnlocked: false,
    groupId: 'g',
    isFitImage: true,
    fillWidth: 8,
    fillHeight: 7,
  }),
  testHolder({ left: 14, optimize: false, owner: 'admin' }),
  testText('Grüße & Küsse\n<b>"fest"</b>', {
    fontWeight: 'bold',
    fontStyle: 'italic',
    textAlign: 'center',
    backgroundColor: '#00ff00',
    lineHeight: 1.3,
    styles: { 0: { 2: { fill: '#ff0000' } } },
    textEffects: ['gold'],
    textType: 'heading',
    pt: 'Titel',
    isPT: true,
  }),
  testText('im Kasten', { boxFill: '#ededed', opacity: 0 }),
  testText('', { pt: 'Untertitel', fill: '#ff0000', opacity: 0.5, boxFill: 'transparent' }),
  { ...common, elementType: 'clipart', name: 'star', currentImageName: 'star.png', flipY: true } satisfies Clipart,
  {
    ...common,
    elementId: crypto.randomUUID(),
    angle: 0,
    left: 0,
    top: 0,
    elementType: 'overlay',
    name: 'spread-overlay',
    currentImageName: 'snow.png',
    isSpread: true,
    flipX: true,
    imageWidth: 50,
    imageHeight: 30,
    cropX: 2,
    cropY: 1,
    imageScaleX: 0.5,
  } satisfies Overlay,
];

/**
 * Added to the second page of calendars only, as the other products have no months to show.
 */
const grid: MonthGrid = {
  elementType: 'calendar-grid',
  elementId: crypto.randomUUID(),
  name: '',
  calendarType: 'box',
  dateColor: 'aa0000',
  left: 1,
  top: 12,
  width: 19,
  height: 8,
  angle: 0,
  cells: [{ index: '1', typeInternal: 'dateText', text: '1' }],
};

/**
 * Placed on the first page of books only. Its name is what sets it apart from an ordinary text.
 */
const spine = testText('Sommer', { name: SPINE_TEXT, left: 15, top: 12, width: 20, height: 1, angle: 90 });

describe('stored projects', () => {
  it.each(['PHOTOBOOK', 'SOFTBOOK', 'WALLCALENDAR', 'FAMILYCALENDAR', 'YEARCALENDAR', 'CANVAS', 'RETRO', 'PRINT'])(
    '%s: stays the same when it is read and written again',
    (preview) => {
      const product = testProduct(preview);
      // The changes are spread last, so they win over the values listed here.
      const background = (changes = {}) =>
        testBackground(testPage(product, 1), {
          currentImageName: 'sea.jpg',
          imageWidth: 60,
          imageHeight: 40,
          cropX: 4,
          cropY: 2.5,
          flipX: true,
          owner: 'user',
          isLocked: true,
          optimize: false,
          pixels: { width: 4000, height: 3000 },
          pictureColour: '#204060',
          ...changes,
        });
      // True for the wall, family and year calendars. The check for BOOK below works the same way
      // and covers PHOTOBOOK and SOFTBOOK.
      const isCalendar = preview.includes('CALENDAR');
      // Each list after the product holds the objects of one page. The last is empty on purpose,
      // since a page without objects must survive too. Months count from zero: the calendar runs
      // from December 2026 (11) to November 2027 (10), and the entry in month 0 falls in January
      // 2027, inside that range. Its text has quotes, a line break and an ampersand, which all
      // need care in XML.
      const project: Project = {
        ...testProject(
          product,
          [...everything, ...(preview.includes('BOOK') ? [{ ...spine, boxFill: '#123456' }] : [])],
          [background(), ...everything, ...(isCalendar ? [grid] : [])],
          [testBackground(testPage(product, 1), { fill: '#abcdef' }), ...everything],
          [],
        ),
        paper: 'MATT',
        cover: preview.includes('BOOK') ? 'HARD' : undefined,
        design: {
          packCode: 'SEA',
          themeId: 'MARE',
          colours: { setId: '4', colors: [{ hexCode: '#00f', isDefault: true }] },
        },
        removedPhotos: ['PHOTO_1.jpg', 'PHOTO_2.jpg'],
        trashElements: [{ type: 'clipart', name: 'star', ac: '1' }],
        calendar: isCalendar
          ? {
              first: { year: 2026, month: 11 },
              last: { year: 2027, month: 10 },
              language: 'de_en',
              holidays: 'AT',
              entries: [{ year: 2027, month: 0, date: 3, text: "Omas 'Tag'\n& mehr", color: '#f00', member: 'Oma' }],
            }
          : undefined,
      };
      // An object that the writer left out would be missing from both XML strings, and comparing
      // them would not show it. That is why the number of objects on each page is also compared
      // with the original project at the end.
      const first = write(project, preview);
      const again = read(first, preview);
      expect(lines(write(again, preview))).toEqual(lines(first));
      // Starts from the project that was read, not from the original, so the simple form has to
      // manage with what the default form stored.
      const simple = write(again, preview, 'simple');
      const bySimple = read(simple, preview);
      expect(lines(write(bySimple, preview, 'simple'))).toEqual(lines(simple));
      // Crosses the forms: a project that went through the simple form must still give the very
      // same default XML, so changing editors loses nothing that is stored.
      expect(lines(write(bySimple, preview))).toEqual(lines(first));
      expect(again.pages.map(({ objects }) => objects.length)).toEqual(
        project.pages.map(({ objects }) => objects.length),
      );
    },
  );

  // Each row breaks a naive writer in its own way. `]]>` would end a CDATA section early, and
  // `&amp;` must not come back as a bare ampersand. XML 1.0 does not allow most control
  // characters, U+FFFF or half a surrogate pair, and a parser turns `\r\n` and a lone `\r` into
  // `\n`.
  it.each([
    ['XML characters', `a < b && 'c' > "d" ]]> <![CDATA[ &amp;`],
    ['control characters and line breaks', 'a\u0000b\u000bc\u001f\r\nd\re\t\uffff'],
    ['emoji, half an emoji, right to left', '👩‍👩‍👧 \ud83d שלום مرحبا'],
    ['nothing', ''],
    ['blanks', '  a  \n\n '],
  ])('returns a text as it was typed: %s', (_, text) => {
    // The ellipsis keeps `pt` different from the text and never empty. In the row with nothing,
    // `pt` is `…` while the text must still come back as an empty string.
    const project = testProject(testProduct('CANVAS'), [testText(text, { name: text, pt: `${text}…` })]);
    expect(read(write(project, 'CANVAS'), 'CANVAS').pages[0]!.objects[0]).toMatchObject({ text });
  });

  it('keeps a background that the customer uploaded, though no list of photos has it', () => {
    const product = testProduct('CANVAS');
    const own = testBackground(testPage(product, 0), { owner: 'user', currentImageName: 'own-sky.jpg' });
    // If the reader dropped the background, this would be undefined and the match below would
    // fail.
    const [background] = read(write(testProject(product, [own]), 'CANVAS'), 'CANVAS').pages[0]!.objects;
    expect(background).toMatchObject({ owner: 'user', currentImageName: 'own-sky.jpg' });
  });

  // Photo a lies at 1 and photo b at 24.3 on the spread, whichever editor wrote them. The
  // comparison also fixes the number of objects, so the copies on both halves must be merged into
  // one.
  it('reads books of the simple editor and of the other editors alike', () => {
    const node = (x: number, more: string, name = 'a') =>
      `<node type="image" depth="1" isLocked="false"><holderX>${x}</holderX><holderY>2</holderY><holderWidth>4</holderWidth>` +
      `<holderHeight>3</holderHeight><source>PHOTO_${name}</source><alpha>1</alpha><name>${name}</name>${more}</node>`;
    // The side is the name of an attribute, not a value: `lpagexml="21"` marks the left half and
    // `rpagexml="21"` the right one.
    const half = (side: string, content: string) =>
      `<page pageId="${side}" width="21" ${side}="21" height="21" bleed="0.3" type="page">${content}</page>`;
    // The width tells how the halves were cut: 21.6 is a page of 21 with a bleed of 0.3 on both
    // sides, 21.3 has the bleed on the outer side only.
    const book = (templateWidth: number, ...halves: string[]) =>
      `<template templateWidth="${templateWidth}" templateHeight="21.6"><layout>${halves.join('')}</layout></template>`;
    const flipped = (sign: number) => `<flipH>${sign}</flipH>`;
    // The right half begins at 21 here, as its inner bleed reaches over the fold: 3.3 + 21 = 24.3.
    // A mirrored photo has the sign -1, whereas the simple form below uses 1 for the same thing.
    const canvas = book(21.6, half('lpagexml', node(1, flipped(-1))), half('rpagexml', node(3.3, '', 'b')));
    // The simple editor writes both photos on both halves.
    const simple = book(
      21.3,
      half('lpagexml', node(1, flipped(1)) + node(24.3, '', 'b')),
      half('rpagexml', node(1 - 21.3, flipped(1)) + node(3, '', 'b')),
    );
    // In the simple form the right half begins at 21.3, so b is at 3 + 21.3 = 24.3 and a at -20.3
    // + 21.3 = 1, the same places as on the left half. Such sums are not exact in floating point,
    // hence `closeTo`.
    for (const xml of [canvas, simple]) {
      const { pages } = read(xml, 'SOFTBOOK');
      expect(pages.slice(1).map(({ objects }) => objects.map(({ name, left, flipX }) => [name, left, flipX]))).toEqual([
        [
          ['a', 1, true],
          ['b', expect.closeTo(24.3), undefined],
        ],
      ]);
    }
  });

  // The text at 9 on the right half belongs at 9 + 21 = 30 on the spread. The box may be stored as
  // 9 or already as 30, and both must give 30, without adding the 21 twice.
  it.each([
    ['like its text', 9],
    ['from the corner of the spread', 30],
  ])('finds a boxed text on a right page, with its box counted %s', (_, x) => {
    // Tied to its text by name: `rect-a` is the box of `a`. It must not turn into an object of its
    // own.
    const box = `<node type="rect" name="rect-a"><x>${x}</x><y>2</y><width>8</width><height>3</height></node>`;
    const text =
      '<node type="text" depth="1" isPrint="true"><xpos>9</xpos><ypos>2</ypos><width>8</width><height>1</height>' +
      '<fontfamilly>Roboto-Bold</fontfamilly><fontweight>normal</fontweight><textData>A</textData><name>a</name></node>';
    const half = (side: string, content = '') =>
      `<page width="21" ${side}="21" height="21" bleed="0.3">${content}</page>`;
    const halves = half('lpagexml') + half('rpagexml', box + text);
    const { pages } = read(`<template templateWidth="21.6"><layout>${halves}</layout></template>`, 'SOFTBOOK');
    // The height is the 3 of the box, not the 1 of the text. The weight comes from the end of
    // `Roboto-Bold`, even though the node itself says normal.
    expect(pages[1]!.objects).toMatchObject([{ left: 30, height: 3, fontFamily: 'Roboto', fontWeight: 'bold' }]);
  });

  // Without bleed a width of 21 fits both ways of cutting the halves, so the template width cannot
  // tell the editors apart. Here both halves have exactly the same content.
  it('shows each photo once in a book of the simple editor without bleed', () => {
    const ground = '<node type="background" name="left-page-background"><colorCode>#ffffff</colorCode></node>';
    const photo = '<node type="image" depth="1"><source>PHOTO_a</source><alpha>1</alpha><name>a</name></node>';
    const half = (side: string) => `<page width="21" ${side}="21" height="21" bleed="0">${ground}${photo}</page>`;
    const halves = half('lpagexml') + half('rpagexml');
    const { pages } = read(`<template templateWidth="21"><layout>${halves}</layout></template>`, 'SOFTBOOK');
    expect(pages[1]!.objects).toHaveLength(1);
  });

  // In the first row the name says spread but the width is that of one half, 21.3. In the second
  // the names speak of single pages but the width is 2 × 21.3 = 42.6. Both must end as one overlay
  // of 42.6 that starts at 0.
  it.each([
    ['its name', 'spread', 'spread', 21.3],
    ['its width', 'left-page', 'right-page', 42.6],
  ])('recognises an overlay across a spread by %s alone', (_, left, right, width) => {
    const screen = (name: string) =>
      `<node type="ornament" elementType="overlay" name="${name}-overlay" depth="1"><source>screens/snow.png</source>` +
      `<widthOrnament>${width}</widthOrnament><heightOrnament>21.6</heightOrnament><alpha>1</alpha></node>`;
    const half = (side: string, name: string) =>
      `<page width="21" ${side}="21" height="21" bleed="0.3">${screen(name)}</page>`;
    const halves = half('lpagexml', left) + half('rpagexml', right);
    const { pages } = read(`<template templateWidth="21.3"><layout>${halves}</layout></template>`, 'SOFTBOOK');
    expect(pages[1]!.objects).toMatchObject([{ left: 0, width: 42.6, isSpread: true, currentImageName: 'snow.png' }]);
  });

  it('reads a page as the simple editor shows it: filled backgrounds, photos turned about a corner', () => {
    const xml =
      '<template><layout><page width="21" height="21" bleed="0.3"><node type="background" name="spread-background">' +
      '<width>21.6</width><height>21.6</height><orginalWidth>3000</orginalWidth><orginalHeight>2000</orginalHeight>' +
      '<source>sea.jpg</source></node><node type="image" depth="1"><holderX>10</holderX><holderY>5</holderY>' +
      '<holderWidth>4</holderWidth><holderHeight>2</holderHeight><holderRotation>90</holderRotation></node></page></layout></template>';
    const [background, photo] = read(xml, 'CANVAS').pages[0]!.objects;
    // The picture has to fill 21.6 × 21.6. At 3000 × 2000 its height fits exactly and its width
    // becomes 21.6 × 1.5 = 32.4, so (32.4 - 21.6) / 2 = 5.4 is cut off at each side.
    expect(background).toMatchObject({ imageWidth: expect.closeTo(32.4), cropX: expect.closeTo(5.4), cropY: 0 });
    // The stored turn is about the top left corner (10, 5), the one in the project about the
    // centre. Turning by 90 degrees moves the centre from (12, 6) to (9, 7), and taking off half
    // of 4 × 2 gives left 7 and top 6.
    expect(photo).toMatchObject({ left: 7, top: 6, angle: 90 });
  });

  // The simple editor counts months from 1, the others from 0, so December is 12 or 11. The last
  // row shows that a `calendarNode` alone does not settle it, as another editor may have saved the
  // document since.
  it.each([
    ['the simple editor', 12, '<node type="calendarNode"><calendarData><![CDATA[{}]]></calendarData></node>'],
    ['other editors', 11, '<gridnode type="grid" calendarType="box"/>'],
    ['another editor after the simple one', 11, '<node type="calendarNode"/><node type="text"><cl>false</cl></node>'],
  ])('reads December as written by %s', (_, month, grid) => {
    const range = `startMonth="${month}" startYear="2026" endMonth="${month}" endYear="2027"`;
    const xml = `<template><layout ${range}><page width="21" height="21">${grid}</page></layout></template>`;
    expect(read(xml, 'WALLCALENDAR').calendar).toMatchObject({
      first: { year: 2026, month: 11 },
      last: { year: 2027, month: 11 },
    });
  });

  // The number is how many pages the project should have. It decides about empty answers: blanks
  // with 0 pages mean no design yet, while an empty string with 24 means that something was lost.
  // An empty layout fails in one row and is fine for prints, which bring package ids and a count
  // of 1. The vertical tab in the last row is not allowed in XML 1.0, yet must not make the
  // document unreadable.
  it.each([
    ['finds no design in a project with only a name', 'test', 0, 'none'],
    ['finds no design in an empty answer', ' \n', 0, 'none'],
    ['fails for an empty document that should have pages', '', 24, 'failed'],
    ['fails without an answer', undefined, 0, 'failed'],
    ['fails for half a document', '<template><layout><page width="21"/>', 0, 'failed'],
    ['fails for an error page', '<html><body>502</body></html>', 0, 'failed'],
    ['fails for a document without pages', '<template><layout/></template>', 0, 'failed'],
    ['reads prints without photos', '<template><setting><packageIds/></setting><layout/></template>', 1, 'ok'],
    [
      'fails for a broken month',
      '<template><layout><page><node type="calendarNode"><calendarData>{</calendarData></node></page></layout></template>',
      0,
      'failed',
    ],
    [
      'reads a document with a control character of an older program',
      '<template><layout><page layoutId="\u000b"/></layout></template>',
      0,
      'ok',
    ],
  ])('%s', (_, xml, pages, kind) => {
    // Calls the reader directly, because the helper `read` would throw for the kinds `none` and
    // `failed`.
    expect(readProject(xml, testContext('CANVAS'), pages).kind).toBe(kind);
  });
});
