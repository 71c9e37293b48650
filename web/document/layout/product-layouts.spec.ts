/*
 * Checks which layout group supplies the layouts for pages and fronts, and which region they are
 * fitted into. A fake shop builds each layout's ID from the requested group code, so the IDs in
 * the result reveal which groups `layoutsOf` asked for and kept.
 */
import { expect, it } from 'vitest';
import { testProduct } from '../testing';
import { layoutsOf } from './product-layouts';

const page = { w: 20, h: 20, b: 0, s: 0 };
const image = { type: 'image', x: 0, y: 0, w: 20, h: 20 };
/** Each layout group has one layout for pages and one for the front, named after the group. */
const shop = {
  getLayout: ({ groupCode }: { groupCode: string }) =>
    Promise.resolve({
      success: true,
      data: ['page', 'softcover-front'].map((layoutType) => ({
        ...{ ID: `${groupCode} ${layoutType}`, layoutType, layoutCode: 'L', status: 'Active' },
        ...{ isDefault: 'Yes', isUniversal: 'No', pagePosition: '', sequence: '1', groupCode },
      })),
    }),
  // No element is a `Grid`, so layouts loaded for a photo area always get its region.
  getMultiLayoutJson: ({ ids }: { ids: string }) =>
    Promise.resolve({
      success: true,
      data: ids.split(',').map((ID) => ({ ID, json: JSON.stringify({ page, elements: [image] }) })),
    }),
} as unknown as Parameters<typeof layoutsOf>[0];

const canvas = testProduct('CANVAS', {
  ...{ width: 60, height: 40, minPage: 1, layoutGroupCode: 'WIDE' },
  settings: { isOrientationAllowed: true, addLayoutGroupCode: 'HIGH' },
});
const whole = { x: 0, y: 0, w: 100, h: 100 };
/**
 * Areas are percentages of the 20 × 30 page: 60% of the height gives the pages 18, and the front
 * starts at 3 and is 24 high. `photoAreas` merges the two list entries into one object.
 */
const calendar = testProduct('WALLCALENDAR', {
  ...{ width: 20, height: 30, bleed: 0, layoutGroupCode: 'OWN' },
  settings: {
    layoutInfo: [
      {
        layout_area: [
          { page: { ...whole, h: 60, layoutGroupCode: 'BESIDE' } },
          { cover: { ...whole, y: 10, h: 80, layoutGroupCode: 'FRONT' } },
        ],
      },
    ],
  },
});
/**
 * `layoutsOf` only checks that a look is present, not which style it has.
 */
const drawn = { look: { style: 'classic-box' } };

it.each([
  ['a picture in its original orientation', canvas, { orientation: 'landscape' }, ['WIDE page'], []],
  ['a turned picture', canvas, { orientation: 'portrait' }, ['HIGH page'], []],
  ['a calendar with drawn months', calendar, { orientation: 'portrait', calendar: drawn }, ['BESIDE page'], [0, 18]],
  ['a calendar with the months of a template', calendar, { orientation: 'portrait' }, ['OWN page'], []],
] as const)('finds the layouts for the photo area of %s', async (_, product, project, pages, area) => {
  const { all } = await layoutsOf(shop, product, project);
  const ofPages = all.filter(({ layoutType }) => layoutType === 'page');
  expect(ofPages.map(({ ID }) => ID)).toEqual(pages);
  // Layouts without a region add nothing here, so an empty list means that they use the whole
  // page.
  expect(ofPages.flatMap((layout) => (layout.page.region ? [layout.page.region.y, layout.page.region.h] : []))).toEqual(
    area,
  );
  const fronts = all.filter(({ layoutType }) => layoutType !== 'page');
  // The front's area applies whether or not the months are drawn, so both calendar cases expect
  // it.
  if (product === calendar)
    expect(fronts).toMatchObject([{ ID: 'FRONT softcover-front', page: { region: { y: 3, h: 24 } } }]);
});
