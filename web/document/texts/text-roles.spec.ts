/*
 * Checks where texts with a role land on a page, how photos give way to them and get their room
 * back, and what other pages receive when a text is copied to all of them. Each test builds a
 * small project from lists of page objects, passes it through the layout or copying functions and
 * compares positions in centimetres. A photo book spread here measures 42.6 by 21.6 with a bleed
 * of 0.3 on its outer edges, so the fold lies at 21.3. Results of one step are often fed into the
 * next, as with a page that already has a text.
 */
import { describe, expect, it } from 'vitest';
import type { LayoutElement } from '#web/api/records/layout';
import { applyRules } from '../after-change';
import { withObjects } from '../changes';
import { layOutSide } from '../layout/add-photos';
import { addRoleText } from '../layout/add-role-text';
import { type Layout, LayoutIndex } from '../layout/layout-index';
import { contentOf, type Place } from '../layout/page-side';
import { withRoomOfTexts } from '../layout/text-room';
import type { Page, Photo, Project, Text } from '../project';
import { newMonthGrid } from '../templates';
import { testContext, testHolder, testProduct, testProject, testText } from '../testing';
import { withRoomRestored } from './make-room';
import { newCaption, newRoleText } from './text-roles';
import { toAllPages } from './to-all-pages';

const product = testProduct('PHOTOBOOK');
/** A layout with portrait or landscape slots side by side, across the whole page including its bleed. */
function layout(code: string): Layout {
  const elements = code.split('').map((letter, index, { length }): LayoutElement => {
    // Slots share the 21.6 of a page with bleed evenly, so "PPL" gives three slots 7.2 wide at 0,
    // 7.2 and 14.4. Letters other than L get the full height.
    const [w, h] = letter === 'L' ? [21.6 / length, 5] : [21.6 / length, 21.6];
    return { type: 'image', x: index * w, y: 0, w, h, r: 0, zIndex: 1 };
  });
  // Splitting yields one part more than there are letters L: "PPL" becomes "PP" and an empty part,
  // so one landscape slot and two portrait slots.
  const lCounter = code.split('L').length - 1;
  return {
    ID: code,
    layoutType: 'page',
    lCounter,
    pCounter: code.length - lCounter,
    photoCount: code.length,
    textCount: 0,
    isDefault: true,
    isUniversal: false,
    elements,
    page: { w: 21, h: 21, b: 0.3, s: 0 } as Layout['page'],
  };
}
/**
 * The constant in place of a random number keeps the outcome the same on each run.
 */
const automatic = { layouts: new LayoutIndex(['P', 'PL', 'PPL'].map(layout)), random: () => 0 };
const photo = testHolder({ currentImageName: 'PHOTO_1', imageWidth: 4, imageHeight: 6, left: 25 });

/**
 * The objects go on the third page of the project, which the returned place points to. Tests
 * spread this place and replace `page` or `side` to start from another state.
 */
function right(objects: Page['objects']): Place {
  const project = testProject(product, [], [], objects, []);
  return { project, product, page: project.pages[2]!, side: 'right' };
}
/**
 * The cast hides that `addRoleText` can also return a message such as
 * "heading_text_already_added", which some tests compare with directly.
 */
const add = (place: Place, role: 'heading' | 'footer' | 'body') => addRoleText(place, role, 'Text', automatic) as Page;
const texts = ({ objects }: Page) => objects.filter((object): object is Text => object.elementType === 'text');

it('puts a footer above the months of its page', () => {
  const calendar = testProduct('WALLCALENDAR');
  const month = newMonthGrid('', { left: 1, top: 14, width: 19, height: 6.5 });
  const project = testProject(calendar, [], [month]);
  const added = addRoleText(
    { project, product: calendar, page: project.pages[1]!, side: 'left' },
    'footer',
    '',
    automatic,
  );
  // The months start at 14, and the footer is 2 high, so it has to start at 12 to end right above
  // them.
  expect(texts(added as Page)).toMatchObject([{ top: 12, height: 2 }]);
});

