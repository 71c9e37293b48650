/*
 * Lets owners share projects, set the members' rights and remove members, and lets members look at
 * a shared project or leave it. Who takes part is kept in `invitations`, while the rights are
 * columns of the project and so hold for all its members alike. Routes for owners look the project
 * up with `ownProject` first; those for members use `existingProject` or rely on the conditions in
 * `leave`. Photo albums share the same table and the same helpers under another kind.
 */
import type { Area, Shop, User } from '../area';
import { Refusal, yes } from '../fields';
import { existingProject } from '../projects/access';
import type { StoredProject } from '../projects/tables';
import { message } from '../store/texts';
import { invite, invitedAddress, members } from './invitations';

/**
 * These names are request fields and columns of `projects` at once. Their order has to match the
 * update in 'album/updatesharedproject', which fills its placeholders by position.
 */
const rights = ['allowEdit', 'allowDuplicate', 'allowOrder'] as const;

export const sharedProjects: Area = {
  /** Renames a shared project, changes the rights of its members and invites more people. */
  'album/updatesharedproject': {
    token: 'user',
    isOnce: true,
    handle({ data, user, language }, shop) {
      // The id may come under any of three names; `||` also passes over a field that is there but
      // empty.
      const project = ownProject(shop, user, data.text('albumId', '') || data.text('ID', '') || data.text('id', ''));
      const text = data.text('textMessages', project.textMessages);
      const allowed = rights.map((right) => yes(data.flag(right, project[right] === 'Yes')));
      shop.database.run(
        'update projects set projectName = ?, textMessages = ?, allowEdit = ?, allowDuplicate = ?, allowOrder = ? where id = ?',
        data.text('projectName', '') || project.projectName,
        text,
        ...allowed,
        project.id,
      );
      invite(shop, { user, language }, { kind: 'project', id: project.id, emails: data.codes('emails', ''), text });
      // Read after `invite`, so the list already holds the new addresses as 'Pending'.
      return { email: members(shop, 'project', project.id, user.id) };
    },
  },

  /** Shares a project with one person. */
  'album/share': {
    token: 'user',
    isOnce: true,
    handle({ data, user, language }, shop) {
      const project = ownProject(shop, user, data.text('albumCode'));
      const text = data.text('sharedText', '');
      invite(shop, { user, language }, { kind: 'project', id: project.id, emails: [data.filled('email')], text });
      return { message: message(language, 'invited') };
    },
  },

  'album/shareddetail': {
    token: 'user',
    handle({ data, user }, shop) {
      const project = existingProject(shop, user, data.text('albumCode'), 'see');
      // `members` puts the owner first, and `slice(1)` drops that entry. The owner's id comes from
      // the project, because the customer asking may be only a member.
      const shared = members(shop, 'project', project.id, String(project.userId)).slice(1);
      return { data: shared.map((member) => ({ ...member, shareMode: '1' })) };
    },
  },

  'album/removesharedprojectemail': {
    token: 'user',
    isOnce: true,
    handle({ data, user }, shop) {
      const project = ownProject(shop, user, data.text('id', '') || data.text('albumCode', ''));
      if (data.flag('UnsharefromAll', false)) {
        // Unlike `uninvite`, this doesn't refuse when there is nothing to delete.
        shop.database.run("delete from invitations where kind = 'project' and sharedId = ?", project.id);
        return { displayEmail: '' };
      }
      return uninvite(shop, 'project', project.id, data.text('email', ''), data.text('sharedWithId', ''));
    },
  },

  'album/removesharedalbumemail': {
    token: 'user',
    isOnce: true,
    handle({ data, user }, shop) {
      // Refuses an album of another customer before any invitation is touched.
      const { id } = shop.database.owned<{ id: number }>(user, 'photoAlbums', { id: data.count('id') });
      return uninvite(shop, 'album', id, data.text('email', ''), data.text('sharedWithId', ''));
    },
  },

  'album/unsubscribealbum': {
    token: 'user',
    isOnce: true,
    handle({ data, user }, shop) {
      leave(shop, user, 'project', existingProject(shop, user, data.text('albumId'), 'see').id);
      return {};
    },
  },

  'album/unsubscribe': {
    token: 'user',
    isOnce: true,
    handle({ data, user }, shop) {
      leave(shop, user, 'album', data.count('albumId'));
      return {};
    },
  },

  'album/sharingpermissions': { token: 'user', handle: () => ({ data: [{ shareMode: '1' }] }) },

  'album/albumsharing': {
    token: 'user',
    handle({ data, user }, shop) {
      const project = ownProject(shop, user, data.text('albumCode'));
      // Only '2' allows editing; every other mode takes the right away.
      const allowEdit = yes(data.text('shareMode') === '2');
      shop.database.run('update projects set allowEdit = ? where id = ?', allowEdit, project.id);
      return {};
    },
  },
};

/** Finds one of the customer's own projects by id or code. */
export function ownProject(shop: Shop, user: User, name: string): StoredProject {
  // `?1` is used twice, so the name is passed once. Comparing the id as text makes "17" find
  // project 17, but not "017".
  const project = shop.database.get<StoredProject>(
    'select * from projects where (albumCode = ?1 or cast(id as text) = ?1) and userId = ?2',
    ...[name, user.id],
  );
  if (!project) throw new Refusal('goneFromAccount');
  return project;
}

/**
 * Removes one invitation, named by its id or its address; either is enough. A missing id arrives
 * as '' and becomes 0, which no row has, since the ids count up from 1. The address is put in
 * lower case because `invite` stores it that way.
 */
function uninvite({ database }: Shop, kind: string, sharedId: number, email: string, invitationId: string) {
  const { changes } = database.run(
    'delete from invitations where kind = ? and sharedId = ? and (id = ? or email = ?)',
    ...[kind, sharedId, Number(invitationId), email.toLowerCase()],
  );
  if (!changes) throw new Refusal('invitationInvalid');
  return { displayEmail: email };
}

/**
 * Removes the customer's own invitation, accepted or still open. Once somebody has accepted, only
 * `userId` counts and no longer the address. Customers without a confirmed address can leave only
 * what they have accepted, because `invitedAddress` gives '-' for them.
 */
function leave({ database }: Shop, user: User, kind: string, sharedId: number): void {
  const { changes } = database.run(
    `delete from invitations where kind = ? and sharedId = ? and (userId = ? or (userId is null and email = ?))`,
    ...[kind, sharedId, user.id, invitedAddress(user)],
  );
  if (!changes) throw new Refusal('notShared');
}
