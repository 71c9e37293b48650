import type { Invitee } from '#web/api/records/projects';

/** Somebody in the share dialog. `sharedWithId` is empty until the shop has saved the invitation. */
export type Guest = Pick<Invitee, 'displayEmail' | 'sharedWithId'> & { readonly isWaiting: boolean };

export const guestOf = ({ displayEmail, sharedWithId, shareStatus }: Invitee): Guest => ({
  displayEmail,
  sharedWithId,
  isWaiting: shareStatus === 'Pending',
});

export const isNew = ({ sharedWithId }: Guest): boolean => !sharedWithId;
