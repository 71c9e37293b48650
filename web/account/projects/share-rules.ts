import type { Invitee } from '#web/api/records/projects';

/** Somebody in the share dialog; without a `sharedWithId` as long as the shop doesn't know of it. */
export type Guest = Pick<Invitee, 'displayEmail' | 'sharedWithId'> & { readonly isWaiting: boolean };

export const guestOf = ({ displayEmail, sharedWithId, shareStatus }: Invitee): Guest => ({
  displayEmail,
  sharedWithId,
  isWaiting: shareStatus === 'Pending',
});

export const isNew = ({ sharedWithId }: Guest): boolean => !sharedWithId;
