import type { Shop, User } from '../area';
import { type Fields, Refusal } from '../fields';
import { isPlaced } from '../orders/tables';
import { ordersBeingPaid } from '../payment/ledger';
import type { StoredProject } from './tables';

export type ProjectRight = 'see' | 'allowEdit' | 'allowDuplicate' | 'allowOrder';

export const isOwner = (user: User, project: Pick<StoredProject, 'userId'>): boolean =>
  String(project.userId) === user.id;

/** Whether the customer has a right to a project, either as its owner or because they accepted an invitation to it. */
export function mayUse({ database }: Shop, user: User, project: StoredProject, right: ProjectRight): boolean {
  if (isOwner(user, project)) return true;
  if (project.deleted || (right !== 'see' && project[right] !== 'Yes')) return false;
  acceptProjects({ database }, user);
  const accepted = "select 1 from invitations where kind = 'project' and sharedId = ? and userId = ?";
  return database.get(accepted, project.id, user.id) !== undefined;
}

/**
 * Accepts all invitations to projects that were sent to the customer's email address, because no page asks customers to
 * accept them. The address has to be confirmed, as guests may enter any address.
 */
export function acceptProjects({ database }: Pick<Shop, 'database'>, user: User): void {
  if (user.kind !== 'Normal') return;
  const accept = "update invitations set userId = ? where kind = 'project' and userId is null and email = ?";
  database.run(accept, user.id, user.email);
}

/** Messages for customers who can see a project but lack another right to it. */
const refusals = {
  see: 'notShared',
  allowEdit: 'editNotAllowed',
  allowDuplicate: 'copyNotAllowed',
  allowOrder: 'orderNotAllowed',
} as const satisfies Record<ProjectRight, string>;

/** Finds a project by its code, even if it is deleted. The caller has to check the customer's rights. */
export const storedProject = ({ database }: Shop, albumCode: string): StoredProject | undefined =>
  database.get<StoredProject>('select * from projects where albumCode = ?', albumCode);

/** Finds a project by its code. Undefined if nobody has saved one yet. Refuses customers who lack the right. */
export function openProject(shop: Shop, user: User, albumCode: string, right: ProjectRight): StoredProject | undefined {
  const project = storedProject(shop, albumCode);
  if (project && !mayUse(shop, user, project, right))
    throw new Refusal(mayUse(shop, user, project, 'see') ? refusals[right] : 'notShared');
  return project;
}

/** Finds a project by its code. Refuses codes without a project, and customers who lack the right. */
export function existingProject(shop: Shop, user: User, albumCode: string, right: ProjectRight): StoredProject {
  const project = openProject(shop, user, albumCode, right);
  if (!project) throw new Refusal('goneFromAccount');
  return project;
}

/**
 * Time of the last order of each ordered project, by project code. Orders of all customers count, because everyone sees
 * the project as it is printed. So do orders that are being paid, because the customer pays for the project as it is.
 */
export function orderedProjects(shop: Shop, albumCodes: readonly string[]): ReadonlyMap<string, string> {
  const ordered = shop.database.all<{ albumCode: string; placed: string }>(
    // Open and cancelled orders aren't printed.
    `select albumCode, placed from orderLines join orders on orderId = orders.id
     where (${isPlaced} or orders.id in (select value from json_each(?))) and stage != 'CANCELLED'
     and albumCode in (select value from json_each(?)) order by orders.id`,
    ...[JSON.stringify(ordersBeingPaid(shop)), JSON.stringify(albumCodes)],
  );
  return new Map(ordered.map(({ albumCode, placed }) => [albumCode, placed]));
}

/** Reads a project's code, which becomes part of file names and addresses. */
export function albumCodeOf(data: Fields, name = 'albumCode'): string {
  const code = data.filled(name);
  if (!/^[\w-]{1,80}$/.test(code)) throw new Refusal(`"${name}" is not the code of a project.`);
  return code;
}
