/*
 * Checks how photos become prints, which are pages with their own paper size and number of copies,
 * and how several print formats are joined into one project and parted again. The first half makes
 * prints with `addPrints` from the empty project `none`, changes them and compares size, crop and
 * count. The second half starts from stored albums, joins them, and parts or alters the result.
 * Sheet sizes are in centimetres and include the bleed on both sides, so a format of 15 x 10
 * appears as 15.6 x 10.6. Several tests read the same `joined` project and rely on changes giving
 * a new one.
 */
import { describe, expect, it } from 'vitest';
import { applyRules } from '../after-change';
import { printCount, withObjects } from '../changes';
import type { ProjectContext } from '../context';
import { fillHolder, panTo, turnHolder, turnPicture, zoomOf, zoomTo } from '../placement/placement';
import { type Photo, POINT, type Project } from '../project';
import { testContext, testHolder, testPage, testPhoto, testProduct } from '../testing';
import {
  addFormat,
  type PrintAlbum,
  albumName,
  exchangeFormat,
  joinAlbums,
  partAlbums,
  removeFormat,
  withPaper,
} from './formats';
import { addPrints, lackOfPrints, packageState, photoOf, turnedWithPhoto, withCopies, withoutPrints } from './prints';

/**
 * The limit of 5 prints comes from `maxPage`, which `mostPrints` prefers to the page range. The
 * range `[1]` means that any number can be bought, not packages of one.
 */
const product = (productCode: string, changes = {}) =>
  testProduct('PRINT', {
    productCode,
    shortName: productCode,
    width: 15,
    height: 10,
    bleed: 0.3,
    minPage: 1,
    maxPage: 5,
    pageRange: [1],
    ...changes,
  });
const small = product('10X15');
const none: Project = { pages: [], photos: [], orientation: 'landscape' };
const photos = ['PHOTO_1', 'PHOTO_2', 'PHOTO_3'].map((name) => testPhoto(name));
const upright = testPhoto('PHOTO_4', { width: 2000, height: 3000 });