describe('texts with a fixed place', () => {
  it('a photo across the fold stays there, and makes room for a heading or a body text', () => {
    const wide = { ...photo, left: 0, top: 0, width: 42.6, height: 21.6 };
    const [there] = add(right([wide]), 'heading').objects;
    // The heading takes the upper 3 cm, bleed included. The photo moves down by that much but
    // still spans both pages.
    expect(there).toMatchObject({ left: 0, top: 3, width: 42.6 });
    const [photoAbove, text] = add(right([wide]), 'body').objects;
    expect(photoAbove).toMatchObject({ left: 0, top: 0, width: 42.6 });
    // The photo starts at 0, so its height equals the top of the text when the two meet without a
    // gap or an overlap.
    expect(photoAbove!.height).toBeCloseTo(text!.top);
  });

  it.each(['left', 'right'] as const)('a photo behind others stays there when the %s page gets a body text', (side) => {
    const ground = { ...photo, left: 0, top: 0, width: 42.6, height: 21.6 };
    const others = [3, 25].map((left) => testHolder({ currentImageName: `PHOTO_${left}`, left, top: 5 }));
    // `toBe` demands the very same object, so even an equal copy of the photo in the background
    // would fail. The other two photos lie one on each side of the fold, so both sides have
    // something to lay out.
    expect(add({ ...right([ground, ...others]), side }, 'body').objects[0]).toBe(ground);
  });

  it('puts a heading at the top of its side, and photos make room', () => {
    const page = add(right([photo]), 'heading');
    expect(texts(page)).toMatchObject([{ left: 22.3, top: 0.6, height: 2.4 }]);
    // The heading ends at 0.6 + 2.4 = 3, and the photo begins exactly there.
    expect(contentOf({ page, side: 'right', product }).photos[0]!.top).toBeCloseTo(3);
    // The page that already has its heading goes in as the page of the place. The result is then a
    // message instead of a page.
    expect(add({ ...right([]), page }, 'heading')).toBe('heading_text_already_added');
  });

  it.each(['heading', 'body'] as const)('photos get their room back from a deleted %s', (role) => {
    const place = right([photo]);
    const page = add(place, role);
    const bare = { ...page, objects: page.objects.filter(({ elementType }) => elementType !== 'text') };
    // Makes sure that the text did change the size of the photo. Otherwise the next check would
    // pass without anything being restored.
    expect(bare.objects[0]).not.toMatchObject({ width: photo.width, height: photo.height });
    // The deleted text is missing from the first page, so the page before the deletion is passed
    // as well.
    expect(withRoomRestored(bare, page).objects).toEqual([photo]);
  });

  it('photos fill the room of a deleted heading that came with the design, unless they were moved', () => {
    const { project, page: bare } = right([photo]);
    // This heading is built directly instead of through `addRoleText`, so no earlier, larger photo
    // is on record for it. The room has to be filled by comparing the project before and after.
    const heading = newRoleText('heading', { left: 23, top: 0.6, width: 19, height: 2.4 }, 'Text', product);
    const titled = layOutSide(right([photo, heading]), automatic);
    const heightWithout = (page: Page) => {
      const [left] = page.objects.filter(({ elementType }) => elementType === 'image');
      // Makes two projects that differ in their second page: one with the heading, one with
      // nothing but the photo left over.
      const [before, after] = [page, { ...page, objects: [left!] }].map((each) => ({
        ...project,
        pages: [bare, each],
      }));
      return withRoomOfTexts(after!, before!, product, automatic).pages[1]!.objects[0]!.height;
    };
    // Without the heading the photo reaches over the full 21.6 again.
    expect(heightWithout(titled)).toBeCloseTo(21.6);
    const moved = { ...titled, objects: titled.objects.map((each) => ({ ...each, left: each.left + 1 })) };
    // One centimetre sideways is enough for the photo to count as moved. It then keeps its 21.6 -
    // 3 = 18.6.
    expect(heightWithout(moved)).toBeCloseTo(18.6);
  });

  it('keeps photos off a footer that the product moves inwards', () => {
    const footer = newRoleText('footer', { left: 23, top: 18, width: 17, height: 1 }, 'Text', product);
    const page = layOutSide(right([photo, footer]), automatic);
    const [{ top, height }] = contentOf({ page, side: 'right', product }).photos as [Photo];
    // A footer usually keeps 2 + 0.3 = 2.3 free at the bottom. This one starts at 18 and so needs
    // 21.6 - 18 = 3.6, the larger value, which `bandsOf` uses.
    expect(top + height).toBeCloseTo(18);
  });

  it('gives a body text the place of a photo, even while the text is empty', () => {
    const page = add(right([photo]), 'body');
    const [holder] = contentOf({ page, side: 'right', product }).photos;
    // The text begins where the photo ends, so they stand side by side.
    expect(texts(page)[0]!.left).toBeCloseTo(holder!.left + holder!.width);
    const second = add({ ...right([]), page }, 'body');
    expect(texts(second)).toHaveLength(2);
    // Two body texts are the limit for a side. The third attempt returns a message and no page.
    expect(add({ ...right([]), page: second }, 'body')).toBe('two_text_already_added');
  });

  it('keeps body texts off the trim edges when photos are laid out again', () => {
    const place = right([photo]);
    const page = layOutSide({ ...place, page: add(place, 'body') }, automatic);
    const [{ left, top, width }] = texts(page) as [Text];
    // The trim edges lie at 0.3 and 42.3. The text stays 0.3 below the upper one and ends 1 cm
    // before the right one.
    expect([top, left + width]).toEqual([expect.closeTo(0.6), expect.closeTo(41.3)]);
  });

  it('leaves a page as it is when one of its two body texts is deleted', () => {
    const { project, page: bare } = right([photo]);
    const titled = add({ ...right([]), page: add(right([photo]), 'body') }, 'body');
    // Once the project is stored, the texts no longer know what made room for them.
    const stored = titled.objects.map((each) => ({ ...each, shiftedImages: undefined }) as Page['objects'][number]);
    const [before, after] = [stored, stored.slice(0, -1)].map((objects) => ({
      ...project,
      pages: [bare, { ...titled, objects }],
    }));
    // Comparing by identity shows that the page was passed through, not laid out again with the
    // same result.
    expect(withRoomOfTexts(after!, before!, product, automatic).pages[1]).toBe(after!.pages[1]);
  });
});

