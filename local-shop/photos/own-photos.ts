import type { Shop, User } from '../area';
import { Refusal } from '../fields';
import type { StoredPhoto } from './tables';

/** Finds the customer's photos by their ids, in that order. Refuses ids of other customers' photos. */
export function ownPhotos({ database }: Shop, user: User, ids: readonly string[]): StoredPhoto[] {
  const photos = database.all<StoredPhoto>(
    `select * from photos where userId = ? and isDeleted = 0 and id in (select cast(value as integer) from json_each(?))`,
    user.id,
    JSON.stringify(ids),
  );
  if (!ids.length || photos.length < new Set(ids).size) throw new Refusal('goneFromAccount');
  const places = new Map(ids.map((id, place) => [id, place]));
  return photos.toSorted((one, other) => places.get(String(one.id))! - places.get(String(other.id))!);
}
