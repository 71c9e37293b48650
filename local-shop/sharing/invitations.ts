import type { Area, Shop, User } from '../area';
import { Refusal } from '../fields';
import type { Invitation } from './tables';

type Kind = Invitation['kind'];

/** Invites each address once; asked again, it gets the same link again. */
export function invite(shop: Shop, user: User, kind: Kind, id: number, emails: readonly string[]): void {
  for (const address of emails) {
    const email = address.toLowerCase();
    if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) throw new Refusal(`"${address}" is not an e-mail address.`);
    if (email === user.email) throw new Refusal('This is your own address.');
    shop.database.run(
      'insert or ignore into invitations (kind, sharedId, email, referenceCode) values (?, ?, ?, ?)',
      kind,
      id,
      email,
      crypto.randomUUID(),
    );
  }
}

/** Everyone who has a part in it, its owner first. */
export function members({ database }: Shop, kind: Kind, id: number, ownerId: string) {
  const owner = database.get<{ email: string }>('select email from users where id = ?', ownerId);
  const invited = database.all<Invitation>('select * from invitations where kind = ? and sharedId = ?', kind, id);
  const member = (displayEmail: string, sharedWithId: string, Owner: string, status: string) => ({
    displayEmail,
    sharedWithId,
    Owner,
    status,
    shareStatus: status,
  });
  return [
    member(owner?.email ?? '', '', 'Yes', 'Accepted'),
    ...invited.map((each) => member(each.email, String(each.id), 'No', each.userId ? 'Accepted' : 'Pending')),
  ];
}

export const invitations: Area = {
  /** Accepts the invitation that the mailed link names. */
  'user/sharedalbumstatusupdate': {
    token: 'user',
    handle({ data, user }, { database }) {
      const kind = data.text('type', '') === 'album' ? 'project' : 'album';
      const { changes } = database.run(
        'update invitations set userId = ? where referenceCode = ? and kind = ? and (userId is null or userId = ?)',
        user.id,
        data.filled('referenceCode'),
        kind,
        user.id,
      );
      if (!changes) throw new Refusal('This invitation is no longer valid.');
      return {};
    },
  },
};
