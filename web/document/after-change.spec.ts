/*
 * Runs the rules on small projects and checks both what they correct and what they must leave
 * alone. The first test calls the rules one by one, so that a failure names its rule; the others
 * go through `applyRules` or a change of product. Each builds a project before and after a change,
 * because the rules tell new objects from known ones by comparing the two.
 */
import { expect, it } from 'vitest';
import { applyRules, rules, type Surroundings } from './after-change';
import { withLook } from './calendar/drawn/place-months';
import { mapObjects, mapPages, withObject } from './changes';
import { convertToProduct } from './layout/change-product';
import { LayoutIndex } from './layout/layout-index';
import { newProject } from './new-project';
import { coverTitleOf, withCoverTitle } from './pages/cover-title';
import { copyPage } from './pages/page-changes';
import { pageNames } from './pages/page-names';
import { spineTextOf } from './pages/spine';
import { fillHolder, panTo } from './placement/placement';
import { knownPreviews, productKind } from './product-traits';
import { type Photo, type Project, SPINE_TEXT, type Text } from './project';
import { testContext, testHolder, testPage, testPhoto, testProduct, testText } from './testing';
import { withTextInRoom } from './texts/make-room';
import { newCaption, newRoleText } from './texts/text-roles';

const drawnMonths = {
  first: { year: 2027, month: 0 },
  last: { year: 2027, month: 11 },
  language: 'DE',
  holidays: '',
  entries: [],
  look: { style: 'minimal' },
};

/** Everything that the rules correct when it is new on a page, as a customer may have left it afterwards. */
function leftByCustomer(project: Project, context: Surroundings): Project {
  const { product } = context;
  const isPrint = productKind(product.preview) === 'PRINT';
  const added = mapPages(project, (page) => {
    // The photo takes its width and height from the page and so covers all of it, which brings the
    // rule about borders at the edge into play.
    const whole = fillHolder(testHolder({ ...page, left: 0, top: 0, borderWidth: 20, stroke: '#ff0000' }), wide);
    // A print keeps a single photo, because its paper takes the shape of that photo.
    if (isPrint) return { ...page, objects: [whole] };
    const tilted = fillHolder(testHolder({ left: 12, top: 12, width: 5, height: 6, angle: 20 }), wide);
    const texts = [
      newRoleText('heading', { left: 0, top: 0, width: 9, height: 3 }, 'Text', product),
      newCaption(tilted, 'Text', product),
      testText('Am Meer'),
    ];
    return { ...page, objects: [whole, ...page.objects, tilted, ...texts] };
  });
  // In this first pass all added objects are new, so the rules may correct them.
  const corrected = applyRules(added, project, context);
  // Undoes some of these corrections: photos are shifted and cropped differently, and texts go to
  // the left edge in a nearly white colour.
  const changed = mapObjects(corrected, (object) => {
    if (object.elementType === 'image') return panTo({ ...object, left: object.left - 1 }, 0.1, 0.1);
    return object.elementType === 'text' ? { ...object, left: 0, fill: '#fefefe' } : object;
  });
  // In the second pass the same objects are known by their ids, so the rules for new objects no
  // longer apply to them. The result is a settled project that a further change should leave
  // alone.
  return applyRules(changed, corrected, context);
}

/**
 * The face is near the right edge, from 80 to 90 % of the width, so a crop that ignores it can
 * easily cut it off.
 */
const wide = testPhoto('PHOTO_1', { analysis: { faces: [{ left: 0.8, top: 0.1, width: 0.1, height: 0.1 }] } });

it.each([...knownPreviews, 'CANVAS'])('%s: a change leaves all other objects of the page as they are', (preview) => {
  const [cover] = testProduct(preview).covers;
  // Gives the cover a window, so that the rule about new objects in the window has an area to work
  // with.
  const covers = [{ ...cover!, editArea: { x: 5, y: 5, width: 10, height: 10 } }];
  const context: Surroundings = {
    ...testContext(preview, { product: testProduct(preview, { covers }), photo: () => wide }),
    // Each call makes the font smaller by 1, so a text that is fitted again without need no longer
    // equals its former state.
    fitText: (text) => ({ ...text, fontSize: text.fontSize - 1 }),
  };
  const calendar = productKind(preview) === 'CALENDAR' ? drawnMonths : undefined;
  const blank = newProject(context, { calendar });
  const before = leftByCustomer(calendar ? withLook(blank, calendar.look, context.product) : blank, context);
  const added = testText('Neu', { left: 15, top: 1, width: 2, height: 1 });
  // The same text, with the same id, goes on every page. Each page is therefore a changed one, and
  // none is skipped by the page rules.
  const after = mapPages(before, (page) => ({ ...page, objects: [...page.objects, added] }));
  const change = { before, context, copies: new Set<string>() };
  // Calls the rules directly instead of `applyRules`, in their real order and each on the result
  // of the one before.
  rules.reduce((project, { name, run }) => {
    const next = run({ ...change, project });
    // Leaves out the added text, which the rules may correct. Whole pages are compared, so a
    // changed page size or order of objects fails as well.
    const others = mapObjects(next, (object) => (object.elementId === added.elementId ? undefined : object));
    expect(others.pages, name).toEqual(before.pages);
    return next;
  }, after);
});

