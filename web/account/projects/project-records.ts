import type { Invitee, ProjectListEntry } from '#web/api/records/projects';
import { isDiscontinued } from '#web/api/stored-projects';
import { traitsOf } from '#web/document/product-traits';
import { projectPicture } from '#web/photos/pictures/project-picture';
import { shownDay } from '../profile/profile-record';

/** The list of the customer's own projects, or of those that several people see. */
export type ProjectView = 'own' | 'shared';

/**
 * What has to be done before a project can be edited. `unavailable`: its product is no longer made. `held`: it has a
 * cart line that the cart doesn't show.
 */
export type ProjectState = 'unavailable' | 'ordered' | 'inCart' | 'held' | 'open';

export type ProjectAction =
  'edit' | 'preview' | 'rename' | 'copy' | 'share' | 'addToCart' | 'unshare' | 'leave' | 'delete';

/** A project of the list with everything that the screens need, calculated once. Times are texts from the shop. */
export interface ListedProject {
  readonly entry: ProjectListEntry;
  readonly isOwner: boolean;
  readonly state: ProjectState;
  readonly actions: ReadonlySet<ProjectAction>;
  readonly picture: string;
  /** Text key of the project's status. */
  readonly status: string;
  /** Everybody invited but the owner. */
  readonly invitees: readonly Invitee[];
}

function stateOf({ productStatus, ordered, existInCart, cartId }: ProjectListEntry): ProjectState {
  if (isDiscontinued(productStatus)) return 'unavailable';
  if (ordered === 'Yes') return 'ordered';
  if (existInCart > 0) return 'inCart';
  return cartId > 0 ? 'held' : 'open';
}

type Rule = (entry: ProjectListEntry, isOwner: boolean, view: ProjectView) => boolean;

/** The conditions under which an action is allowed. */
const allowed: Readonly<Record<ProjectAction, Rule>> = {
  edit: (entry, isOwner) =>
    isOwner || (entry.allowEdit !== 'No' && !(entry.allowDuplicate === 'No' && entry.ordered === 'Yes')),
  preview: (entry) => traitsOf(entry.preview).isPreviewed,
  rename: (_, isOwner) => isOwner,
  copy: (entry, isOwner) => isOwner || entry.allowDuplicate === 'Yes',
  share: (entry, isOwner) => ['everybody', isOwner && 'owner'].includes(traitsOf(entry.preview).isSharedBy),
  addToCart: (entry, isOwner) =>
    !entry.cartId &&
    (isOwner || entry.allowOrder === 'Yes') &&
    stateOf(entry) !== 'unavailable' &&
    // Photos that aren't uploaded yet would be missing in print.
    entry.uploadInProgress === 'No',
  unshare: (entry, isOwner) => isOwner && entry.isShared === 'Yes',
  leave: (_, isOwner, view) => view === 'shared' && !isOwner,
  delete: (entry, isOwner, view) => view === 'own' && isOwner && !entry.cartId,
};

export function prepareProject(entry: ProjectListEntry, view: ProjectView): ListedProject {
  const isOwner = entry.isOwner === 'Yes';
  const state = stateOf(entry);
  const actions = Object.keys(allowed) as ProjectAction[];
  return {
    entry,
    isOwner,
    state,
    actions: new Set(actions.filter((action) => allowed[action](entry, isOwner, view))),
    picture: projectPicture(entry),
    status: statusOf(entry),
    invitees: entry.email.filter(({ Owner }) => Owner !== 'Yes'),
  };
}

function statusOf({ cartId, ordered }: ProjectListEntry): string {
  if (cartId) return 'web.my_projects_incart_status';
  return ordered === 'Yes' ? 'web.my_projects_ordered_status' : 'web.my_projects_open_status';
}

/**
 * Formats "2026-12-28 09:15:00" for the edition's country, for example as "28.12.2026 09:15", or only its day. Empty if
 * the text isn't a time.
 */
export function shownTime(text: string, part: 'minute' | 'day' = 'minute'): string {
  const day = shownDay(text);
  const [, time] = /[ T](\d\d:\d\d)/.exec(text) ?? [];
  return day && time && part === 'minute' ? `${day} ${time}` : day;
}
