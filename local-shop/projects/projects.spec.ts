/*
 * Tests projects through the shop's own requests: saving, ordering, paying, sharing and copying.
 * One shop with an in-memory state serves the whole suite, and the tests run in order and build on
 * each other. The project "ordered" is created and paid for in one test and shared, deleted and
 * cancelled in the last. The friend becomes a customer with a confirmed address halfway through
 * and stays one. Where no request fits, the tests read or change the tables directly.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Shop } from '../area';
import type { Json } from '../fields';
import { startShop } from '../server';
import { ask, guestOf } from '../testing';

let shop: Shop;
let owner: string;
let friend: string;
beforeAll(async () => {
  shop = await startShop();
  // The array awaits one guest after the other, so the owner gets user id 1 and the friend id 2.
  // The SQL below relies on these ids.
  [owner, friend] = [await guestOf(shop), await guestOf(shop)];
  shop.database.run("update users set email = 'friend@example.com' where id = 2");
});
afterAll(() => shop.close());

/**
 * The smallest text that the shop accepts as a document: it must start with the template tag and
 * end with its closing tag.
 */
const pages = (text: string) => `<template><layout>${text}</layout></template>`;
/**
 * Fields in `more` override the defaults. Without a `clientSaveTime` the shop takes the stored
 * one, so the check for outdated saves passes. The document "test" becomes the Base64 placeholder,
 * so such a save only creates or renames a project.
 */
const save = (albumCode: string, document: string, more: Json = {}, token = owner) =>
  ask(
    shop,
    'album/save',
    {
      albumCode,
      pid: 'PB-A4L-HC',
      albumName: 'Norway',
      numberOfPages: 24,
      albumXml: Buffer.from(document).toString('base64'),
      ...more,
    },
    token,
  );
const stored = async (albumCode: string, token = owner) =>
  (await ask(shop, 'album/projectxml', { albumCode }, token)).text;

// Each row starts from page "1", saved at 90 and then taken over at 100. The times must be equal,
// so 99 and 101 are both refused. Cutting three characters leaves "</templa" at the end, which is
// no closing tag. The renaming row needs no time, because only saves of pages compare it.
it.each<[string, string, Json, boolean, string]>([
  ['a newer save replaces an older one', pages('ä2'), { clientSaveTime: '100' }, true, pages('ä2')],
  ['a new name keeps the pages', 'test', { albumName: 'Fjords', numberOfPages: '0' }, true, pages('1')],
  ['half a document is refused', pages('2').slice(0, -3), { clientSaveTime: '100' }, false, pages('1')],
  ['an empty document is refused', '', { clientSaveTime: '100' }, false, pages('1')],
  ['a save from a window that was left is refused', pages('2'), { clientSaveTime: '99' }, false, pages('1')],
  ['a save with a clock that runs ahead is refused', pages('2'), { clientSaveTime: '101' }, false, pages('1')],
])('saves a document: %s', async (albumCode, document, more, success, expected) => {
  // Every row gets a project of its own, named after its title.
  const code = albumCode.replaceAll(' ', '-');
  await save(code, pages('1'), { clientSaveTime: '90' });
  // Does what a second window does when it opens the project: the stored time moves from 90 to
  // 100.
  await ask(shop, 'album/setclienttimestamp', { albumCode: code, clientSaveTime: '100' }, owner);
  expect(await save(code, document, more)).toMatchObject({ success });
  expect(await stored(code)).toBe(expected);
});

it('gives the reason when it refuses an outdated save', async () => {
  await save('late', pages('1'), { clientSaveTime: '100' });
  const reply = await save('late', pages('2'), { clientSaveTime: '50' });
  expect(reply.error).toMatchObject({ detail: 'project_already_opened' });
});

// The saves after the payment send no time, so they get past the time check and reach the check
// for orders. Renaming takes another path, which doesn't look at orders.
it('keeps the pages of an ordered project, and still renames it', async () => {
  const ordered = pages('<page></page>'.repeat(24));
  await save('ordered', ordered);
  const post = (path: string, data: Json) => ask(shop, path, data, owner);
  await post('cart/add', { cartData: { items: [{ albumCode: 'ordered', productCode: 'PB-A4L-HC' }] } });
  const address = { firstName: 'Ada', street: 'Weg', city: 'Köln', selectedCountryCode: 'DE' };
  const price = { grosstotal: 33.9, paidAmount: 33.9, shippingFee: 4.95 };
  const { data } = await post('cart/submitorder', { ...price, shippingAddress: address, billingAddress: address });
  const orderCode = (data as { order: string }).order;
  // Submitting an order doesn't lock its project yet, as the next test shows. The reported payment
  // status does.
  await post('cart/paymentstatus', { orderCode, paymentMethod: 'Prepayment', paymentStatus: 'postpayment' });
  expect(await save('ordered', pages('<page></page>'.repeat(160)))).toMatchObject({
    success: false,
    error: { detail: 'project_ordered' },
  });
  expect(await save('ordered', 'test', { albumName: 'Fjords' })).toMatchObject({ success: true });
  expect(await stored('ordered')).toBe(ordered);
});

