/*
 * Checks what a design pack does to a photo book, from its stored record to the objects on each
 * page. Sample records go through `readPack`, the result is applied to small test projects, and
 * their pages are reduced to names in stacking order for comparison. The tests share one pack, one
 * project and a few objects, so each makes its variants by spreading instead of changing these.
 * Further checks cover single halves of a spread, the room for overlays, looks that a pack lacks,
 * and the reading and ranking of colours.
 */
import { describe, expect, it } from 'vitest';
import type { PackColour as StoredColour, PackResource } from '#web/api/records/packs';
import { photoLookOf, withBorder, withFrame, withMask } from '../../placement/looks';
import type { Page, PageObject, Photo, Project } from '../../project';
import { newBackground, newOverlay } from '../../templates';
import { testBackground, testHolder, testProduct, testProject, testText } from '../../testing';
import { blankTheme } from '../theme-list';
import { applyPack, withoutForeignLooks, withPackColour } from './apply-pack';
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
/**
 * One overlay is for 'L' and one for 'R', so `pairsOf` joins them into a pair for the two pages of
 * a spread. The cover takes the first overlay that suits it, which is left.png.
 */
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
/**
 * While `seen` is undefined, an overlay counts as covering everything and is refused on a page
 * with a photo. The strip gives both overlays a known visible part, so that they can be chosen for
 * pages with content.
 */
const pack = { ...stored, overlays: stored.overlays.map((overlay) => ({ ...overlay, seen: strip })) };

const product = testProduct('PHOTOBOOK');
const photo = testHolder({ currentImageName: 'PHOTO_1' });
/**
 * At 30, the texts lie right of the fold at 21.3, on the half that gets the pack's colour. With a
 * transparent box, they have no colour of their own behind them.
 */
const heading = testText('Oslo', { left: 30, textType: 'heading', boxFill: 'transparent' });
const body = testText('By the sea', { fill: '#c4613f', left: 30, textType: 'body', boxFill: 'transparent' });
/**
 * Lists the objects of a page from the lowest to the highest. Plain colours have no picture and
 * appear under their name, which tells the half they lie on.
 */
const looks = ({ objects }: Page) =>
  objects.map((object) => {
    if ('currentImageName' in object) return object.currentImageName;
    return object.elementType === 'text' ? 'text' : object.name;
  });
const dress = (project: Project, ids?: readonly string[]) => applyPack(project, pack, { product }, ids);

