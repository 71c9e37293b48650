import { expect, it } from 'vitest';
import { applyRules } from './after-change';
import { withLook } from './calendar/drawn/place-months';
import { mapPages } from './changes';
import { convertToProduct } from './layout/change-product';
import { LayoutIndex } from './layout/layout-index';
import { newProject } from './new-project';
import { copyPage } from './pages/page-changes';
import { pageNames } from './pages/page-names';
import { spineTextOf } from './pages/spine';
import { fillHolder, panTo } from './placement/placement';
import type { Photo } from './project';
import { testContext, testHolder, testPage, testPhoto, testProduct, testText } from './testing';
import { withTextInRoom } from './texts/make-room';

it('adds a spine text when a new product makes the spine thick enough', () => {
  const [cover] = testProduct('PHOTOBOOK').covers;
  const spineThickness = [{ minPage: 1, maxPage: 160, spineWidth: 0.3 }];
  const thin = testContext('PHOTOBOOK', {
    product: testProduct('PHOTOBOOK', { covers: [{ ...cover!, spineThickness }] }),
  });
  const context = testContext('PHOTOBOOK');
  const before = newProject(thin, { pageCount: 26 });
  const automatic = { layouts: new LayoutIndex([]), random: () => 0 };
  const after = convertToProduct(before, thin.product, context, automatic);
  expect([before, after].map(({ pages }) => !!spineTextOf(pages[0]!))).toEqual([false, true]);
});

it('shows the faces in a newly placed photo, and keeps the crop that the customer chooses', () => {
  const faces = [{ left: 0.45, top: 0.02, width: 0.1, height: 0.1 }];
  const tall = testPhoto('PHOTO_1', { width: 2000, height: 3000, analysis: { faces } });
  const context = testContext('PHOTOBOOK', { photo: () => tall });
  const blank = newProject(context);
  const show = (photo: Photo) => ({ ...blank, pages: [testPage(context.product, 1, [photo])] });
  const placed = applyRules(show(fillHolder(testHolder(), tall)), blank, context);
  const [photo] = placed.pages[0]!.objects as [Photo];
  expect(photo.cropY).toBe(0);
  const middle = (photo.imageHeight! - photo.height) / 2;
  const moved = { ...placed, pages: [{ ...placed.pages[0]!, objects: [panTo(photo, 0, middle)] }] };
  expect((applyRules(moved, placed, context).pages[0]!.objects[0] as Photo).cropY).toBe(middle);
  const copied = applyRules(copyPage(moved, moved.pages[0]!.id, context), moved, context);
  expect(copied.pages.map(({ objects }) => (objects[0] as Photo).cropY)).toEqual([middle, middle]);
});

it('keeps a drawn month above a photo that is added to its page', () => {
  const context = testContext('WALLCALENDAR');
  const months = { first: { year: 2027, month: 0 }, last: { year: 2027, month: 0 } };
  const calendar = { ...months, language: 'DE', holidays: '', entries: [], look: { style: 'minimal' } };
  const before = withLook({ ...newProject(context, { calendar }), calendar }, calendar.look, context.product);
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
  expect(applyRules(come, blank, context).pages[index]!.objects[0]!.left).toBeCloseTo(spread.width / 2);
});

it('gives photos their room back when a text is deleted', () => {
  const context = testContext('PHOTOBOOK');
  const spread = newProject(context).pages[2]!;
  const photo = fillHolder(testHolder({ left: 3, top: 2, width: 6, height: 5 }), testPhoto('PHOTO'));
  const text = testText('Am Meer', { left: 0, top: 1, width: 20, height: 3 });
  const titled = withTextInRoom({ ...spread, objects: [photo] }, text, 'left', context.product);
  const before = { ...newProject(context), pages: [titled] };
  const after = { ...before, pages: [{ ...titled, objects: titled.objects.slice(0, 1) }] };
  expect(applyRules(after, before, context).pages[0]!.objects[0]).toMatchObject({ top: 2, height: 5 });
});
