/*
 * Checks that requests about a customer's data are refused for another customer and work for the
 * owner. A demo shop is started once, and two sessions are opened, one for each customer. Each
 * entry of the request table then becomes a test, which looks up the owner's current data, sends
 * the request as the stranger and then sends the same request as the owner. The tests share one
 * database and change it, so their order matters.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openSession } from './accounts/sessions';
import type { Shop } from './area';
import type { Json } from './fields';
import { startShop } from './server';
import { ask, everythingIn } from './testing';

let shop: Shop;
let owner: string;
let stranger: string;

beforeAll(async () => {
  shop = await startShop({ demo: true });
  // Opens the session directly from the user's id, without a login request. The demo data must
  // contain both email addresses, or reading `id` fails here.
  const tokenOf = (email: string) =>
    openSession(shop, String(shop.database.get<{ id: number }>('select id from users where email = ?', email)!.id));
  owner = tokenOf('clara@example.com');
  stranger = tokenOf('nora@example.com');
});
afterAll(() => shop.close());

/** Ids of the customer's data, for use in requests. */
function belongings() {
  // The `!` only satisfies the type checker. If a row is missing, reading its `id` throws at once,
  // while a missing project or photo only fails in the request that uses it.
  const one = <Row>(statement: string): Row => shop.database.get<Row>(statement)!;
  const { id: userId } = one<{ id: number }>(`select id from users where email = 'clara@example.com'`);
  return {
    project: one<{ id: number; albumCode: string; productCode: string }>(
      `select * from projects where userId = ${userId} and document != '' and allowEdit = 'No' order by id desc`,
    ),
    photo: one<{ id: number; album: string; image: string }>(`select * from photos where userId = ${userId}`),
    album: one<{ id: number }>(`select * from photoAlbums where userId = ${userId} and isShared = 0`).id,
    shared: one<{ id: number }>(`select * from photoAlbums where userId = ${userId} and isShared = 1`).id,
    line: one<{ id: number }>(`select * from cartLines where userId = ${userId}`).id,
    order: one<{ id: number }>(`select * from orders where userId = ${userId} and stage = 'INP'`).id,
    shipped: one<{ id: number }>(`select * from orders where userId = ${userId} and stage = 'SH'`).id,
    address: one<{ id: number }>(`select * from addresses where userId = ${userId}`).id,
  };
}

/**
 * Derived from the function, so a table entry that names data it doesn't return is a type error.
 */
type Own = ReturnType<typeof belongings>;

/** Requests that only the owner may make. Those that remove something come last. */
const requests: readonly (readonly [path: string, data: (own: Own) => Json | Json[]])[] = [
  ['account/projectdetail', ({ project }) => ({ albumCode: project.albumCode })],
  ['account/orderdetail', ({ order }) => ({ orderid: order })],
  ['album/projectxml', ({ project }) => ({ albumCode: project.albumCode })],
  [
    'album/copyproject',
    ({ project }) => ({ oldAlbum: project.albumCode, newAlbum: 'a-new-code', projectName: 'Copy' }),
  ],
  ['album/setclienttimestamp', ({ project }) => ({ albumCode: project.albumCode, clientSaveTime: '1' })],
  ['album/updateimagename', ({ photo }) => ({ albumCode: photo.album, Image: photo.image, imageName: 'New' })],
  ['album/updateimages', ({ photo }) => ({ [photo.id]: { Album: photo.album, rotationAngle: 90 } })],
  ['album/setfavorite', ({ photo }) => ({ imageId: String(photo.id), action: 'mark' })],
  ['album/setphotoalbum', ({ album }) => ({ id: String(album), albumName: 'New', thumbId: '' })],
  [
    'album/addphotos',
    ({ album, photo }) => ({ photoAlbumId: String(album), imageId: String(photo.id), type: 'photoalbum' }),
  ],
  ['album/updatesharedalbum', ({ shared }) => ({ id: String(shared), albumName: 'New', thumbId: '' })],
  [
    'album/share',
    ({ project }) => ({ albumCode: project.albumCode, email: 'a@example.com', sharedText: '', shareMode: '1' }),
  ],
  ['qrcodescanner/encryptqrcode', ({ project }) => ({ albumCode: project.albumCode, productCode: '' })],
  ['cart/updateitems', ({ line }) => [{ cartId: line, Quantity: 2 }]],
  ['order/trackingdetail', ({ order }) => ({ orderNumber: order })],
  ['order/printinvoice', ({ shipped }) => ({ orderNumber: shipped })],
  ['user/deleteaddress', ({ address }) => ({ ID: String(address) })],
  ['cart/deleteitem', ({ line }) => ({ cartId: line })],
  ['order/cancel', ({ order }) => ({ orderNumber: order })],
  ['album/deletephotoalbum', ({ album }) => ({ id: String(album), type: 'photoalbum' })],
  ['album/removephotos', ({ photo }) => ({ type: 'library', photoAlbumId: '', imageId: String(photo.id) })],
  ['album/deleteproject', ({ project }) => ({ projectId: project.albumCode })],
  ['user/deleteprofile', () => ({ email: 'clara@example.com', reason: '' })],
];

it.each(requests)('%s works for the owner only', async (path, data) => {
  // Looked up anew for each test, because earlier requests may have removed or changed rows. The
  // lookup covers all kinds of data, even those that this request doesn't use: if one test deleted
  // the owner's last address, the next would fail here. Deleting the profile must therefore stay
  // the last entry.
  const asked = data(belongings());
  const before = everythingIn(shop);
  // The stranger goes first, while the data still exists. After the owner's deletion, a refusal
  // could simply mean that nothing was found.
  expect(await ask(shop, path, asked, stranger)).toMatchObject({ success: false, message: expect.any(String) });
  // A refusal alone isn't enough: the request must not have changed anything before it was
  // refused.
  expect(everythingIn(shop)).toBe(before);
  // Shows that the request itself is valid, so the stranger's refusal wasn't caused by a malformed
  // one. The check is negative because it also accepts answers that have no `success` field.
  expect(await ask(shop, path, asked, owner)).not.toMatchObject({ success: false });
});
