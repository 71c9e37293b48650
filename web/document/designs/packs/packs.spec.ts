import { describe, expect, it } from 'vitest';
import type { PackColour as StoredColour, PackResource } from '#web/api/records/packs';
import { photoLookOf, withBorder, withFrame, withMask } from '../../placement/looks';
import type { Page, PageObject, Photo, Project } from '../../project';
import { testBackground, testHolder, testProduct, testProject, testText } from '../../testing';
import { blankTheme } from '../theme-list';
import { applyPack, foreignLooks, withoutForeignLooks } from './apply-pack';
import { parseHexColour, rankByPalette } from './palette';
import { type PackOverlay, readPack } from './read-pack';
import { RASTER, suitsContent, withPackOverlay } from './screens';

const colour = (hexCode: string, more: Partial<StoredColour> = {}) =>
  ({
    hexCode,
    applyOnPage: 'LR',
    isAutodesign: 'Yes',
    backgroundTextColor: '#ffffff',
    transparency: '',
    ...more,
  }) as StoredColour;
const resource = (thumbImage: string, more: Partial<PackResource> = {}) =>
  ({
    thumbImage,
    applyOnPage: 'LR',
    applyOnCover: 'Yes',
    isAutodesign: 'Yes',
    transparency: '',
    depth: 'front',
    resourceWidth: 200,
    resourceHeight: 200,
    verticalAlignment: 'B',
    ...more,
  }) as PackResource;
const stored = readPack({
  packCode: 'MARE',
  packName: 'Mare',
  BACKGROUNDCOLOR: [colour('2f6672', { transparency: '60' })],
  OVERLAY: [
    resource('left.png', { applyOnPage: 'L' }),
    resource('right.png', { applyOnPage: 'R', applyOnCover: 'No' }),
  ],
  MASKS: [resource('heart_L.png')],
  FRAMES: [resource('oak.png', { overlayResourceFile: 'oak_overlay.png', maskResourceFile: 'oak_mask.png' })],
  packFonts: { header: { name: 'JosefinSans-Bold', size: 32 }, body: { name: 'Lora-Regular', size: 12 } },
});

/** An overlay with a visible part only in the lowest quarter of its picture. */
const strip = Array.from({ length: RASTER ** 2 }, (_, cell) => cell >= 0.75 * RASTER ** 2);
const pack = { ...stored, overlays: stored.overlays.map((overlay) => ({ ...overlay, seen: strip })) };

const product = testProduct('PHOTOBOOK');
const photo = testHolder({ currentImageName: 'PHOTO_1' });
const heading = testText('Oslo', { left: 30, textType: 'heading', boxFill: 'transparent' });
const body = testText('By the sea', { fill: '#c4613f', left: 30, textType: 'body', boxFill: 'transparent' });
const looks = ({ objects }: Page) =>
  objects.map((object) => {
    if ('currentImageName' in object) return object.currentImageName;
    return object.elementType === 'text' ? 'text' : object.name;
  });
const dress = (project: Project, ids?: readonly string[]) => applyPack(project, pack, { product }, ids);