describe('a design pack', () => {
  const former = { ...testBackground({ width: 1, height: 1 } as Page), fill: '#123456' };
  // This stands for a customer's picture on the left half: `isDesign` spares it because it has
  // both the owner 'user' and a picture. `isSpread` must not be set, or `withDress` would give the
  // right half no colour either.
  const own = {
    ...former,
    elementId: 'own',
    owner: 'user',
    currentImageName: 'PHOTO_2',
    name: 'left-page-background',
    isSpread: undefined,
  } as const;
  const project = testProject(product, [], [], [former, own, photo, body, heading], []);

  it("decorates the cover and the pages, and keeps the customer's photos and backgrounds", () => {
    const { pages, design } = dress(project);
    // The first and last inner pages are printed on one half only, so they get one colour and one
    // overlay. On the spread, the left half keeps PHOTO_2 instead of a colour, and the old colour
    // is gone.
    expect(pages.map(looks)).toEqual([
      ['spread-background', 'left.png'],
      ['right-page-background', 'right.png'],
      ['right-page-background', 'PHOTO_2', 'PHOTO_1', 'right.png', 'left.png', 'text', 'text'],
      ['left-page-background', 'left.png'],
    ]);
    expect(design?.packCode).toBe('MARE');
    expect(pages[1]!.objects[0]).toMatchObject({ fill: '#2f6672', opacity: 0.6 });
    // The body text keeps its fill because #c4613f isn't grey. The heading takes the white that
    // the pack sets for texts on its colour.
    expect(pages[2]!.objects.slice(-2)).toMatchObject([
      { fontFamily: 'Lora', fontWeight: 'normal', fill: '#c4613f' },
      { fontFamily: 'Josefin Sans', fontWeight: 'bold', fill: '#ffffff' },
    ]);
  });

  it.each([
    ['replaces the theme of a whole project', undefined, blankTheme],
    ['keeps the theme for new pages', [project.pages[1]!.id], '102'],
  ])('%s', (_, ids, themeId) => {
    const themed = { ...project, design: { themeId: '102' } };
    expect(dress(themed, ids).design).toEqual({ packCode: 'MARE', themeId });
  });

  it('changes nothing when it is applied again, and can be applied to new pages only', () => {
    const once = dress(project);
    expect(dress(once).pages.map(looks)).toEqual(once.pages.map(looks));
    // `toBe` demands the same object, not an equal one: a page that isn't in `pageIds` is returned
    // untouched.
    expect(dress(project, [project.pages[1]!.id]).pages[2]).toBe(project.pages[2]);
  });

  it('gives each chapter its own pale colour, and the cover the darkest', () => {
    const colours = ['2f6672', 'f7f5f0', 'e8dcc8'].map((hexCode) => colour(hexCode));
    const pale = readPack({ packCode: 'COSTA', packName: 'Costa', BACKGROUNDCOLOR: colours });
    const book = testProject(product, [], [photo], [photo], [photo], [photo]);
    // The four inner pages get the chapters 0, 0, 1, 1. The cover isn't in the map, and its colour
    // doesn't depend on a chapter.
    const chapters = new Map(book.pages.slice(1).map(({ id }, index) => [id, Math.floor(index / 2)]));
    const fills = applyPack(book, pale, { product, chapters }).pages.map(
      ({ objects }) => new Set(objects.flatMap((each) => (each.elementType === 'background' ? each.fill : []))),
    );
    // Two colours are pale, and the lightest comes first: chapter 0 gets #f7f5f0 and chapter 1
    // gets #e8dcc8. The remaining #2f6672 is the darkest, so it goes on the cover.
    expect(fills.map((each) => [...each].join(' '))).toEqual(['#2f6672', '#f7f5f0', '#f7f5f0', '#e8dcc8', '#e8dcc8']);
  });

  it('keeps new pages as plain as the others, if only pages with headings have a colour', () => {
    const colours = ['2f6672', 'f7f5f0', 'e8dcc8'].map((hexCode) => colour(hexCode));
    const stickers = { CLIPARTS: [resource('shell.png')] };
    const pale = readPack({ packCode: 'COSTA', packName: 'Costa', BACKGROUNDCOLOR: colours, ...stickers });
    const book = testProject(product, [], [photo], [heading], [photo], [photo]);
    // The page with #e8dcc8 has a heading, so `usualDress` ignores it. The other two coloured
    // pages agree on #f7f5f0, which makes that the usual colour. The empty entries are the cover
    // and the new page.
    const fills = ['', '#f7f5f0', '#e8dcc8', '', '#f7f5f0'];
    const pages = book.pages.map((page, index) => {
      const ground = fills[index] ? [{ ...testBackground(page), fill: fills[index] }] : [];
      return { ...page, objects: [...ground, ...page.objects] };
    });
    const added = pages[3]!.id;
    // By its chapter alone, the new page would get the second pale colour, #e8dcc8, and as the
    // start of a chapter it could get a sticker. The usual dress must win over both.
    const chapters = new Map([[added, 1]]);
    const dressed = applyPack({ ...book, pages }, pale, { product, chapters }, [added]).pages[3]!;
    const worn = dressed.objects.flatMap((each) => (each.elementType === 'background' ? each.fill : []));
    expect([...new Set(worn)]).toEqual(['#f7f5f0']);
    expect(looks(dressed)).not.toContain('shell.png');
  });

  it('replaces a picture across the fold on one page, and keeps it on the other', () => {
    const across = { ...newBackground(project.pages[2]!, 'spread'), owner: 'user', currentImageName: 'SEA' } as const;
    const page = { ...project.pages[2]!, objects: [across, newOverlay(project.pages[2]!, 'spread', 'waves.png')] };
    expect(applyPack({ ...project, pages: [page] }, pack, { product }).pages.map(looks)[0]).toContain('SEA');
    // Laying a colour on the left half cuts SEA down to its right half. Passing no overlay does
    // the same to waves.png, so both then start at the fold, 21.3.
    const left = withPackOverlay(withPackColour(page, 'left', pack.colours[0]), 'left', undefined);
    expect(looks(left)).toEqual(['left-page-background', 'SEA', 'waves.png']);
    expect(left.objects.slice(1)).toMatchObject([{ left: 21.3 }, { left: 21.3 }]);
    // Without a colour, only the background of the right half is removed. The overlay there is
    // another type of element and stays.
    expect(looks(withPackColour(left, 'right', undefined))).toEqual(['left-page-background', 'waves.png']);
  });

  it('shows the matching half of a picture that was drawn for a spread', () => {
    const wide = { ...pack.overlays[0]!, suits: 'S', size: { width: 400, height: 200 } } as const;
    const page = withPackOverlay(project.pages[1]!, 'right', wide);
    // The crop starts near the fold, so the right half of the picture shows. Precision 0 accepts a
    // difference of less than 0.5.
    expect(page.objects[0]).toMatchObject({ left: 21.3, width: 21.3, cropX: expect.closeTo(21.6, 0) });
  });

  it.each<[string, PageObject[], Partial<PackOverlay>, boolean]>([
    ['in front, it covers no photo', [testHolder({ left: 2, top: 12, width: 9, height: 9 })], {}, false],
    [
      'behind, it may lie under photos',
      [testHolder({ left: 2, top: 12, width: 9, height: 9 })],
      { isBehind: true },
      true,
    ],
    [
      'behind, it must remain visible enough',
      [testHolder({ left: 0, top: 0, width: 19, height: 40 })],
      { isBehind: true },
      false,
    ],
    ['it may lie below a photo', [testHolder({ left: 2, top: 2, width: 9, height: 9 })], {}, true],
    ['it never cuts a panorama at the fold', [testHolder({ left: 2, top: 2, width: 35, height: 9 })], {}, false],
    [
      'it never lies under text',
      [testText('Oslo', { left: 2, top: 18, width: 9, height: 1 })],
      { isBehind: true },
      false,
    ],
    ['it may cover everything while its picture is unknown', [photo], { seen: undefined }, false],
    [
      'it is never used if that cuts a frame',
      [],
      { across: 'middle', down: 'middle', size: { width: 200, height: 100 } },
      false,
    ],
  ])('chooses an overlay by what is on the page: %s', (_, objects, more, expected) => {
    const page = { ...project.pages[2]!, objects };
    // The strip lies at the foot of the page, so a photo from 12 to 21 collides with it and one
    // from 2 to 11 doesn't. The panorama is just as high up, but runs from 2 to 37 across the fold
    // at 21.3. In the last case the page is empty, so only the shape of the overlay can rule it
    // out.
    expect(suitsContent({ ...pack.overlays[0]!, ...more }, page, 'left')).toBe(expected);
  });

  it('removes masks and frames that are not its own, and borders only on request', () => {
    const frame = { maskFile: 'pine_mask.png', overlayFile: 'pine_overlay.png' };
    const border = withBorder(photo, { stroke: '#c4613f' });
    const worn = [withMask(photo, 'heart_P.png'), withMask(photo, 'star_L.png'), withFrame(photo, frame), border];
    const own = testProject(product, worn);
    const left = (losesBorders: boolean) =>
      withoutForeignLooks(own, pack, losesBorders).pages[0]!.objects.map((each) => photoLookOf(each as Photo));
    // The heart stays although the pack lists heart_L.png and the photo wears heart_P.png, because
    // masks are compared without their variant. The star and the pine frame have no counterpart in
    // the pack.
    expect(left(false)).toEqual(['mask', undefined, undefined, 'border']);
    expect(left(true)).toEqual(['mask', undefined, undefined, undefined]);
  });
});

// Short codes have each digit doubled, so `a` becomes `aa`, which is 170. Spaces and a missing `#`
// are accepted, but four digits are not a colour.
it.each([
  ['#abc', [170, 187, 204]],
  [' 2f6672 ', [47, 102, 114]],
  ['abcd', undefined],
])('reads the colour %s', (text, expected) => expect(parseHexColour(text)).toEqual(expected));

it('ranks packs by how well their colours match a picture', () => {
  const packs = [['#c4613f'], [], ['#ffffff', '#2f6672'], ['#2f6672']];
  // The third pack comes first because it has a near match for both colours of the picture, the
  // fourth for only one. A pack without colours is left out of the ranking.
  expect(rankByPalette(['#286478', '#fafafa'], packs, (each) => each)).toEqual([packs[2], packs[3], packs[0]]);
});
