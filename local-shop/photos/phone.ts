/*
 * Hands a customer's session over to a phone by means of a code that is valid for a limited time.
 * The page, signed in as the customer, requests the code for an album, and the phone later
 * exchanges it for a session of its own.
 */
import { digest, openSession } from '../accounts/sessions';
import type { Area } from '../area';
import { dayMs } from '../dates';
import { Refusal } from '../fields';
import { albumCodeOf, openProject } from '../projects/access';

export const phoneTables = `
  create table if not exists phoneLinks (
    hash text primary key,
    userId integer not null references users on delete cascade,
    albumCode text not null,
    until text not null
  );`;

/** Upload from a phone. The page shows a QR code whose address lets the phone upload photos to the same album. */
export const phoneUpload: Area = {
  'qrcodescanner/encryptqrcode': {
    token: 'user',
    handle({ data, user }, shop) {
      const albumCode = albumCodeOf(data);
      // Checked here because the phone later gets its session without another check of the
      // project.
      openProject(shop, user, albumCode, 'allowEdit');
      const encryptedHash = crypto.randomUUID();
      // The phone can add photos for one day.
      const until = new Date(shop.now().getTime() + dayMs).toISOString();
      // Only the digest is stored, so the code itself can't be read back from the table.
      shop.database.insert('phoneLinks', { hash: digest(encryptedHash), userId: user.id, albumCode, until });
      return { encryptedHash };
    },
  },

  'qrcodescanner/decryptqrcode': {
    token: 'default',
    handle({ data }, shop) {
      // Both times come from toISOString, so comparing them as text compares them in time. The row
      // stays, so the code works repeatedly until it expires.
      const link = shop.database.get<{ userId: number; albumCode: string }>(
        'select userId, albumCode from phoneLinks where hash = ? and until > ?',
        ...[digest(data.filled('hash')), shop.now().toISOString()],
      );
      if (!link) throw new Refusal('linkExpired');
      return { data: { auth: openSession(shop, String(link.userId), link.albumCode), albumCode: link.albumCode } };
    },
  },

  'qrcodescanner/set': { token: 'default', handle: () => ({}) },
};