describe('prints of one format', () => {
  it("makes one print of a photo, on paper in the photo's orientation", () => {
    const { project } = addPrints(none, [photos[0]!, upright], small);
    expect(project.pages.map(({ width, height }) => [width, height])).toEqual([
      [15.6, 10.6],
      [10.6, 15.6],
    ]);
    expect(photoOf(project.pages[1]!)).toMatchObject({ width: 10.6, height: 15.6, currentImageName: 'PHOTO_4' });
    // `toBe` asks for the same object: a photo that already has a print in this format adds
    // nothing, so the project must not look changed.
    expect(addPrints(project, [photos[0]!], small).project).toBe(project);
  });

  it('shows a panorama whole, with margins if no paper is long enough', () => {
    // The paper grows with the photo up to 26 x 13. A panorama of 4:1 would need more, so it is
    // fitted to the full width of 26 + 2 * 0.3 = 26.6 and is 26.6 / 4 = 6.65 high, with margins
    // above and below.
    const asLong = product('13XLONG', { previewType: 'VARIABLE', width: 13, height: 13, maxWidth: 26, maxHeight: 13 });
    const panorama = testPhoto('PHOTO_5', { width: 8000, height: 2000 });
    const [print] = addPrints(none, [panorama], asLong).project.pages;
    expect(print!.width).toBeCloseTo(26.6);
    expect(photoOf(print!)).toMatchObject({ width: expect.closeTo(26.6), height: expect.closeTo(6.65), cropX: 0 });
    // Paper of a fixed size promises no whole photo, so the margins go and the photo covers the
    // sheet again.
    const shorter = exchangeFormat({ ...none, pages: [print!] }, asLong, small);
    expect(photoOf(shorter.pages[0]!)).toMatchObject({ width: 15.6, height: 10.6 });
  });

  it('allows no more prints than can be ordered, by photos or by copies', () => {
    const { project } = addPrints(none, photos, small);
    const first = [project.pages[0]!.id];
    // Three copies of the first photo and one of each other make 3 + 1 + 1 = 5, exactly the limit.
    // Four copies would make 6, which is refused with `undefined`.
    const more = withCopies(project, first, 3, small)!;
    expect(printCount(more)).toBe(5);
    expect(withCopies(project, first, 4, small)).toBeUndefined();
    // Fewer copies are always allowed, even if there are still too many.
    expect(printCount(withCopies(more, first, 2, product('10X15', { maxPage: 3 }))!)).toBe(4);
    // No room is left at 5 of 5, so the photo is handed back in `left` instead of being dropped
    // silently.
    expect(addPrints(more, [upright], small).left).toEqual([upright]);
    // Zero copies are raised to one. Prints are removed in other ways, not by their number of
    // copies.
    expect(printCount(withCopies(more, first, 0, small)!)).toBe(3);
  });

  it('turns the paper with a photo that is turned by hand, and keeps the crop', () => {
    const [print] = addPrints(none, [photos[0]!], small).project.pages;
    // The crop differs in both directions, so that exchanged or mirrored values would be noticed.
    const photo = panTo(zoomTo(photoOf(print!)!, 2), 1, 3);
    const before = { ...print!, objects: [photo] };
    // The paper follows because the turned photo is now as wide as the former one was high, 10.6.
    // A quarter turn to the left brings the upper edge to the left, so the 3 cut off above become
    // `cropX`.
    const turned = turnedWithPhoto({ ...before, objects: [turnHolder(photo, -90)] }, before);
    expect([turned.width, turned.height]).toEqual([10.6, 15.6]);
    expect(photoOf(turned)).toMatchObject({ width: 10.6, height: 15.6, cropX: 3, rotation: 270 });
    const back = turnHolder(photoOf(turned)!, 90);
    expect([back.width, back.cropX, back.cropY, back.rotation]).toEqual([15.6, expect.closeTo(1), 3, 0]);
  });

  it('turns the paper when a photo is replaced or turned', () => {
    const context = testContext('PRINT', { product: small });
    const { project } = addPrints(none, [photos[0]!], small);
    // Returns the size of the page and of its photo together, so a sheet that turns without its
    // photo fails too. The rules get the project before and after the change, since neither alone
    // tells that a photo was replaced.
    const after = (next: (photo: Photo) => Photo) => {
      const { elementId } = photoOf(project.pages[0]!)!;
      const changed = withObjects(project, [elementId], (photo) => next(photo as Photo));
      const [page] = applyRules(changed, project, context).pages;
      const { width, height } = photoOf(page!)!;
      return [page!.width, page!.height, width, height];
    };
    expect(after((photo) => fillHolder(photo, upright))).toEqual([10.6, 15.6, 10.6, 15.6]);
    expect(after((photo) => turnPicture(photo, -90))).toEqual([10.6, 15.6, 10.6, 15.6]);
    expect(after((photo) => fillHolder(photo, photos[1]!))).toEqual([15.6, 10.6, 15.6, 10.6]);
  });

  it('removes the print of a photo that never arrived', () => {
    const { project } = addPrints(none, photos, small);
    expect(withoutPrints(project, (image) => image === 'PHOTO_2').pages).toEqual([project.pages[0], project.pages[2]]);
  });

  // The columns are the page range, the minimum, the count and the result. With packages of 20 and
  // 40, 33 prints are filled up to 40, so 7 are free and 40 are paid. Without any print nothing is
  // free or paid, although 20 are lacking.
  it.each([
    ['any number', [1], 1, 7, { lacking: 0, free: 0, paid: 7 }],
    ['a package that is not full costs as much as a full one', [20, 40], 20, 33, { lacking: 0, free: 7, paid: 40 }],
    ['too few', [20, 40], 20, 3, { lacking: 17, free: 17, paid: 20 }],
    ['none', [20, 40], 20, 0, { lacking: 20, free: 0, paid: 0 }],
  ])('packages: %s', (_, pageRange, minPage, count, expected) => {
    expect(packageState(count, product('PACK', { pageRange, minPage }))).toEqual(expected);
  });
});

it('names the first format with too few prints, and what it lacks', () => {
  const pack = product('PACK', { minPage: 2, pageRange: [2, 4] });
  const album = (format: typeof pack, count: number) => ({
    project: addPrints(none, photos.slice(0, count), format).project,
    context: { product: format },
  });
  // Three prints in packages of 2 and 4 leave one free, but the minimum of 2 is reached. A package
  // that isn't full doesn't prevent an order.
  expect(lackOfPrints([album(small, 1), album(pack, 3)])).toBeUndefined();
  expect(lackOfPrints([album(small, 1), album(pack, 1)])).toMatchObject({ productCode: 'PACK', values: { value1: 2 } });
  // The order of the albums decides which one is named. An empty format gets a text with its name,
  // while one with some prints gets a text with the minimum, as in the case above.
  expect(lackOfPrints([album(small, 0), album(pack, 1)])).toMatchObject({ values: { value1: '10X15' } });
  // A card isn't sold by the print, so even an empty one lacks nothing.
  expect(lackOfPrints([album({ ...small, preview: 'CARD-SINGLE' }, 0)])).toBeUndefined();
});

