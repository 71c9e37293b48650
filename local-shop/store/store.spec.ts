/*
 * Reads addresses on their own, then asks one running shop, shared by the tests, over HTTP for
 * pictures and for paths that it has to refuse.
 */
import sharp from 'sharp';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Shop } from '../area';
import { startShop } from '../server';
import { readAddress } from './addresses';

let shop: Shop;
beforeAll(async () => (shop = await startShop()));
afterAll(() => shop.close());

// `thumb` fills only a side that `fit-in` leaves at 0, so 600x0 with 1500 becomes 600 by 1500.
it.each([
  ['/fit-in/300x200/filters:format(webp)/cms-resource/a.jpg', 'cms-resource/a.jpg', 300, 200],
  ['fit-in/filters:format(webp)/idpages/a/a.jpg', 'idpages/a/a.jpg', 0, 0],
  ['products/VLK-DE/thumb/400/a.jpg', 'products/VLK-DE/a.jpg', 400, 400],
  ['fit-in/600x0/ornaments/thumb/1500/a.png', 'ornaments/a.png', 600, 1500],
])('reads the address %s', (address, path, width, height) =>
  expect(readAddress(address)).toMatchObject({ path, width, height }),
);

// A missing mask comes back as the empty picture, 4 pixels wide. The logo is as wide as its page:
// 21 cm at 60 pixels each make 1260.
it.each([
  ['/resizer/fit-in/300x0/filters:format(webp)/cms-resource/hero-home.jpg', 'webp', 300],
  ['/store/products/VLK-DE/thumb/200/PB-21-HC-1.jpg', 'jpeg', 200],
  ['/store/idpages/casa-03/thumb/200/casa-03-content.jpg', 'jpeg', 200],
  ['/store/NRA-UK/preview/NO-SUCH_theme_mask.png', 'png', 4],
  ['/store/logos/VLK-DE/PB-21-HC_backcoverlogo.png', 'png', 1260],
])('serves %s for use on a canvas', async (address, format, width) => {
  const reply = await fetch(shop.url + address);
  expect(reply.headers.get('access-control-allow-origin')).toBe('*');
  expect(await sharp(await reply.arrayBuffer()).metadata()).toMatchObject({ format, width });
});

// Of a project's folder, the store offers only `projectimages.json`, so `project.xml` gets a 404.
it.each(['/store/%2e%2e/server.ts', '/store/el-normal/%2e%2e/shop.sqlite', '/store/data/projects/a/project.xml'])(
  'does not serve %s',
  async (address) => expect((await fetch(shop.url + address)).status).toBe(404),
);