describe('copying a text to all pages', () => {
  const retro = testProduct('RETRO');
  const source = testText('Oslo', { fill: '#ff0000', fontSize: 30, boxFill: 'transparent' });
  const project = testProject(retro, [source], [testText('Bergen', { fontSize: 9 })], []);
  // The two lists are what a page with a text and a page without one show afterwards. Words bring
  // their font size along but leave the colour, so "Bergen" turns into a black "Oslo" in size 30.
  // The readable colour is used for a new copy when words alone are shared; with the style, the
  // source's red wins.
  it.each([
    ['text_only', ['Oslo', '#000000', 30], ['Oslo', '#ffffff', 30]],
    ['style_only', ['Bergen', '#ff0000', 30], undefined],
    ['text_style', ['Oslo', '#ff0000', 30], ['Oslo', '#ff0000', 30]],
  ] as const)('applies the option %s', (share, written, bare) => {
    const pages = toAllPages(project, source.elementId, share, retro, automatic, () => '#ffffff').pages.slice(1);
    const looks = pages.map((page) => texts(page).map(({ text, fill, fontSize }) => [text, fill, fontSize])[0]);
    expect(looks).toEqual([written, bare]);
  });

  it('gives all captions the same look, also those beside it', () => {
    const photos = [2, 9, 25, 33].map((left) => testHolder({ currentImageName: 'PHOTO_1', left }));
    const captions = photos.map((each) => newCaption(each, 'Text', product));
    // The first caption has size 36 and the others 16, so a caption that was skipped would show up
    // by its size.
    const [first, ...others] = captions.map((text, at) => ({ ...text, text: `${at}`, fontSize: at ? 16 : 36 }));
    const project = testProject(product, [], [...photos, first!, ...others], [...photos, ...others], []);
    const { pages } = toAllPages(project, first!.elementId, 'style_only', product, automatic);
    const shown = pages.map((page) => texts(page).map(({ text, fontSize }) => [text, fontSize]));
    const alike = others.map(({ text }) => [text, 36]);
    // The words stay different while the size becomes 36. Pages without captions get none, because
    // sharing the look adds no texts.
    expect(shown).toEqual([[], [['0', 36], ...alike], alike, []]);
  });

  it('keeps the distance of photos when the text is copied again', () => {
    const context = testContext('PHOTOBOOK');
    const footer = testText('Oslo', { textType: 'footer', boxFill: 'transparent', top: 10, height: 2 });
    // `applyRules` gets the project before and after the copy, so the photos are checked after the
    // rules have run on the change.
    const shared = (before: Project) =>
      applyRules(toAllPages(before, footer.elementId, 'text_style', context.product, automatic), before, context);
    const once = shared(testProject(context.product, [], [], [footer], [testHolder({ height: 12 })], []));
    for (const { pages } of [once, shared(once)]) {
      // The photo ends at 3 + 7 = 10, where the footer starts. The second round must find the same
      // numbers instead of shrinking the photo once more.
      expect(pages[3]!.objects[0]).toMatchObject({ top: 3, height: 7 });
      // Only one half of the first and last spread is printed.
      expect(pages.map((page) => texts(page).length)).toEqual([0, 1, 2, 2, 1]);
      // The copy moves to the facing page by half the spread less the bleed: 21.3 - 0.3 = 21.
      expect(pages[1]!.objects).toMatchObject([{ left: footer.left + 21 }]);
    }
  });

  it('puts a caption on the largest photo of each page', () => {
    const caption = newCaption(photo, 'Text', product);
    const small = testHolder({ currentImageName: 'PHOTO_2', left: 33, width: 2 });
    const project = testProject(product, [], [photo, caption], [photo], [small, photo], []);
    const { pages } = toAllPages(project, caption.elementId, 'text_style', product, automatic);
    // On the last of these pages the small photo comes first in the list, so the order of objects
    // must not decide. The area does.
    for (const page of pages.slice(2, 4)) expect(texts(page)).toMatchObject([{ left: photo.left, width: photo.width }]);
  });

  it('keeps the position of a body text among the photos', () => {
    const [source, other] = [3, 12].map((top) => testText(`${top}`, { textType: 'body', boxFill: 'transparent', top }));
    const project = testProject(product, [], [source!], [other!]);
    const { pages } = toAllPages(project, source!.elementId, 'text_style', product, automatic);
    // The words come from the source at 3, but the text keeps the top of 12 that it had on its own
    // page.
    expect(texts(pages[2]!)).toMatchObject([{ text: '3', top: 12 }]);
  });

  // In the first case the photo ends at 30.3, left of the text at 31, so neither moves. In the
  // second it fills the side and gives up its lower part from 19.3 on.
  it.each([
    ['where there is room', { left: 21.3, top: 0, width: 9, height: 21.6 }, { left: 31, top: 0.6 }, 21.6],
    ['below a photo', { left: 21.3, top: 0, width: 21.3, height: 21.6 }, { left: 22.3, top: 19.3 }, 19.3],
    // The photo and the text share the page in a new layout.
    ['beside a photo at the foot', { left: 21.3, top: 18.6, width: 21.3, height: 3 }, { top: 0.6 }, 21.6],
  ])('puts a body text on the other pages: %s', (_, box, expected, height) => {
    const source = testText('Oslo', { textType: 'body', boxFill: 'transparent', left: 31, top: 0.6, height: 20 });
    const project = testProject(product, [], [source], [{ ...photo, ...box }], []);
    const page = toAllPages(project, source.elementId, 'text_style', product, automatic).pages[2]!;
    // The left half of the spread can get a copy too. The expected values belong to the right
    // half, whose copy is last.
    expect(texts(page).at(-1)).toMatchObject(expected);
    expect(contentOf({ page, side: 'right', product }).photos[0]!.height).toBeCloseTo(height);
  });

  it('moves a body text at the foot up for a footer', () => {
    const words = { textType: 'body', boxFill: 'transparent', left: 25, top: 19.3, height: 2 };
    const page = add(right([{ ...photo, top: 0, height: 19.3 }, testText('Oslo', words)]), 'footer');
    // Sorted from the bottom up, so the footer comes first whatever the order on the page.
    const [footer, body] = texts(page).toSorted((one, other) => other.top - one.top) as [Text, Text];
    expect([body.text, body.top + body.height <= footer.top]).toEqual(['Oslo', true]);
    expect(contentOf({ page, side: 'right', product }).photos[0]!.height).toBeCloseTo(body.top);
  });

  // The box reaches down to 21 and into the room of the footer, but its single line of words ends
  // far above. The words count here, not the box.
  it('leaves a body text in its place if its words are clear of a footer', () => {
    const words = testText('Oslo', { textType: 'body', boxFill: 'transparent', left: 25, top: 9, height: 12 });
    const page = add(right([{ ...photo, top: 0, height: 8 }, words]), 'footer');
    expect(page.objects.slice(0, 2)).toEqual([{ ...photo, top: 0, height: 8 }, words]);
  });

  it('gives a body text more room on the other pages when it was written again', () => {
    const source = testText('Oslo', { textType: 'body', boxFill: 'transparent', left: 25, top: 0.6, height: 20 });
    const project = testProject(
      product,
      [],
      [source],
      [{ ...photo, left: 21.3, top: 0, width: 21.3, height: 21.6 }],
      [],
    );
    const shared = (before: Project) =>
      toAllPages(before, source.elementId, 'text_style', product, automatic).pages[2]!.objects;
    const once = toAllPages(project, source.elementId, 'text_style', product, automatic);
    // Six lines no longer fit the box made for one word. `toAllPages` measures the words and looks
    // for a new place when they need more height than the former box has.
    const longer = { ...source, text: 'Oslo\n'.repeat(6) };
    const again = withObjects(once, [source.elementId], () => longer);
    const copy = (objects: Page['objects']) => objects.findLast(({ elementType }) => elementType === 'text')!;
    expect(copy(shared(again)).height).toBeGreaterThan(2 * copy(once.pages[2]!.objects).height);
  });

  it('leaves the title of the cover and body texts alone when a heading is copied', () => {
    const book = testProduct('PHOTOBOOK');
    const heading = testText('Oslo', { textType: 'heading', boxFill: 'transparent', left: 25 });
    const body = testText('Bergen', { textType: 'body', boxFill: 'transparent' });
    const pages = toAllPages(
      testProject(book, [testText('Norwegen')], [heading], [body]),
      heading.elementId,
      'text_style',
      book,
      automatic,
    ).pages;
    // The cover is of another kind and has no heading, so it gets no copy. The last page has no
    // heading either, but is of the same kind as the source's page and gets one beside its body
    // text.
    expect(pages.map((page) => texts(page).map(({ text }) => text))).toEqual([
      ['Norwegen'],
      ['Oslo'],
      ['Bergen', 'Oslo'],
    ]);
  });
});
