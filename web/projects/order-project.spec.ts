/*
 * Runs orders against a mocked shop and customer, and checks which albums reach the cart and what
 * is asked on the way. Small builders make prints and pictures, and `order` sends one album
 * through `orderAlbums` and counts the questions and error messages. The last tests call
 * `photosNotThere` directly, with shops that fail or give an incomplete list.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import type { DataService } from '#web/api/data-service';
import type { Ask } from '#web/core/ask';
import type { Project } from '#web/document/project';
import { testContext, testHolder, testPage, testProduct, testProject } from '#web/document/testing';
import { photosNotThere } from './missing-photos';
import { orderAlbums } from './order-project';

/**
 * The pack sizes decide the cases below: 1 print is under the minimum, 2 fill a pack, and 3 leave
 * one place free in the pack of 4.
 */
const product = testProduct('PRINT', { minPage: 2, pageRange: [2, 4] });
const photo = { currentImageName: 'PHOTO', imageWidth: 6, imageHeight: 4 };
const prints = (count: number) => {
  const pages = Array.from({ length: count }, () => testPage(product, 1, [testHolder(photo)]));
  const project: Project = { pages, photos: ['PHOTO'], orientation: 'landscape' };
  return { project, context: testContext('PRINT', { product }) };
};
const picture = (...images: readonly string[]) => {
  const context = testContext('CANVAS');
  const holders = images.map((currentImageName) => testHolder({ ...photo, currentImageName }));
  return { project: testProject(context.product, holders), context };
};

// Reads find nothing and writes are dropped, so no case can depend on what an earlier one stored.
beforeAll(() => vi.stubGlobal('sessionStorage', { getItem: () => null, setItem: () => {} }));
afterAll(() => vi.unstubAllGlobals());

/**
 * Taken from the parameter because the type isn't exported. It allows `newOptions`, which one case
 * sets.
 */
type Album = Parameters<typeof orderAlbums>[1][number];

/** Orders albums for a customer who gives the same answer to every question. */
async function order(album: Album, answer?: string) {
  // An `answer` of undefined stands for a customer who closes the question, which counts as a
  // refusal because only particular answers let the order go on.
  const [addToCart, ask, error] = [vi.fn(async () => ({ success: true })), vi.fn(async () => answer), vi.fn()];
  const getCartCount = async () => ({ success: true, data: { items: 0 } });
  const shop = { addToCart, getCartCount } as unknown as DataService;
  const texts = { instant: (key: string) => key };
  const desk = { shop, ask: ask as Ask, toasts: { error }, texts, uploads: { retry: vi.fn() } };
  const isInCart = await orderAlbums(desk, [album]);
  // The result must agree with the shop: true needs exactly one call of `addToCart`, false needs
  // none.
  expect(addToCart.mock.calls.length).toBe(Number(isInCart));
  return { addToCart, outcome: [isInCart, ask.mock.calls.length, error.mock.calls.length] };
}

// Too few prints stop the order with an error message before anything is asked, so the answer
// 'order' changes nothing. Missing photos have their own question and are left out of the general
// one, hence 1 question and not 2.
it.each<[string, Album, string | undefined, boolean, questions: number, refusals: number]>([
  ['as many prints as a pack has', prints(2), undefined, true, 0, 0],
  ['too few prints', prints(1), 'order', false, 0, 1],
  ['a pack with room for more prints', prints(3), 'order', true, 1, 0],
  ['a pack that the customer fills first', prints(3), 'more', false, 1, 0],
  ['a picture with an empty holder', picture('PHOTO', ''), 'order', true, 1, 0],
  ['another paper than the customer has chosen', { ...picture('PHOTO'), newOptions: ['Silk'] }, undefined, false, 1, 0],
  ['missing photos that the customer waits for', picture('PHOTO', 'gone'), undefined, false, 1, 0],
  ['missing photos that the customer does without', picture('PHOTO', 'gone'), 'without', true, 1, 0],
])('orders from the list: %s', async (_, album, answer, ...expected) => {
  expect((await order(album, answer)).outcome).toEqual(expected);
});

it('orders as many books as the customer has chosen, with the chosen cover and paper', async () => {
  const paper = (code: string) => ({ code, name: code, description: '', isDefault: code === 'MATT' });
  const [cover] = testProduct('SOFTBOOK').covers;
  const covers = [cover!, { ...cover!, code: 'LINEN', isDefault: false }];
  const papers = [paper('MATT'), paper('SILK')];
  const book = testProduct('SOFTBOOK', { covers, papers, pageRange: [] });
  // Neither choice is the default of its option, so a line filled with defaults would fail the
  // test.
  const project = { ...testProject(book, []), cover: 'LINEN', paper: 'SILK' };
  const { addToCart } = await order(
    { project, context: testContext('SOFTBOOK', { product: book, copies: 5 }) },
    'order',
  );
  const items = [expect.objectContaining({ coverCode: 'LINEN', paperCode: 'SILK', quantity: 5 })];
  expect(addToCart).toHaveBeenCalledWith({ cartData: { items } });
});

it("reports no lost photos when the shop doesn't answer", async () => {
  const getprojectImages = async () => ({ success: false, reason: 'failed' });
  const shop = { getprojectImages } as unknown as DataService;
  expect(await photosNotThere(shop, [prints(1)])).toMatchObject({ success: false });
});

// The mock returns whatever name it is asked for, so the empty result means that the second
// request found the photo.
it('asks for a photo by its name when the list of the project lacks it', async () => {
  const shop = {
    getprojectImages: async () => ({ success: true, data: [] }),
    loadImagesByIds: async ({ ids }: { ids: string }) => ({ success: true, images: [{ Image: ids, albumCode: 'A' }] }),
  } as unknown as DataService;
  expect(await photosNotThere(shop, [prints(1)])).toEqual([]);
});
