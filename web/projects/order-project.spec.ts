import { expect, it, vi } from 'vitest';
import type { DataService } from '#web/api/data-service';
import type { Project } from '#web/document/project';
import { testContext, testHolder, testPage, testProduct } from '#web/document/testing';
import { photosNotThere } from './missing-photos';
import { orderOpened, orderProject } from './order-project';

const product = testProduct('PRINT', { minPage: 2, pageRange: [2, 4] });
const prints = (count: number, missingPhotos: readonly string[] = []) => {
  const pages = Array.from({ length: count }, () => testPage(product, 1, [testHolder({ currentImageName: 'PHOTO' })]));
  const project: Project = { pages, photos: ['PHOTO'], orientation: 'landscape' };
  return { project, context: testContext('PRINT', { product }), missingPhotos };
};

it.each([
  ['as many prints as a pack has', prints(2), true, 0],
  ['too few prints', prints(1), false, 0],
  ['missing photos that the customer waits for', prints(2, ['Strand.jpg']), false, 1],
])('orders from the list: %s', async (_, album, isInCart, questions) => {
  const addToCart = vi.fn(async () => ({ success: true }));
  const ask = vi.fn(async () => undefined);
  const shop = { addToCart, getProductDetail: async () => ({ success: false }) } as unknown as DataService;
  expect(await orderOpened(shop, ask, [album])).toMatchObject({ isInCart });
  expect([addToCart.mock.calls.length, ask.mock.calls.length]).toEqual([Number(isInCart), questions]);
});

it('orders a book with the chosen cover and paper', async () => {
  const paper = (code: string) => ({ code, name: code, description: '', isDefault: code === 'MATT' });
  const [cover] = testProduct('SOFTBOOK').covers;
  const covers = [cover!, { ...cover!, coverCode: 'LINEN', isDefault: false }];
  const book = testProduct('SOFTBOOK', { covers, papers: [paper('MATT'), paper('SILK')] });
  const project: Project = {
    pages: [testPage(book, 1)],
    photos: [],
    cover: 'LINEN',
    paper: 'SILK',
    orientation: 'square',
  };
  const addToCart = vi.fn(async () => ({ success: true }));
  await orderProject({ addToCart } as unknown as DataService, [
    { project, context: testContext('SOFTBOOK', { product: book }) },
  ]);
  const items = [expect.objectContaining({ coverCode: 'LINEN', paperCode: 'SILK' })];
  expect(addToCart).toHaveBeenCalledWith({ cartData: { items } });
});

it("reports no lost photos when the shop doesn't answer", async () => {
  const getprojectImages = async () => ({ success: false, reason: 'failed' });
  const shop = { getprojectImages } as unknown as DataService;
  expect(await photosNotThere(shop, [prints(1)])).toMatchObject({ success: false });
});

it('asks for a photo by its name when the list of the project lacks it', async () => {
  const shop = {
    getprojectImages: async () => ({ success: true, data: [] }),
    loadImagesByIds: async ({ ids }: { ids: string }) => ({ success: true, images: [{ Image: ids, albumCode: 'A' }] }),
  } as unknown as DataService;
  expect(await photosNotThere(shop, [prints(1)])).toEqual([]);
});
