/*
 * Creates blank projects for several products and checks the kinds of their pages and the width of
 * the first, then follows a spine text while the book gets thinner and thick again.
 */
import { describe, expect, it } from 'vitest';
import { newProject } from './new-project';
import { fitSpineText } from './pages/spine';
import { type CalendarRange, SPINE_TEXT, type Text } from './project';
import { testContext, testProduct } from './testing';

describe('a new project', () => {
  // Both ends count, so January to December gives 12 pages after the front.
  const calendar = { first: { year: 2027, month: 0 }, last: { year: 2027, month: 11 } } as CalendarRange;
  it.each([
    ['PHOTOBOOK', {}, ['cover', ...Array<string>(13).fill('spread')], 46.9],
    ['SOFTBOOK', { pageCount: 62 }, ['cover', ...Array<string>(31).fill('spread')], 47.6],
    ['WALLCALENDAR', { calendar }, ['cover', ...Array<string>(12).fill('page')], 21.6],
    ['CANVAS', { pageCount: 1 }, ['page'], 21.6],
  ])('%s has all its pages', (preview, choice, kinds, width) => {
    const { pages } = newProject(testContext(preview), choice);
    expect(pages.map(({ kind }) => kind)).toEqual(kinds);
    expect(pages[0]!.width).toBeCloseTo(width);
  });

  it('has a text on its spine while there is room, and keeps words and colour without it', () => {
    // Up to 30 pages the spine is too narrow for a text; the 40 pages below get one.
    const thin = { minPage: 1, maxPage: 30, spineWidth: 0.3 };
    const [cover] = testProduct('PHOTOBOOK').covers;
    const covers = [{ ...cover!, spineThickness: [thin, { minPage: 31, maxPage: 99, spineWidth: 1 }] }];
    const context = testContext('PHOTOBOOK', { product: testProduct('PHOTOBOOK', { covers }) });
    const thick = newProject(context, { pageCount: 40 });
    const [page] = thick.pages;
    const [text] = page!.objects as [Text];
    expect(text).toMatchObject({ name: SPINE_TEXT, angle: 90, height: 1, fontSize: 28, pt: 'Text' });
    const red = { ...page!, objects: [{ ...text, text: 'Norwegen', boxFill: '#ff0000' }] };
    // Nine spreads remain beside the cover, few enough for the thin spine: the text goes, and its
    // fill stays as the cover's spineColor.
    const thinner = fitSpineText({ ...thick, pages: [red, ...thick.pages.slice(1, 10)] }, context);
    expect(thinner.pages[0]).toMatchObject({ objects: [], spineColor: '#ff0000' });
    const again = fitSpineText({ ...thinner, pages: [thinner.pages[0]!, ...thick.pages.slice(1)] }, context);
    // toEqual treats undefined fields as absent, so the kept values have to be cleared once the
    // text is back.
    expect(again.pages[0]).toEqual({ ...red, spineColor: undefined, spineText: undefined });
  });
});
