/*
 * Runs the photo endpoints over HTTP against one started shop, with two customers who must not get
 * at each other's photos. Uploads go out as multipart forms and the other requests through `ask`;
 * the tests judge the JSON replies, and sometimes the served file or the database. The shop and
 * its records are shared by all tests and never reset, so the order matters: photo "a" from the
 * first test is sent again by the stranger in the second and counted in the third.
 */
import sharp from 'sharp';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Shop } from '../area';
import type { Json } from '../fields';
import { startShop } from '../server';
import { ask, guestOf } from '../testing';

let shop: Shop;
/**
 * Access tokens of the two customers, as sent in the authorization header.
 */
let owner: string;
let stranger: string;
let picture: Buffer;
beforeAll(async () => {
  shop = await startShop();
  [owner, stranger] = [await guestOf(shop), await guestOf(shop)];
  // With orientation 6 the picture is shown after a quarter turn, so 6 × 4 stored pixels must be
  // reported as width 4 and height 6.
  const red = { width: 6, height: 4, channels: 3, background: 'red' } as const;
  // Stored sideways, as phones store portrait photos.
  picture = await sharp({ create: red }).withMetadata({ orientation: 6 }).jpeg().toBuffer();
});
afterAll(() => shop.close());

/**
 * Entries in `more` replace the default fields. The status isn't checked, so that tests can
 * examine refusals as well.
 */
async function upload(imageName: string, more: Record<string, string | Blob> = {}, token = owner): Promise<Json> {
  const form = new FormData();
  const fields = {
    Album: 'journey',
    imageType: 'PHOTO',
    imageName,
    originalName: 'Fjord.JPG',
    imageDate: '2026-08-19 10:42:10',
    sendimage: new Blob([new Uint8Array(picture)], { type: 'image/jpeg' }),
    ...more,
  };
  // FormData sends a Blob as a file and a string as a text field, so `sendimage` can take either
  // way into `sentPicture`.
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  const address = `${shop.url}/backend/service/app/album/imageupload`;
  const reply = await fetch(address, { method: 'POST', headers: { authorization: token }, body: form });
  return (await reply.json()) as Json;
}
const days = async (token = owner) =>
  (await ask(shop, 'user/imagestimeline', { timelineType: 'pictureDate' }, token)).data;

it('stores a photo once however often it is sent, and returns its upright size', async () => {
  // Sent at once, so several requests may find no record at first. `storePhoto` looks again inside
  // its transaction, which is why all replies carry the same ID.
  const sent = await Promise.all([upload('a'), upload('a'), upload('a')]);
  // The extension comes from "Fjord.JPG" and keeps its capitals.
  const expected = { success: true, imageName: 'PHOTO_a.JPG', ID: sent[0].ID, data: { width: 4, height: 6 } };
  for (const reply of sent) expect(reply).toEqual(expected);
  const dataUrl = `data:image/jpeg;base64,${picture.toString('base64')}`;
  // The data URL is decoded, but the record stored earlier is returned before the picture itself
  // is read.
  expect(await upload('a', { sendimage: dataUrl })).toEqual(expected);
  expect(await days()).toMatchObject([{ date: '2026-08-19', timeLineImageCount: '1', Image: 'PHOTO_a.JPG' }]);
});

it.each([
  ['a text that pretends to be a picture', 'b', { sendimage: new Blob(['Hello']) }],
  ['a path to another folder', 'b', { Album: '../../other' }],
  ['the photo of another customer', 'a', {}],
])('refuses %s', async (_, name, more) => {
  // The owner has already stored "a" in this album, so the stranger's upload meets a record of
  // another customer.
  const token = name === 'a' ? stranger : owner;
  expect(await upload(name, more, token)).toMatchObject({ success: false, message: expect.any(String) });
  expect(await days(stranger)).toEqual([]);
});

