import type { Shop, User } from '../area';
import { type Fields, Refusal } from '../fields';
import type { StoredProject } from './tables';

export type ProjectRight = 'see' | 'allowEdit' | 'allowDuplicate' | 'allowOrder';

export const isOwner = (user: User, project: Pick<StoredProject, 'userId'>): boolean =>
  String(project.userId) === user.id;

/** Whether the customer may do that with the project: as its owner, or as somebody it was shared with and who accepted. */
export function mayUse({ database }: Shop, user: User, project: StoredProject, right: ProjectRight): boolean {
  if (isOwner(user, project)) return true;
  if (project.deleted || (right !== 'see' && project[right] !== 'Yes')) return false;
  acceptProjects({ database }, user);
  const accepted = "select 1 from invitations where kind = 'project' and sharedId = ? and userId = ?";
  return database.get(accepted, project.id, user.id) !== undefined;
}

/**
 * Gives a customer who comes with an address the projects that were sent to it: no page asks whether somebody accepts
 * them. A guest may claim any address.
 */
export function acceptProjects({ database }: Pick<Shop, 'database'>, user: User): void {
  if (user.kind !== 'Normal') return;
  const accept = "update invitations set userId = ? where kind = 'project' and userId is null and email = ?";
  database.run(accept, user.id, user.email);
}

/** What somebody who sees the project is told, by what else they wanted. */
const refusals = {
  see: 'notShared',
  allowEdit: 'editNotAllowed',
  allowDuplicate: 'copyNotAllowed',
  allowOrder: 'orderNotAllowed',
} as const satisfies Record<ProjectRight, string>;

/** The project of that code, also a deleted one; whoever asks for it has to see to the rights. */
export const storedProject = ({ database }: Shop, albumCode: string): StoredProject | undefined =>
  database.get<StoredProject>('select * from projects where albumCode = ?', albumCode);

/** The project of that code, or nothing while nobody has saved one. Refuses what the customer may not do with it. */
export function openProject(shop: Shop, user: User, albumCode: string, right: ProjectRight): StoredProject | undefined {
  const project = storedProject(shop, albumCode);
  if (project && !mayUse(shop, user, project, right))
    throw new Refusal(mayUse(shop, user, project, 'see') ? refusals[right] : 'notShared');
  return project;
}

/** The project of that code, which has to exist. Refuses what the customer may not do with it. */
export function existingProject(shop: Shop, user: User, albumCode: string, right: ProjectRight): StoredProject {
  const project = openProject(shop, user, albumCode, right);
  if (!project) throw new Refusal('goneFromAccount');
  return project;
}

/** When each project that was ordered was ordered last, by its code: whoever did, everyone sees it as it is printed. */
export const orderedProjects = ({ database }: Shop, albumCodes: readonly string[]): ReadonlyMap<string, string> =>
  new Map(
    database
      .all<{ albumCode: string; placed: string }>(
        // Nothing is printed of an order that was only begun, or was cancelled.
        `select albumCode, placed from orderLines join orders on orderId = orders.id
         where status != 'open' and stage != 'CANCELLED' and albumCode in (select value from json_each(?)) order by orders.id`,
        JSON.stringify(albumCodes),
      )
      .map(({ albumCode, placed }) => [albumCode, placed]),
  );

/** A project's code, which becomes part of file names and addresses. */
export function albumCodeOf(data: Fields, name = 'albumCode'): string {
  const code = data.filled(name);
  if (!/^[\w-]{1,80}$/.test(code)) throw new Refusal(`"${name}" is not the code of a project.`);
  return code;
}