it('adds a spine text when a new product makes the spine thick enough', () => {
  const [cover] = testProduct('PHOTOBOOK').covers;
  // The spine is 0.3 wide for any number of pages from 1 to 160. This is too thin for a text, so
  // the project starts without one.
  const spineThickness = [{ minPage: 1, maxPage: 160, spineWidth: 0.3 }];
  const thin = testContext('PHOTOBOOK', {
    product: testProduct('PHOTOBOOK', { covers: [{ ...cover!, spineThickness }] }),
  });
  const context = testContext('PHOTOBOOK');
  const before = newProject(thin, { pageCount: 26 });
  // Without layouts and with a fixed random number, the conversion gives the same result in each
  // run.
  const automatic = { layouts: new LayoutIndex([]), random: () => 0 };
  const after = convertToProduct(before, thin.product, context, automatic);
  expect([before, after].map(({ pages }) => !!spineTextOf(pages[0]!))).toEqual([false, true]);
});

it('shows the faces in a newly placed photo, and keeps the crop that the customer chooses', () => {
  // The face reaches from 2 to 12 % of the height, so it is visible only if the crop starts near
  // the top.
  const faces = [{ left: 0.45, top: 0.02, width: 0.1, height: 0.1 }];
  const tall = testPhoto('PHOTO_1', { width: 2000, height: 3000, analysis: { faces } });
  const context = testContext('PHOTOBOOK', { photo: () => tall });
  const blank = newProject(context);
  const show = (photo: Photo) => ({ ...blank, pages: [testPage(context.product, 1, [photo])] });
  // The photo isn't in `blank`, so it counts as new and its crop moves up to the top edge.
  const placed = applyRules(show(fillHolder(testHolder(), tall)), blank, context);
  const [photo] = placed.pages[0]!.objects as [Photo];
  expect(photo.cropY).toBe(0);
  // Half of the hidden height: as much is cut off at the top as at the bottom.
  const middle = (photo.imageHeight! - photo.height) / 2;
  const moved = { ...placed, pages: [{ ...placed.pages[0]!, objects: [panTo(photo, 0, middle)] }] };
  // The photo is known by now, so its crop stays even though it no longer starts at the top.
  expect((applyRules(moved, placed, context).pages[0]!.objects[0] as Photo).cropY).toBe(middle);
  // The copied page has a new id, but its content equals that of a page before the change. It is
  // therefore recognised as a copy and skipped; otherwise its photo would count as new and lose
  // the chosen crop.
  const copied = applyRules(copyPage(moved, moved.pages[0]!.id, context), moved, context);
  expect(copied.pages.map(({ objects }) => (objects[0] as Photo).cropY)).toEqual([middle, middle]);
});

it('keeps a drawn month above a photo that is added to its page', () => {
  const context = testContext('WALLCALENDAR');
  // The first and last month are the same, so there is one page with a month besides the front.
  const months = { first: { year: 2027, month: 0 }, last: { year: 2027, month: 0 } };
  const calendar = { ...months, language: 'DE', holidays: '', entries: [], look: { style: 'minimal' } };
  // The rule applies only if the calendar of the project has a look, so the calendar is set here
  // explicitly.
  const before = withLook({ ...newProject(context, { calendar }), calendar }, calendar.look, context.product);
  // Later objects lie above earlier ones, so the photo starts out on top of the month.
  const come = mapPages(before, (page) => ({ ...page, objects: [...page.objects, testHolder()] }));
  const kinds = applyRules(come, before, context).pages.map(({ objects }) => objects.map((each) => each.elementType));
  expect(kinds).toEqual([['image'], ['image', 'calendar-grid']]);
});