it('lists photos by day, by album and by import time, for their owner only', async () => {
  // Neither the form nor the picture has a date, so `taken` stays empty and the photo is listed
  // under 0000-00-00.
  const { ID: first } = await upload('one', { imageDate: '' });
  const { ID: second } = await upload('two');
  // The day with two photos holds "a" from the first test and "two".
  expect(await days()).toMatchObject([{ timeLineImageCount: '2' }, { date: '0000-00-00', timeLineImageCount: '1' }]);
  const list = async (filter: Json, token = owner) => {
    const { data } = await ask(shop, 'user/images', filter, token);
    // Stays undefined if the reply has no data, which tells a refusal from an empty list.
    return (data as Json[] | undefined)?.map((photo) => photo.ID);
  };
  expect(await list({ startDate: '0000-00-00' })).toEqual([first]);
  // Duplicates are found by the time they were taken, because the time of the import always differs.
  const [twin] = (await ask(shop, 'user/images', { startDate: '2026-08-19' }, owner)).data as Json[];
  expect(twin).toMatchObject({ imageCreatedDate: '2026-08-19 10:42:10' });
  const { RecAddDate } = ((await ask(shop, 'user/images', { startDate: '0000-00-00' }, owner)).data as Json[])[0]!;
  // Just the photo added after `first` is expected. This holds even for uploads within one
  // millisecond, because `storePhoto` makes `added` at least 1 ms later than the customer's
  // latest.
  expect(await list({ qrUploadDate: RecAddDate })).toEqual([second]);

  // The requests below rely on this being the shop's first album, with ID 1.
  await ask(shop, 'album/setphotoalbum', { albumName: 'Best', id: '', thumbId: '' }, owner);
  const album = { photoAlbumId: '1', type: 'photoalbum' };
  await ask(shop, 'album/addphotos', { ...album, imageId: `${String(first)},${String(second)}` }, owner);
  await ask(shop, 'album/sequencephotos', { ...album, imageId: `${String(second)},${String(first)}` }, owner);
  expect(await list({ albumId: '1' })).toEqual([second, first]);
  expect(await list({ albumId: '1' }, stranger)).toBeUndefined();
  const named = async (token: string) =>
    (await ask(shop, 'album/imagesbyids', { ids: `PHOTO_two.JPG,${String(first)}` }, token)).images;
  expect(await named(owner)).toMatchObject([{ ID: second }, { ID: first }]);
  expect(await named(stranger)).toEqual([]);

  const removal = { type: 'library', photoAlbumId: '', imageId: first };
  expect(await ask(shop, 'album/removephotos', removal, stranger)).toMatchObject({ success: false });
  expect(await ask(shop, 'album/removephotos', removal, owner)).toMatchObject({ success: true });
  expect(await list({ albumId: '1' })).toEqual([second]);
});

it('shares an album only through its invitation, and lets only the owner sort it', async () => {
  const album = { albumName: 'Wedding', emails: 'friend@example.com' };
  const { data } = await ask(shop, 'album/updatesharedalbum', album, owner);
  // Having the invited address isn't enough: until the invitation is accepted, the album isn't
  // listed.
  await ask(shop, 'user/updateprofile', { displayEmail: 'friend@example.com' }, stranger);
  expect(await ask(shop, 'album/photoalbum', { albumType: 'sharedwith' }, stranger)).toMatchObject({ data: [] });
  const { ID: albumId } = data as Json;
  expect(await ask(shop, 'album/unsubscribe', { albumId }, stranger)).toMatchObject({ success: false });

  // The row is sent as the request body as it is, so the column name doubles as the field name.
  const invitation = shop.database.get<Json>('select referenceCode from invitations')!;
  expect(await ask(shop, 'user/sharedalbumstatusupdate', invitation, owner)).toMatchObject({ success: false });
  expect(await ask(shop, 'user/sharedalbumstatusupdate', invitation, stranger)).toMatchObject({ success: true });
  const order = { type: 'sharedphotoalbum', photoAlbumId: albumId, imageId: '1' };
  // The stranger has joined by now, so this refusal concerns sorting, not access to the album.
  expect(await ask(shop, 'album/sequencephotos', order, stranger)).toMatchObject({ success: false });
  expect(await ask(shop, 'album/sequencephotos', order, owner)).toMatchObject({ success: true });
});

it('accepts no web page as a photo, and never overwrites a file', async () => {
  // sharp can read SVG, so it takes the list of raster formats to refuse this picture.
  const page = new Blob([
    '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><script>alert(1)</script></svg>',
  ]);
  expect(await upload('page', { sendimage: page, originalName: 'x.svg' })).toMatchObject({ success: false });
  // `photoName` keeps the extension, so the file is called PHOTO_named.html and must still be
  // served as a JPEG.
  const { ID, imageName } = await upload('named', { originalName: 'x.html' }, owner);
  const served = await fetch(`${shop.url}/store/el-normal/journey/${String(imageName)}`);
  expect([served.headers.get('content-type'), served.headers.get('x-content-type-options')]).toEqual([
    'image/jpeg',
    'nosniff',
  ]);
  await ask(shop, 'album/removephotos', { type: 'library', photoAlbumId: '', imageId: ID }, owner);
  // The file of a deleted photo stays as long as a project uses it.
  await shop.files.write(`el-normal/journey/${String(imageName)}`, picture);
  // Inverted colours give different bytes; identical ones would pass the comparison with the
  // existing file.
  const other = await sharp(picture).negate().jpeg().toBuffer();
  const sendimage = new Blob([new Uint8Array(other)]);
  expect(await upload('named', { originalName: 'x.html', sendimage }, stranger)).toMatchObject({ success: false });
});

it('lets a phone upload to its album, and do nothing else', async () => {
  const { encryptedHash: hash } = await ask(shop, 'qrcodescanner/encryptqrcode', { albumCode: 'phone' }, owner);
  // Sent without a token: the hash alone yields one that is tied to the album "phone".
  const { data } = await ask(shop, 'qrcodescanner/decryptqrcode', { hash });
  const { auth } = data as { auth: string };
  expect(await upload('p', { Album: 'phone' }, auth)).toMatchObject({ success: true });
  expect(await upload('q', { Album: 'other' }, auth)).toMatchObject({ success: false });
  for (const path of ['user/getaddress', 'user/getotp', 'auth/changepassword'])
    expect(await ask(shop, path, { password: 'Fotobuch2', repassword: 'Fotobuch2' }, auth)).toMatchObject({
      success: false,
    });
});