// `standin` selects how the simulated payment behaves, and `end` is the result that the bank
// reports. An empty `end` means that no result arrives and the customer just loads the cart again.
it.each([
  ['the bank refuses', 'redirect', 'refused'],
  ['the customer is back in the cart', 'redirect', ''],
  ['the money fails to arrive', 'pending', 'refused'],
])('keeps a project unchanged while it is being paid, until %s', async (reason, standin, end) => {
  const post = (path: string, data: Json) => ask(shop, path, data, owner);
  const albumCode = reason.replaceAll(' ', '-');
  await save(albumCode, pages('<page></page>'.repeat(24)));
  // Runs twice per row with the same project, yet the cart is expected to count one item
  // afterwards, not two.
  const order = async () => {
    await post('cart/add', { cartData: { items: [{ albumCode, productCode: 'PB-A4L-HC' }] } });
    const address = { firstName: 'Ada', street: 'Weg', city: 'Köln', selectedCountryCode: 'DE' };
    const price = { grosstotal: 33.9, paidAmount: 33.9, shippingFee: 4.95 };
    const { data } = await post('cart/submitorder', { ...price, shippingAddress: address, billingAddress: address });
    return (data as { order: string }).order;
  };
  // The amount is in cents: 3390 is the order's total of 33.90 euros.
  const pay = (reference: string) =>
    post('adyen/payments', {
      paymentMethod: { type: 'scheme', standin },
      reference,
      uniqueKey: crypto.randomUUID(),
      amount: { value: 3390, currency: 'EUR' },
    });
  const early = await order();
  // The extra space changes the text of the document but not its 24 pages. The unpaid order
  // doesn't prevent this save, but it no longer matches the project, so paying for it must fail.
  expect(await save(albumCode, pages('<page ></page>'.repeat(24)))).toMatchObject({ success: true });
  expect(await pay(early)).toMatchObject({ success: false });

  await pay(await order());
  expect(await save(albumCode, pages(''))).toMatchObject({ error: { detail: 'project_ordered' } });
  const inCart = async () => (await post('cart/itemcount', {})).data;
  // A pending payment has already emptied the cart, while a redirected one leaves the item there
  // until the bank answers.
  expect(await inCart()).toMatchObject({ items: standin === 'pending' ? 0 : 1 });
  // The id is a text without a useful order, so `rowid` finds the newest payment.
  const { id } = shop.database.get<{ id: string }>('select id from payments order by rowid desc')!;
  if (end) await fetch(`${shop.url}/payment/pay/${id}/${end}`, { method: 'POST', redirect: 'manual' });
  else await post('cart/load', {});
  expect(await inCart()).toMatchObject({ items: 1 });
  expect(await save(albumCode, pages(''))).toMatchObject({ success: true });
  // The rows share the owner's cart. An item left behind would raise the counts in the next row
  // and in the last test.
  await post('cart/deleteitem', { cartId: shop.database.get<{ id: number }>('select id from cartLines')!.id });
});

it('opens a shared project only for invited people, and only as far as its owner allows', async () => {
  await save('shared', pages('1'));
  // Tries to open the editor, to save and to read, in this order. The last entry compares with
  // page "1", so it is also false when the friend can read the project but its pages have changed.
  const attempts = async () => [
    (await ask(shop, 'album/showeditor', { albumCode: 'shared' }, friend)).success,
    (await save('shared', pages('2'), {}, friend)).success,
    (await stored('shared', friend)) === pages('1'),
  ];
  expect(await attempts()).toEqual([false, false, false]);

  // The capital F differs from the stored address. The second sharing below works without the
  // link, so it depends on a comparison that ignores case.
  const sharing = { albumId: 'shared', emails: 'Friend@example.com', allowEdit: 'No', allowDuplicate: 'Yes' };
  expect(await ask(shop, 'album/updatesharedproject', sharing, owner)).toMatchObject({ success: true });
  // The friend is still a guest, so a matching address isn't enough. The code from the invitation
  // has to be presented first.
  expect(await attempts()).toEqual([false, false, false]);
  const { referenceCode } = shop.database.get<{ referenceCode: string }>('select referenceCode from invitations')!;
  await ask(shop, 'user/sharedalbumstatusupdate', { referenceCode, type: 'album' }, friend);
  expect(await attempts()).toEqual([false, false, true]);

  const copy = { projectName: 'Mine', oldAlbum: 'shared', newAlbum: 'copied', productCode: 'PB-A4L-HC' };
  expect(await ask(shop, 'album/copyproject', copy, friend)).toMatchObject({ success: true });
  expect(await ask(shop, 'album/deleteproject', { projectId: 'shared' }, friend)).toMatchObject({ success: false });
  expect(await stored('copied', friend)).toBe(pages('1'));
  expect(await ask(shop, 'album/copyproject', { ...copy, newAlbum: 'shared' }, friend)).toMatchObject({
    success: false,
  });

  await ask(shop, 'album/removesharedprojectemail', { albumCode: 'shared', UnsharefromAll: 'Yes' }, owner);
  expect(await attempts()).toEqual([false, false, false]);
  // A customer with a confirmed email address doesn't need the mailed link.
  shop.database.run("update users set kind = 'Normal' where id = 2");
  const book = pages('<page pageId="beach"></page>');
  await save('shared', book);
  await ask(shop, 'album/updatesharedproject', { ...sharing, allowEdit: 'Yes', allowDuplicate: 'No' }, owner);
  // The new project contains the page id "beach", which also occurs in the shared project that may
  // not be duplicated. This must come before the attempts, because their save replaces the book
  // with a page that has no id.
  expect(await save('taken', book, {}, friend)).toMatchObject({ success: false });
  // The friend's own save has just stored page "2", so the comparison with page "1" fails although
  // reading is allowed.
  expect(await attempts()).toEqual([true, true, false]);
});

