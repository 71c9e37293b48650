import type { Invitee } from '#web/api/records/projects';
import { hasEmailForm } from '#web/core/controls/email';

/** Somebody in the share dialog; without a `sharedWithId` as long as the shop doesn't know of it. */
export type Guest = Pick<Invitee, 'displayEmail' | 'sharedWithId'> & { readonly isWaiting: boolean };

export const guestOf = ({ displayEmail, sharedWithId, shareStatus }: Invitee): Guest => ({
  displayEmail,
  sharedWithId,
  isWaiting: shareStatus === 'Pending',
});

const isSame = (a: string, b: string) => a.toLowerCase() === b.toLowerCase();

/** Text key of why an address can't be invited; empty when it can. */
export function invitationProblem(address: string, own: string, guests: readonly Guest[]): string {
  if (!hasEmailForm(address)) return 'web.register_val_invalid_email';
  if (isSame(address, own)) return 'web.my_projects_share_own_address';
  return guests.some(({ displayEmail }) => isSame(displayEmail, address)) ? 'web.my_projects_share_listed' : '';
}

export const isNew = ({ sharedWithId }: Guest): boolean => !sharedWithId;