describe('several formats', () => {
  // Album codes and the project IDs in `packageIds` are built alike, so that a format in the list
  // can be traced to its album.
  const album = (code: string, paper: string, names: readonly string[], related: readonly string[]): PrintAlbum => {
    const context: ProjectContext = { ...testContext('PRINT', { product: product(code) }), albumCode: `album-${code}` };
    const packageIds = related.map((each) => ({ projectId: `album-${each}`, productCode: each }));
    const pages = names.map((name) => testPage(context.product, 1, [testHolder({ currentImageName: name })]));
    return { project: { ...none, pages, photos: names, paper, packageIds }, context };
  };
  const codes = ['10X15', 'GONE', '13X18'];
  const albums = [
    album('10X15', 'MATT', ['PHOTO_1'], codes),
    album('13X18', 'GLOSS', ['PHOTO_1', 'PHOTO_2'], codes),
  ] as const;
  // Finds nothing for 'GONE', which is in the list of formats but has no album here.
  const contextOf = ({ projectId }: { projectId: string }) =>
    albums.find(({ context }) => context.albumCode === projectId)?.context;
  const joined = joinAlbums(albums[0], albums.slice(1));

  it('are one project while open, and separate albums when saved', () => {
    expect(joined.photos).toEqual(['PHOTO_1', 'PHOTO_2']);
    const parted = partAlbums(joined, contextOf);
    // The format that is no longer sold stays in the list, and its album isn't overwritten.
    expect(parted.map(({ context }) => context.albumCode)).toEqual(['album-10X15', 'album-13X18']);
    parted.forEach(({ project }, index) => {
      const { pages, paper, packageIds } = albums[index]!.project;
      expect(project).toMatchObject({ pages, paper, packageIds: packageIds! });
      // The product code tells formats apart only while they share a project. In an album of its
      // own, a page has none.
      expect(project.pages.some((page) => 'productCode' in page)).toBe(false);
    });
    expect(albumName('Norwegen', albums[1].context, false)).toBe('Norwegen_13X18');
  });

  it('are one format after the shop has replaced one of them by the other', () => {
    const [small, large] = albums;
    const replaced = { ...small, context: { ...small.context, product: large.context.product } };
    const whole = joinAlbums(replaced, [large]);
    // Unlike `contextOf`, this gives every listed format a context, even 'GONE', which is
    // therefore filtered out below. The two albums now have one product, so their 1 + 2 prints end
    // up in the first album.
    const parted = partAlbums(whole, ({ projectId }) => ({ ...replaced.context, albumCode: projectId }));
    const open = parted.filter(({ context }) => context.albumCode !== 'album-GONE');
    expect(open.map(({ project, context }) => [context.albumCode, project.pages.length])).toEqual([['album-10X15', 3]]);
  });

  it('can be added, get other paper and be removed', () => {
    const added = addFormat(joined, { projectId: 'new', productCode: '20X30' });
    expect(withPaper(added, '20X30', 'MATT').packageIds!.at(-1)).toMatchObject({ projectId: 'new', paper: 'MATT' });
    expect(removeFormat(joined, '10X15').pages).toHaveLength(2);
    // The last format loses its prints but stays in the list, so the project still has a format to
    // which photos can be added.
    const last = removeFormat(joinAlbums(album('10X15', '', ['PHOTO_1'], ['10X15'])), '10X15');
    expect([last.pages.length, last.packageIds!.length]).toEqual([0, 1]);
  });

  it('keep their album, copies and crops when changed to another size', () => {
    const square = product('SQUARE', { width: 10, height: 10 });
    const { project } = addPrints(joined, [upright], small);
    const [print] = project.pages.slice(-1);
    const cropped = withObjects(project, [photoOf(print!)!.elementId], (each) => panTo(zoomTo(each as Photo, 2), 0, 0));
    const changed = exchangeFormat(withCopies(cropped, [print!.id], 3, small)!, small, square);
    // The project ID stays while the product code changes, so the prints remain in the album they
    // came from.
    expect(changed.packageIds![0]).toMatchObject({ projectId: 'album-10X15', productCode: 'SQUARE' });
    const [last] = changed.pages.slice(-1);
    expect(last).toMatchObject({ width: 10.6, height: 10.6, quantity: 3, productCode: 'SQUARE' });
    const photo = photoOf(last!)!;
    expect(zoomOf(photo)).toBeCloseTo(2);
    // At zoom 2 the photo is about 21.2 x 31.8, and the centre of the old crop lies 15.6 / 2 = 7.8
    // from its top. Half of the new sheet is 5.3, so `cropY` becomes about 2.5, less than 31.8 /
    // 8. Centring the photo anew would give far more.
    expect([photo.cropX, photo.cropY! < photo.imageHeight! / 8]).toEqual([0, true]);
  });

  it('keep the chosen paper after a format with another one', () => {
    const papers = (...codes: string[]) =>
      codes.map((code, index) => ({ code, name: code, description: '', isDefault: !index }));
    const [both, single] = [
      { ...small, papers: papers('GLOSS', 'MATT') },
      product('SQUARE', { papers: papers('SILK') }),
    ];
    const changed = exchangeFormat(joined, both, single);
    expect(changed.packageIds![0]).toMatchObject({ productCode: 'SQUARE', paper: 'SILK' });
    // Falling back to the default would give GLOSS. MATT, chosen before the change, has to survive
    // the format that offers only SILK.
    expect(exchangeFormat(changed, single, both).packageIds![0]).toMatchObject({ paper: 'MATT' });
  });

  it('turns a print upright that an older program stored on its side', () => {
    const lying = testHolder({
      left: -2,
      top: 2,
      width: 15,
      height: 10,
      angle: 90,
      currentImageName: 'PHOTO_4',
    });
    // The holder turns about its centre at (5.5, 7), so its corner moves to (5.5 - 5, 7 - 7.5).
    // The lower edge of the picture comes to the left, where 12 - 10 - 0.5 = 1.5 are cut off, and
    // the former `cropX` of 1 is now cut off at the top.
    const crop = { imageWidth: 18, imageHeight: 12, cropX: 1, cropY: 0.5 };
    const [first] = albums;
    const old = {
      ...first,
      project: { ...first.project, pages: [{ ...first.project.pages[0]!, objects: [{ ...lying, ...crop }] }] },
    };
    expect(joinAlbums(old).pages[0]!.objects[0]).toMatchObject({
      left: 0.5,
      top: -0.5,
      width: 10,
      height: 15,
      angle: 0,
      rotation: 90,
      imageWidth: 12,
      imageHeight: 18,
      cropX: 1.5,
      cropY: 1,
    });
  });

  it('turns paper upright that an older program stored on its side below an upright photo', () => {
    // The centre (7.8, 5.3) is that of the paper lying at 15.6 x 10.6. Here paper and holder turn
    // together, so the picture keeps its rotation and crop.
    const place = { left: 2.5, top: -2.5, width: 10.6, height: 15.6, angle: 90, currentImageName: 'PHOTO_4' };
    const lying = testHolder({ ...place, imageWidth: 10.6, imageHeight: 15.9, cropY: 0.1 });
    const page = { ...albums[0].project.pages[0]!, width: 15.6, height: 10.6, objects: [lying] };
    const [print] = joinAlbums({ ...albums[0], project: { ...albums[0].project, pages: [page] } }).pages;
    const whole = { left: 0, top: 0, width: 10.6, height: 15.6 };
    expect(print).toMatchObject({ width: 10.6, height: 15.6, objects: [{ ...whole, angle: 0, cropY: 0.1 }] });
  });

  it('turns an upright photo back that an older program put into a holder on its side', () => {
    const lying = testHolder({ left: -2.5, top: 2.5, width: 15, height: 10, angle: 90, currentImageName: 'PHOTO_4' });
    // The image has the 2:3 proportions of the upright photo, yet the angle lays it on its side.
    // Upright again, it fills the 10 x 15 holder with nothing cut off.
    const photo = { ...lying, imageWidth: 15, imageHeight: 22.5, cropX: 0, cropY: 6.25 };
    const page = { ...albums[0].project.pages[0]!, objects: [photo] };
    const context = { ...albums[0].context, photo: () => upright };
    const [print] = joinAlbums({ project: { ...albums[0].project, pages: [page] }, context }).pages;
    const whole = { left: 0, top: 0, width: 10, height: 15, imageWidth: 10, imageHeight: 15 };
    expect(print!.objects[0]).toMatchObject({ ...whole, angle: 0 });

    // This sheet was stored without bleed, so joining widens it by 2 * 0.3 to 10.6. The border
    // keeps its width of 10, and the part lost at the edges is recorded separately.
    const narrow = { ...page, width: 10, height: 15, objects: [{ ...photo, stroke: '#ffffff', borderWidth: 10 }] };
    const joined = joinAlbums({ project: { ...albums[0].project, pages: [narrow] }, context }).pages[0]!;
    expect([joined, joined.objects[0]!].map(({ width }) => width)).toEqual([10.6, 10.6]);
    // After the edges are cut off, as much of the border is visible as before.
    expect(photoOf(joined)).toMatchObject({ borderWidth: 10, hiddenBorder: expect.closeTo(0.6 / POINT) });
  });
});
