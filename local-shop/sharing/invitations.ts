import { editionOf, languagePrefix } from '#editions/editions';
import { pagePaths } from '#editions/pages';
import { isEmail } from '../accounts/account';
import type { Area, Shop, User, UserRequest } from '../area';
import { Refusal } from '../fields';
import { sendMail } from '../mail/mails';
import { message } from '../store/texts';
import type { Invitation } from './tables';

export interface Invited {
  readonly kind: Invitation['kind'];
  readonly id: number;
  readonly emails: readonly string[];
  /** What the owner writes to those who are invited. */
  readonly text: string;
}

const letters = {
  project: { subject: 'projectShared', page: 'PROJECT_SHARE' },
  album: { subject: 'albumShared', page: 'PHOTOS_PREVIEW' },
} as const;

/** Invites each address, and sends the mail again to one that was invited before. */
export function invite(shop: Shop, { user, language }: Pick<UserRequest, 'user' | 'language'>, invited: Invited): void {
  const { kind, id, emails, text } = invited;
  for (const address of emails) {
    const recipient = address.toLowerCase();
    if (!isEmail(recipient)) throw new Refusal(`"${address}" is not an e-mail address.`);
    if (recipient === user.email) throw new Refusal('ownAddress');
    shop.database.run(
      'insert or ignore into invitations (kind, sharedId, email, referenceCode) values (?, ?, ?, ?)',
      ...[kind, id, recipient, crypto.randomUUID()],
    );
    const { referenceCode } = shop.database.get<Invitation>(
      'select referenceCode from invitations where kind = ? and sharedId = ? and email = ?',
      ...[kind, id, recipient],
    )!;
    const { subject, page } = letters[kind];
    const edition = editionOf(user.oemCode);
    const path = `${languagePrefix(edition, language)}/app/${pagePaths(edition, language)[page]}`;
    sendMail(shop, {
      recipient,
      subject: message(language, subject, user.email),
      text,
      // By this link the album's page tells what has become of the invitation.
      link: kind === 'album' ? `${path}?invitation=${referenceCode}` : path,
      language,
    });
  }
}

/** The address whose invitations are the customer's, also before they accept. Guests have none: they may claim any. */
export const invitedAddress = ({ kind, email }: User): string => (kind === 'Normal' ? email : '-');

/** Everyone who has a part in a shared project or album, its owner first. */
export function members({ database }: Shop, kind: Invitation['kind'], id: number, ownerId: string) {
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
      // The program calls projects albums here; what has no type is an album of photos.
      const kind = data.text('type', '') === 'album' ? 'project' : 'album';
      const { changes } = database.run(
        'update invitations set userId = ? where referenceCode = ? and kind = ? and (userId is null or userId = ?)',
        user.id,
        data.filled('referenceCode'),
        kind,
        user.id,
      );
      if (!changes) throw new Refusal('invitationInvalid');
      return {};
    },
  },
};
