/**
 * One row for each email address with which a project or photo album is shared. `userId` is the customer who accepted
 * the invitation.
 */
export const sharingTables = `
  create table if not exists invitations (
    id integer primary key autoincrement,
    kind text not null check (kind in ('project', 'album')),
    sharedId integer not null,
    email text not null,
    referenceCode text not null unique,
    userId integer references users on delete cascade,
    unique (kind, sharedId, email)
  );`;

export interface Invitation {
  readonly id: number;
  readonly kind: 'project' | 'album';
  /** The project's or album's id. */
  readonly sharedId: number;
  readonly email: string;
  /** Secret of the mailed link. */
  readonly referenceCode: string;
  readonly userId: number | null;
}