describe('a design pack', () => {
  const former = { ...testBackground({ width: 1, height: 1 } as Page), fill: '#123456' };
  const own = {
    ...former,
    elementId: 'own',
    owner: 'user',
    currentImageName: 'PHOTO_2',
    name: 'left-page-background',
  } as const;
  const project = testProject(product, [], [], [former, own, photo, body, heading], []);

  it("dresses the cover, single pages and both halves of spreads, and keeps photos and the customer's own pictures", () => {
    const { pages, design } = dress(project);
    expect(pages.map(looks)).toEqual([
      ['spread-background', 'left.png'],
      ['right-page-background', 'right.png'],
      ['right-page-background', 'PHOTO_2', 'PHOTO_1', 'right.png', 'left.png', 'text', 'text'],
      ['left-page-background', 'left.png'],
    ]);
    expect(design?.packCode).toBe('MARE');
    expect(pages[1]!.objects[0]).toMatchObject({ fill: '#2f6672', opacity: 0.6 });
    expect(pages[2]!.objects.slice(-2)).toMatchObject([
      { fontFamily: 'Lora', fontWeight: 'normal', fill: '#c4613f' },
      { fontFamily: 'Josefin Sans', fontWeight: 'bold', fill: '#ffffff' },
    ]);
  });

  it.each([
    ['a whole project no longer wears its theme', undefined, blankTheme],
    ['new pages leave it on', [project.pages[1]!.id], '102'],
  ])('%s', (_, ids, themeId) => {
    const themed = { ...project, design: { themeId: '102' } };
    expect(dress(themed, ids).design).toEqual({ packCode: 'MARE', themeId });
  });

  it('changes nothing twice, and only the pages that are new', () => {
    const once = dress(project);
    expect(dress(once).pages.map(looks)).toEqual(once.pages.map(looks));
    expect(dress(project, [project.pages[1]!.id]).pages[2]).toBe(project.pages[2]);
  });

  it('a chapter has one pale colour, and the next one another; the cover has the darkest', () => {
    const colours = ['2f6672', 'f7f5f0', 'e8dcc8'].map((hexCode) => colour(hexCode));
    const pale = readPack({ packCode: 'COSTA', packName: 'Costa', BACKGROUNDCOLOR: colours });
    const book = testProject(product, [], [photo], [photo], [photo], [photo]);
    const chapters = new Map(book.pages.slice(1).map(({ id }, index) => [id, Math.floor(index / 2)]));
    const fills = applyPack(book, pale, { product, chapters }).pages.map(
      ({ objects }) => new Set(objects.flatMap((each) => (each.elementType === 'background' ? each.fill : []))),
    );
    expect(fills.map((each) => [...each].join(' '))).toEqual(['#2f6672', '#f7f5f0', '#f7f5f0', '#e8dcc8', '#e8dcc8']);
  });

  it('new pages are as calm as the others, where only pages with headings have a colour of their own', () => {
    const colours = ['2f6672', 'f7f5f0', 'e8dcc8'].map((hexCode) => colour(hexCode));
    const stickers = { CLIPARTS: [resource('shell.png')] };
    const pale = readPack({ packCode: 'COSTA', packName: 'Costa', BACKGROUNDCOLOR: colours, ...stickers });
    const book = testProject(product, [], [photo], [heading], [photo], [photo]);
    const fills = ['', '#f7f5f0', '#e8dcc8', '', '#f7f5f0'];
    const pages = book.pages.map((page, index) => {
      const ground = fills[index] ? [{ ...testBackground(page), fill: fills[index] }] : [];
      return { ...page, objects: [...ground, ...page.objects] };
    });
    const added = pages[3]!.id;
    const chapters = new Map([[added, 1]]);
    const dressed = applyPack({ ...book, pages }, pale, { product, chapters }, [added]).pages[3]!;
    const worn = dressed.objects.flatMap((each) => (each.elementType === 'background' ? each.fill : []));
    expect([...new Set(worn)]).toEqual(['#f7f5f0']);
    expect(looks(dressed)).not.toContain('shell.png');
  });

  it('shows each half of a picture that was drawn for a spread', () => {
    const wide = { ...pack.overlays[0]!, suits: 'S', size: { width: 400, height: 200 } } as const;
    const page = withPackOverlay(project.pages[1]!, 'right', wide);
    expect(page.objects[0]).toMatchObject({ left: 21.3, width: 21.3, cropX: expect.closeTo(21.6, 0) });
  });

  it.each<[string, PageObject[], Partial<PackOverlay>, boolean]>([
    ['in front it covers no photo', [testHolder({ left: 2, top: 12, width: 9, height: 9 })], {}, false],
    [
      'photos lie on one behind them',
      [testHolder({ left: 2, top: 12, width: 9, height: 9 })],
      { isBehind: true },
      true,
    ],
    [
      'of one behind them they leave more than crumbs',
      [testHolder({ left: 0, top: 0, width: 19, height: 40 })],
      { isBehind: true },
      false,
    ],
    ['it leaves a photo above it alone', [testHolder({ left: 2, top: 2, width: 9, height: 9 })], {}, true],
    ['no panorama is cut at the fold', [testHolder({ left: 2, top: 2, width: 35, height: 9 })], {}, false],
    ['words stand on none', [testText('Oslo', { left: 2, top: 18, width: 9, height: 1 })], { isBehind: true }, false],
    ['one that nobody has looked at may cover all', [photo], { seen: undefined }, false],
    ['a frame stays whole', [], { across: 'middle', down: 'middle', size: { width: 200, height: 100 } }, false],
  ])('chooses a screen by what is on the page: %s', (_, objects, more, expected) => {
    const page = { ...project.pages[2]!, objects };
    expect(suitsContent({ ...pack.overlays[0]!, ...more }, page, 'left')).toBe(expected);
  });

  it('tells which masks and frames it lacks, and takes them off', () => {
    const frame = { maskFile: 'pine_mask.png', overlayFile: 'pine_overlay.png' };
    const border = withBorder(photo, { stroke: '#c4613f' });
    const worn = [withMask(photo, 'heart_P.png'), withMask(photo, 'star_L.png'), withFrame(photo, frame), border];
    const own = testProject(product, worn);
    expect(foreignLooks(own, pack)).toEqual({ masks: ['star.png'], frames: ['pine_overlay.png'] });
    const left = (preview: string) =>
      withoutForeignLooks(own, pack, { preview }).pages[0]!.objects.map((each) => photoLookOf(each as Photo));
    expect(left('PHOTOBOOK')).toEqual(['mask', undefined, undefined, 'border']);
    expect(left('WALLCALENDAR')).toEqual(['mask', undefined, undefined, undefined]);
  });
});

it.each([
  ['#abc', [170, 187, 204]],
  [' 2f6672 ', [47, 102, 114]],
  ['abcd', undefined],
])('reads the colour %s', (text, expected) => expect(parseHexColour(text)).toEqual(expected));

it('finds the pack whose colours suit a picture', () => {
  const packs = [['#c4613f'], [], ['#ffffff', '#2f6672'], ['#2f6672']];
  expect(rankByPalette(['#286478', '#fafafa'], packs, (each) => each)).toEqual([packs[2], packs[3], packs[0]]);
});