it('moves objects off the half that is glued to the cover', () => {
  const context = testContext('PHOTOBOOK');
  const blank = newProject(context);
  const index = pageNames(blank, context.product).findIndex(({ endSheet }) => endSheet === 'left');
  const spread = blank.pages[index]!;
  const come = { ...blank, pages: blank.pages.with(index, { ...spread, objects: [testHolder({ left: 2 })] }) };
  // The photo moves from 2 to the middle of the spread, where the free right half begins.
  expect(applyRules(come, blank, context).pages[index]!.objects[0]!.left).toBeCloseTo(spread.width / 2);
});

it('gives a photo its room back when a text is deleted, and moves its caption along', () => {
  const context = testContext('PHOTOBOOK');
  const spread = newProject(context).pages[2]!;
  // The photo reaches down to 2 + 5 = 7. The text begins at 5, so making room for it cuts the
  // photo off there.
  const photo = fillHolder(testHolder({ left: 3, top: 2, width: 6, height: 5 }), testPhoto('PHOTO'));
  const text = testText('Am Meer', { left: 0, top: 5, width: 20, height: 3 });
  const titled = withTextInRoom({ ...spread, objects: [photo] }, text, 'left', context.product);
  const [small, title] = titled.objects as [Photo, Text];
  const caption = newCaption(small, 'Text', context.product);
  const before = { ...newProject(context), pages: [{ ...titled, objects: [small, caption, title] }] };
  // Only the title is missing, which is the change that gives the photo its room back.
  const after = { ...before, pages: [{ ...titled, objects: [small, caption] }] };
  // Bottom edges of the photo and its caption, in this order. Both end at 7 again, so the caption
  // has moved with the photo.
  const bottoms = applyRules(after, before, context).pages[0]!.objects.map(({ top, height }) => top + height);
  expect([small.top + small.height, ...bottoms]).toEqual([5, 7, 7]);
});

it('the text of a spine returns as the customer left it, with a title corrected in the meantime', () => {
  const [cover] = testProduct('PHOTOBOOK').covers;
  const covers = [1, 0.6, 0.3].map((spineWidth) => ({
    ...cover!,
    code: `${spineWidth}`,
    spineThickness: [{ minPage: 1, maxPage: 160, spineWidth }],
  }));
  const context = testContext('PHOTOBOOK', { product: testProduct('PHOTOBOOK', { covers }) });
  const titled = withCoverTitle(newProject(context, { cover: '1' }), 'Norwegen 2026', true, context);
  // Turns and enlarges the text by hand, so that a newly made spine text could be told from the
  // one that returns.
  const turned = mapObjects(titled, (object) =>
    object.name === SPINE_TEXT ? { ...(object as Text), angle: 270, fontSize: 24 } : object,
  );
  // Another cover code changes what the first rule compares, so the cover and its spine are fitted
  // again.
  const withCover = (project: Project, cover: string) => applyRules({ ...project, cover }, project, context);
  // Goes down in two steps, from 1 over 0.6 to 0.3, where the spine has no text any more.
  const thin = withCover(withCover(turned, '0.6'), '0.3');
  const { elementId } = coverTitleOf(thin.pages[0]!)!;
  const corrected = withObject<Text>(thin, elementId, (title) => ({ ...title, text: 'Norwegen 2027' }));
  // The title is corrected while there is no spine text. The text that comes back must have the
  // new words, but the old angle and size.
  const [without, back] = [thin, withCover(applyRules(corrected, thin, context), '1')];
  expect([without, back].map(({ pages }) => spineTextOf(pages[0]!))).toEqual([
    undefined,
    expect.objectContaining({ text: 'Norwegen 2027', angle: 270, fontSize: 24 }),
  ]);
});

it('writes a corrected title on the spine, letter by letter, if both said the same', () => {
  const context = testContext('PHOTOBOOK');
  const blank = newProject(context);
  const titled = withCoverTitle(blank, 'Our Year', true, context);
  const write = (project: Project, text: string) =>
    mapObjects(project, (object) => (object === coverTitleOf(project.pages[0]!) ? { ...object, text } : object));
  const spineAfter = (begun: Project) => {
    // Each letter is a change of its own, but `begun` stays the project before the first one.
    // Clearing the title makes it equal to an empty spine for a moment; compared with the previous
    // letter only, that spine would then wrongly follow.
    const typed = ['', 'H', 'Hi'].reduce(
      (project, text) => applyRules(write(project, text), project, { ...context, begun }),
      begun,
    );
    return spineTextOf(typed.pages[0]!)!.text;
  };
  // Title and spine both said "Our Year" at the start, so the spine follows. In the second project
  // the spine was empty from the start and stays so.
  expect(spineAfter(titled)).toBe('Hi');
  expect(spineAfter(withCoverTitle(blank, 'Our Year', false, context))).toBe('');
});
