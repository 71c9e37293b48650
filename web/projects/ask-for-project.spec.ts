/*
 * Opens projects through an imitated shop and compares the product that comes back with the one in
 * the address. The first test covers the choice between the stored product and the requested one,
 * the second a print format that has ended.
 */
import { expect, it } from 'vitest';
import type { DataService } from '#web/api/data-service';
import { askForFormat, askForProject } from './ask-for-project';

const pages = '<template/>';

it.each([
  { name: 'another product than the project has now', stored: 'A4', xml: pages, opened: 'A4' },
  { name: 'the successor of its product', stored: 'MINI', xml: pages, opened: 'A5' },
  { name: 'a product for a project without pages', stored: 'A4', xml: 'test', opened: 'A5' },
  { name: 'the product of a new copy', stored: 'A4', xml: pages, isConversion: true, opened: 'A5' },
])('opens a project for the right product if its address names $name', async ({ stored, xml, opened, ...asked }) => {
  const answers: Partial<Record<keyof DataService, (request: { productCode: string }) => object>> = {
    // Echoes the requested code, so the product in the result tells which of the requests was
    // used.
    getEditorProductDetail: ({ productCode }) => ({ data: [{ productCode }] }),
    getMyProjectDetail: () => ({ data: { ProductCode: stored } }),
    // With MINI stored, the successor equals the A5 of the address, which is kept. With A4 stored
    // there is none, so A4 wins unless the project has no pages or is being converted.
    getMyProjectList: () => ({ data: [{ albumCode: 'A', conversionProduct: stored === 'MINI' ? 'A5' : '' }] }),
    getProjectXml: () => ({ text: xml }),
  };
  // Requests without an entry above, such as `showeditor`, succeed without data.
  const answer = (name: keyof DataService) => async (request: { productCode: string }) => ({
    success: true,
    ...answers[name]?.(request),
  });
  const shop = new Proxy({} as DataService, { get: (_, name) => answer(name as keyof DataService) });
  const found = await askForProject(shop, { albumCode: 'A', productCode: 'A5', isConversion: asked.isConversion });
  expect(found).toMatchObject({ product: { productCode: opened } });
});

it('leaves out a print format that was replaced, if the shop names no successor for its album', async () => {
  // The successor belongs to album A, but B is asked for. The requests that open a project are
  // left out, because the answer must be found before them.
  const shop = {
    getProductDetail: async () => ({ success: true, data: [{ status: 'Notavailable' }] }),
    getMyProjectList: async () => ({ success: true, data: [{ albumCode: 'A', conversionProduct: '13X18' }] }),
  } as unknown as DataService;
  expect(await askForFormat(shop, { albumCode: 'B', productCode: '10X15' })).toBe('no-product');
});
