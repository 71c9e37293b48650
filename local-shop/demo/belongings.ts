/*
 * Fills a shop with the belongings of the demo customer and a friend. Photos and projects come
 * first, since albums, shares and orders look up their records in the database. Work with files is
 * awaited outside the transactions, whose callbacks are synchronous. Orders go through the shop's
 * own cart and placeOrder, and are then moved into the past and into their final state.
 */
import { readFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import type { Shop, User } from '../area';
import { addLine } from '../cart/cart';
import { pickupLocation } from '../cart/pickup-shops';
import { cartOf } from '../cart/priced-line';
import { daysBefore, timeText } from '../dates';
import { Fields, yes } from '../fields';
import type { OrderAddress } from '../orders/address';
import { placeOrder, type SentDelivery } from '../orders/submit';
import type { Order } from '../orders/tables';
import { copyPhotosTo, photosInProject } from '../photos/project-photos';
import type { StoredPhoto } from '../photos/tables';
import { customerFolders } from '../projects/folders';
import { writePhotoList } from '../projects/photo-list';
import type { StoredProject } from '../projects/tables';
import { demoProjects, printOrder } from './projects';

/**
 * A photo as listed in photos.json: file names the picture beside this code, while album and image
 * form the path at which the shop stores it.
 */
interface DemoPhoto {
  readonly file: string;
  readonly album: string;
  readonly image: string;
  readonly width: number;
  readonly height: number;
  readonly taken: string;
  readonly isFavourite: boolean;
}

const here = new URL('.', import.meta.url);

/**
 * Gives the demo customer a library, projects, orders and a cart, and shares some of them with a friend. Together they
 * cover everything that the screens show and every state that they have to handle.
 */
export async function createDemoData(shop: Shop, customer: User, friend: User): Promise<void> {
  await givePhotos(shop, customer);
  await giveProjects(shop, customer);
  shop.database.transaction(() => {
    giveAlbums(shop, customer, friend);
    shareProjects(shop, customer, friend);
    giveOrders(shop, customer);
    const inCart = demoProjects.filter((project) => project.inCart).map(({ file }) => file);
    // The cart is filled last, because giveOrders uses the same cart for each order and empties it
    // afterwards.
    fillCart(shop, customer, ['kalender', 'abzuege', ...inCart]);
  });
}

const photos = (): DemoPhoto[] => JSON.parse(readFileSync(new URL('photos.json', here), 'utf8')) as DemoPhoto[];

/**
 * The demo photos are scaled down to keep the program small. Their records have the original size, for which the
 * projects were designed.
 */
const cameraScale = 2;

async function givePhotos(shop: Shop, { id: userId }: User): Promise<void> {
  const all = photos();
  // All files are written before the first record is inserted, so a failed write leaves no records
  // without files.
  await Promise.all(
    all.map(async ({ file, album, image }) => {
      const picture = await readFile(new URL(`photos/${encodeURIComponent(file)}`, here));
      await shop.files.write(`${customerFolders.photos}/${album}/${image}`, picture);
    }),
  );
  // Photos 0 to 32 are dated from 40 days ago, 33 to 65 from 25 days ago and 66 to 98 from 10 days
  // ago. A list of more than 99 photos would put the next group five days into the future.
  shop.database.transaction(() =>
    all.forEach(({ file, width, height, isFavourite, ...photo }, index) => {
      // Spreads the photos over three imports. Within an import, they are one second apart.
      const added = new Date(daysBefore(shop.now(), 40 - 15 * Math.floor(index / 33)).getTime() + index * 1000);
      shop.database.insert('photos', {
        ...photo,
        width: width * cameraScale,
        height: height * cameraScale,
        userId,
        imageName: file,
        imageType: 'PHOTO',
        isFavourite: yes(isFavourite),
        exif: JSON.stringify(photo.taken ? { DateTimeOriginal: photo.taken } : {}),
        imported: timeText(added),
        added: added.toISOString(),
      });
    }),
  );
}

async function giveProjects(shop: Shop, customer: User): Promise<void> {
  for (const { file, albumCode, productCode, projectName, pageCount, age, state, ...more } of demoProjects) {
    const userId = more.owner ? idOf(shop, more.owner) : customer.id;
    // A project with a file gets its design, one marked as unreadable gets XML that breaks off,
    // and the others get an empty document.
    const document = file
      ? await readFile(new URL(`projects/${file}.xml`, here), 'utf8')
      : state === 'unreadable'
        ? '<template><layout><page'
        : '';
    // A photo that is used several times counts once. Without any photo, match returns null, from
    // which Set makes an empty set.
    const images = [...new Set(document.match(/PHOTO_[\w-]+\.\w+/g))];
    const saved = timeText(daysBefore(shop.now(), age));
    const isPartOfOrder = printOrder.find((code) => code === albumCode);
    // For a project outside printOrder this is empty. For one inside, the filter below leaves the
    // other codes of printOrder: with codes A, B and C, project B is related to A and C. Being
    // second, B is also the one with isMaster 0.
    const others = demoProjects.filter((each) => isPartOfOrder && each.albumCode !== albumCode);
    shop.database.insert('projects', {
      albumCode,
      userId,
      projectName,
      productCode,
      pageCount,
      document,
      appVersion: more.appVersion ?? 'VIREO-PRO_WEB',
      totalImages: images.length,
      totalPrints: more.totalPrints ?? 1,
      coverCode: more.coverCode ?? '',
      photos: images.join(','),
      related: JSON.stringify(
        others
          .filter((each) => printOrder.some((code) => code === each.albumCode))
          .map((each) => ({ AlbumId: each.albumCode, productCode: each.productCode })),
      ),
      isMaster: albumCode === printOrder[1] ? 0 : 1,
      created: timeText(daysBefore(shop.now(), age + 3)),
      changed: saved,
    });
    // Both thumbnail names get the same picture; a project without a design file gets none.
    if (file) {
      const picture = await readFile(new URL(`projects/${file}.jpg`, here));
      for (const name of ['1', 'frontcover'])
        await shop.files.write(`${customerFolders.thumbnails}/${albumCode}/Thumb/${name}.jpg`, picture);
    }
    await writePhotoList(shop, albumCode);
  }
}

function giveAlbums({ database }: Shop, customer: User, friend: User): void {
  // Read once before this function inserts anything, so the friend's copies made below don't turn
  // up in later albums.
  const all = database.all<StoredPhoto>('select * from photos order by id');
  const albumOf = (file: string) => all.find((photo) => photo.imageName === file)?.album;
  const make = (owner: User, albumName: string, cover: string, isShared: boolean, textMessages = '') => {
    const row = { userId: owner.id, albumName, isShared: Number(isShared), textMessages };
    const albumId = database.insert('photoAlbums', row);
    // An album shows all photos from the same folder as its cover. An empty cover name gives an
    // empty album.
    const shown = all.filter((photo) => cover && photo.album === albumOf(cover));
    shown.forEach(({ id, ...photo }, index) => {
      // The friend has copies of the same photos.
      const photoId = owner === customer ? id : database.insert('photos', { ...photo, userId: owner.id });
      database.insert('albumPhotos', { albumId, photoId, place: index + 1 });
    });
    return albumId;
  };
  // An invitation without a user id hasn't been accepted, even if the address belongs to a
  // customer, as in the last one below.
  const invite = (sharedId: number, email: string, userId: string | null) =>
    database.insert('invitations', { kind: 'album', sharedId, email, userId, referenceCode: crypto.randomUUID() });

  make(customer, 'Norwegen 2026', 'IMG_2101.jpg', false);
  make(customer, 'Für den Kalender', '', false);
  const wedding = make(customer, 'Hochzeit', 'DSC0401.jpg', true, 'Unsere schönsten Bilder.');
  invite(wedding, friend.email, friend.id);
  invite(wedding, 'oma@example.com', null);
  invite(make(friend, 'Tiere', 'IMG_0455.jpg', true, 'Schau mal!'), customer.email, customer.id);
  invite(make(friend, 'Stadt bei Nacht', 'IMG_0702.jpg', true), customer.email, null);
}

const idOf = ({ database }: Shop, email: string) =>
  database.get<{ id: string }>('select id from users where email = ?', email)!.id;

/**
 * Shares a project with the friend and one of the friend's projects with the customer, as well as all demo projects
 * that define `shared`.
 */
function shareProjects(shop: Shop, customer: User, friend: User): void {
  // The last loop passes photosInProject the customer's id in place of the owner's, because the
  // designs refer to the customer's photos; copyPhotosTo then gets the real owner.
  const { database } = shop;
  const share = (file: string, user: User, rights: Record<string, string>) => {
    const { albumCode } = demoProjects.find((each) => each.file === file)!;
    const { id } = database.get<{ id: number }>('select id from projects where albumCode = ?', albumCode)!;
    database.update('projects', id, rights);
    const invitation = { kind: 'project', sharedId: id, email: user.email, userId: user.id };
    database.insert('invitations', { ...invitation, referenceCode: crypto.randomUUID() });
  };
  share('hochzeit', friend, { allowEdit: 'Yes', allowDuplicate: 'Yes', allowOrder: 'Yes' });
  // Setting userId here makes the friend the owner. The loop at the end selects projects by owner,
  // so it has to run after this to copy the photos for the friend.
  share('lina', customer, { userId: friend.id, allowDuplicate: 'Yes', textMessages: 'Linas erstes Jahr' });
  for (const { albumCode, shared } of demoProjects) {
    if (!shared) continue;
    // The reserved word "with" can't name a variable, hence invited. What is left in rights is
    // written to the project's columns.
    const { with: invited, accepted, ...rights } = shared;
    const { id } = database.get<{ id: number }>('select id from projects where albumCode = ?', albumCode)!;
    database.update('projects', id, { ...rights });
    for (const email of invited)
      database.insert('invitations', {
        kind: 'project',
        sharedId: id,
        email,
        referenceCode: crypto.randomUUID(),
        userId: accepted.includes(email) ? idOf(shop, email) : null,
      });
  }
  // All projects were designed with the customer's photos, so their other owners need copies.
  for (const project of database.all<StoredProject>('select * from projects where userId != ?', customer.id))
    copyPhotosTo(shop, project.userId, photosInProject(shop, { ...project, userId: Number(customer.id) }));
}

const address: OrderAddress = {
  gender: 'Female',
  firstName: 'Clara',
  lastName: 'Lindner',
  company: '',
  street: 'Lindenstraße',
  houseNumber: '14',
  zip: '50674',
  city: 'Köln',
  countryCode: 'DE',
  countryName: 'Deutschland',
  email: 'clara@example.com',
  phone: '+49-2215550142',
};

/** Orders in every state, the oldest first. */
const orders: readonly (Partial<Order> & { readonly files: readonly string[]; readonly age: number })[] = [
  { files: ['tasse'], age: 70, stage: 'CANCELLED', status: 'paid', paymentMethod: 'scheme' },
  { files: ['retro', ''], age: 50, stage: 'SH', status: 'paid', paymentMethod: 'paypal', pickupShop: '1' },
  { files: ['leinwand'], age: 33, stage: 'SH', status: 'paid', paymentMethod: 'scheme' },
  {
    files: ['hochzeit', 'dankeskarte', 'tasse'],
    age: 8,
    stage: 'SH',
    status: 'paid',
    paymentMethod: 'scheme',
    trackingNumber: 'https://example.com/parcel/4711',
  },
  { files: ['kalender'], age: 5, stage: 'INP', status: 'postpayment', paymentMethod: 'Prepayment' },
  { files: ['abzuege'], age: 4, stage: 'IP', status: 'postpayment', paymentMethod: 'Invoice' },
  { files: ['dankeskarte', 'leinwand'], age: 0, stage: 'INP', status: 'paid', paymentMethod: 'scheme' },
];

function giveOrders(shop: Shop, user: User): void {
  for (const { files, age, status, paymentMethod = '', pickupShop = '', ...more } of orders) {
    // Everything in the cart goes into the order, so the cart has to be empty at this point; the
    // delete at the end of the loop sees to that for the next order.
    fillCart(shop, user, files);
    const place = pickupLocation(pickupShop, 'de');
    // With a pickup shop, its address and discount are used, and its zipcode is also given as zip,
    // the name that addresses use. Otherwise the parcel goes to the demo address without a
    // discount.
    const delivery: SentDelivery = {
      country: 'DE',
      shippingType: 'MAIL',
      pickupShop,
      pickupPercent: place?.shippingDiscount ?? 0,
      address: place ? { ...place, zip: place.zipcode } : address,
    };
    const lines = cartOf(shop, user, 'de');
    const { oemCode } = user;
    const id = placeOrder(shop, { user, lines, delivery, billing: address, codes: [], language: 'de', oemCode });
    const placed = timeText(daysBefore(shop.now(), age));
    // placeOrder isn't given the age or state, so both are written afterwards. more holds the
    // stage and, for one order, the tracking number.
    shop.database.update('orders', id, { ...more, status: status ?? 'paid', paymentMethod, placed });
    shop.database.run('delete from cartLines where userId = ?', user.id);
  }
}

/** Puts projects into the cart; an empty name stands for the gift box, which has no design. */
function fillCart(shop: Shop, user: User, files: readonly string[]): void {
  for (const file of files) {
    const project = file ? demoProjects.find((each) => each.file === file) : undefined;
    // The empty name leads to the gift box, and so would a name that no demo project has.
    const { albumCode, productCode } = project ?? { albumCode: 'GB-21', productCode: 'GB-21' };
    addLine(shop, user, new Fields({ albumCode, productCode }), 'de');
  }
}