it("keeps a friend's photos in a book after the friend stops sharing or deletes them", async () => {
  const { database } = shop;
  const photo = { album: 'zoo', image: 'PHOTO_owl.jpg', imageName: 'owl.jpg', imageType: 'PHOTO', width: 3, height: 2 };
  const photoId = database.insert('photos', { ...photo, userId: 2, taken: '', imported: '', added: '' });
  const albumId = database.insert('photoAlbums', { userId: 2, albumName: 'Zoo', isShared: 1 });
  database.insert('albumPhotos', { albumId, photoId, place: 1 });
  const names = async (albumCode = 'zoo-book'): Promise<unknown> => {
    const { data } = await ask(shop, 'user/projectimages', { albumCode }, owner);
    return (data as Json[]).map(({ Image }) => Image);
  };
  const projectImages = String(photoId);
  await save('zoo-book', pages('1'), { projectImages });
  // Nobody has shared the album with the owner yet, so saving drops the photo.
  expect(await names()).toEqual([]);
  const invitation = { kind: 'album', sharedId: albumId, email: 'me@example.com', referenceCode: 'zoo' };
  const id = database.insert('invitations', { ...invitation, userId: 1 });
  // Photos are checked when a project is saved, so the invitation only takes effect with a new
  // save.
  await save('zoo-book', pages('1'), { projectImages });
  expect(await names()).toEqual([photo.image]);

  database.run('delete from invitations where id = ?', id);
  await ask(shop, 'album/removephotos', { type: 'library', photoAlbumId: '', imageId: projectImages }, friend);
  expect(await names()).toEqual([photo.image]);
  const copy = { projectName: 'Mine', oldAlbum: 'zoo-book', newAlbum: 'zoo-copy', productCode: 'PB-A4L-HC' };
  await ask(shop, 'album/copyproject', copy, owner);
  expect(await names('zoo-copy')).toEqual([photo.image]);
});

it('stops a friend from changing an ordered project, and from ordering one that is no longer shared', async () => {
  const everything = { emails: 'friend@example.com', allowEdit: 'Yes', allowOrder: 'Yes' };
  await ask(shop, 'album/updatesharedproject', { albumId: 'ordered', ...everything }, owner);
  // The friend may edit now, so the refusal comes from the order and not from a missing right.
  expect(await save('ordered', pages('2'), {}, friend)).toMatchObject({ error: { detail: 'project_ordered' } });

  const items = [{ albumCode: 'ordered', productCode: 'PB-A4L-HC' }];
  const order = shop.database.get<{ id: number }>("select id from orders where status != 'open'")!.id;
  const inCart = async (token = friend) => (await ask(shop, 'cart/itemcount', {}, token)).data;
  await ask(shop, 'cart/add', { cartData: { items } }, friend);
  expect(await inCart()).toMatchObject({ items: 1 });
  await ask(shop, 'album/removesharedprojectemail', { albumCode: 'ordered', UnsharefromAll: 'Yes' }, owner);
  // Nothing was removed from the cart by hand. The item stops counting because the friend has lost
  // access to the project.
  expect(await inCart()).toMatchObject({ items: 0 });

  // The owner can order the project again, even after deleting it.
  await ask(shop, 'album/deleteproject', { projectId: 'ordered' }, owner);
  await ask(shop, 'cart/add', { cartData: { items: [{ ...items[0], reorderId: '1' }] } }, owner);
  expect(await inCart(owner)).toMatchObject({ items: 1 });
  // A cancelled order isn't printed, so its project can be changed again.
  await ask(shop, 'order/cancel', { orderNumber: order }, owner);
  // Saving also clears the deletion mark, so the project can be shared again below.
  expect(await save('ordered', pages('3'))).toMatchObject({ success: true });
  // Deleting an account also deletes its projects.
  await ask(shop, 'album/updatesharedproject', { albumId: 'ordered', ...everything }, owner);
  await ask(shop, 'cart/add', { cartData: { items } }, friend);
  shop.database.run("delete from projects where albumCode = 'ordered'");
  expect(await inCart()).toMatchObject({ items: 0 });
});
