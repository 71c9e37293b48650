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
  /** The owner's message to the invited people. */
  readonly text: string;
}

const letters = {
  project: { subject: 'projectShared', page: 'PROJECT_SHARE' },
  album: { subject: 'albumShared', page: 'PHOTOS_PREVIEW' },
} as const;

/** Invites each address. An address that was already invited gets the mail again. */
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
      // With this link, the album's page shows the state of the invitation.
      link: kind === 'album' ? `${path}?invitation=${referenceCode}` : path,
      language,
    });
  }
}

/**
 * The email address whose invitations belong to the customer, even before they are accepted. Customers without a
 * confirmed address have none, because they may have entered any address.
 */
export const invitedAddress = ({ kind, email }: User): string => (kind === 'Normal' ? email : '-');

/** All members of a shared project or album, the owner first. */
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
  /**
   * Accepts the invitation that the mailed link names. If the invited address has a confirmed account, only its owner
   * can. The person who has sent the invitation can't accept it either.
   */
  'user/sharedalbumstatusupdate': {
    token: 'user',
    handle({ data, user }, { database }) {
      // The program calls a project "album" here. A request without a type is about a photo album.
      const kind = data.text('type', '') === 'album' ? 'project' : 'album';
      const { changes } = database.run(
        `update invitations set userId = ?1 where referenceCode = ? and kind = ?
         and (userId is null or userId = ?1)
         and (email = ? or email not in (select email from users where kind = 'Normal'))
         and sharedId not in (select id from ${kind === 'project' ? 'projects' : 'photoAlbums'} where userId = ?1)`,
        ...[user.id, data.filled('referenceCode'), kind, invitedAddress(user)],
      );
      if (!changes) throw new Refusal('invitationInvalid');
      return {};
    },
  },
};
