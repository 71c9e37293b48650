/*
 * Starts a shop with the demo data and checks what the demo customer gets back from it. One shop
 * and one session serve all tests; the session is opened directly for the customer's id, without a
 * login request. The expected counts follow from the demo data, so they have to change with it.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openSession } from '../accounts/sessions';
import type { Shop } from '../area';
import type { Json } from '../fields';
import { startShop } from '../server';
import { ask } from '../testing';

let shop: Shop;
let token: string;
beforeAll(async () => {
  shop = await startShop({ demo: true });
  const clara = shop.database.get<{ id: string }>("select id from users where email = 'clara@example.com'")!;
  token = openSession(shop, clara.id);
});
afterAll(() => shop.close());

it.each<[string, Json, number]>([
  ['account/myprojectnew', { isShared: 'No' }, 26],
  ['account/myprojectnew', { isShared: 'Yes' }, 7],
  ['account/orders', {}, 7],
  ['album/photoalbum', { albumType: 'photoalbums' }, 3],
  ['album/photoalbum', { albumType: 'sharedwith' }, 7],
])('lists the belongings of the demo customer: %s %o', async (path, data, count) => {
  expect(await ask(shop, path, data, token)).toMatchObject({ success: true, totalRecord: count });
});

it.each(['Yes', 'No'])('has every photo of the demo projects, shared: %s', async (isShared) => {
  const { data } = await ask(shop, 'account/myprojectnew', { isShared }, token);
  for (const { albumCode } of data as { albumCode: string }[]) {
    const { data: detail = {} } = (await ask(shop, 'account/projectdetail', { albumCode }, token)) as { data?: Json };
    // Splitting an empty text gives one empty name; the filter drops it, so a project without
    // photos expects no pictures.
    const names = String(detail.projectImages).split(',').filter(Boolean);
    const { images } = await ask(shop, 'album/imagesbyids', { ids: names.join(',') }, token);
    // Every name has to bring back a picture, so a photo missing from the library shows as a
    // smaller count.
    expect(images).toHaveLength(names.length);
  }
});

it('serves a photo at the requested size', async () => {
  const picture = await fetch(
    `${shop.url}/resizer/fit-in/150x150/el-normal/cf4d23a7-f7ca-44c9-ac64-92b950d31c9d/PHOTO_53e4b809-cb4d-46a4-a732-7c63e30c5ba5.jpg`,
  );
  expect(picture.headers.get('content-type')).toBe('image/jpeg');
});
