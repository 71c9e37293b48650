/*
 * Reads albums.json and builds its albums from users and photos that must exist already. All
 * albums are created in one transaction, each with numbered photos and with invitations brought
 * into the wanted state. Second uploads follow afterwards, because they wait for files, which the
 * synchronous callback of the transaction doesn't do.
 */
import { readFileSync } from 'node:fs';
import type { Shop, User } from '../area';
import { daysBefore, timeText } from '../dates';
import type { StoredPhoto } from '../photos/tables';
import { customerFolders } from '../projects/folders';
import { invite } from '../sharing/invitations';

interface DemoAlbums {
  readonly albums: readonly {
    readonly owner: string;
    readonly albumName: string;
    readonly isShared: boolean;
    readonly cover?: string;
    readonly textMessages?: string;
    /** File names by the email address of the person who added them. */
    readonly photos: Readonly<Record<string, readonly string[]>>;
    readonly invitations: readonly (readonly [email: string, state: 'accepted' | 'pending' | 'withdrawn'])[];
  }[];
  /** Photos that the first customer has uploaded a second time. */
  readonly again: readonly {
    readonly file: string;
    readonly album: string;
    readonly image: string;
    readonly daysAgo: number;
  }[];
}

/** Creates albums with photos of several people, invitations in every state, and duplicate photos. */
export async function giveMoreAlbums(shop: Shop, users: readonly User[]): Promise<void> {
  const { albums, again } = JSON.parse(readFileSync(new URL('albums.json', import.meta.url), 'utf8')) as DemoAlbums;
  shop.database.transaction(() => {
    for (const album of albums) giveAlbum(shop, users, album);
  });
  for (const twin of again) await uploadAgain(shop, twin);
}

function giveAlbum(shop: Shop, users: readonly User[], demo: DemoAlbums['albums'][number]): void {
  const { database } = shop;
  const { owner, albumName, isShared, cover, textMessages = '', photos, invitations } = demo;
  // Owners, people who added photos and people who accepted must be among the given users. Someone
  // who is merely invited needn't be.
  const userOf = (email: string) => users.find((user) => user.email === email);
  const user = userOf(owner)!;
  const row = { userId: user.id, albumName, isShared: Number(isShared), textMessages };
  const albumId = database.insert('photoAlbums', row);
  let place = 0;
  for (const [email, files] of Object.entries(photos))
    for (const file of files) {
      const photoId = photoOf(shop, userOf(email)!, file);
      // The place runs on across people: if the first adds two photos and the next three, they get
      // 1 to 5.
      database.insert('albumPhotos', { albumId, photoId, place: ++place });
      if (file === cover) database.update('photoAlbums', albumId, { coverId: photoId });
    }
  for (const [email, state] of invitations) {
    // Each invitation is first made in the ordinary way. A withdrawn one is then deleted, an
    // accepted one gets the user's id, and a pending one stays as it is.
    invite(shop, { user, language: 'de' }, { kind: 'album', id: albumId, emails: [email], text: textMessages });
    const which = "where kind = 'album' and sharedId = ? and email = ?";
    if (state === 'withdrawn') database.run(`delete from invitations ${which}`, albumId, email);
    if (state === 'accepted')
      database.run(`update invitations set userId = ? ${which}`, userOf(email)!.id, albumId, email);
  }
}

/** Finds a customer's photo by its name. If the customer doesn't have it, copies another customer's photo. */
function photoOf({ database }: Shop, user: User, file: string): number {
  const known = database.all<StoredPhoto>('select * from photos where imageName = ? order by id', file);
  // A user's id is a string, so the id in the photo record is converted before the strict
  // comparison.
  const own = known.find(({ userId }) => String(userId) === user.id);
  if (own) return own.id;
  // At least one customer must have the photo. The old id is left out so that the copy gets its
  // own; album and image stay, so both records lead to the same file.
  const { id: _, ...photo } = known[0]!;
  return database.insert('photos', { ...photo, userId: user.id });
}

async function uploadAgain(shop: Shop, { file, album, image, daysAgo }: DemoAlbums['again'][number]): Promise<void> {
  const { database, files, now } = shop;
  const { id: _, ...photo } = database.get<StoredPhoto>('select * from photos where imageName = ? order by id', file)!;
  const folder = customerFolders.photos;
  // A second upload gets its own file, unlike the copies of photoOf. Its record keeps the name and
  // owner of the first.
  await files.write(`${folder}/${album}/${image}`, (await files.read(`${folder}/${photo.album}/${photo.image}`))!);
  const added = daysBefore(now(), daysAgo);
  const again = { album, image, isFavourite: 'No', imported: timeText(added), added: added.toISOString() };
  database.insert('photos', { ...photo, ...again });
}
