/*
 * Turns the set of actions allowed for a project into menu entries with text and icon, and tells
 * which of them take away somebody's access; what is allowed is decided beforehand, in
 * `prepareProject`.
 */
import type { ListedProject, ProjectAction } from './project-records';

export interface ProjectEntry {
  readonly action: ProjectAction;
  /**
   * Key of the translation, not the text itself.
   */
  readonly text: string;
  readonly icon: string;
}

/** All actions on projects, in the order of the menus. With the last three, somebody loses access to the project. */
const entries: readonly ProjectEntry[] = [
  { action: 'edit', text: 'web.myproject_edit_project_popup_cta_yes', icon: 'edit' },
  { action: 'preview', text: 'web.my_projects_preview', icon: 'eye' },
  { action: 'rename', text: 'web.my_projects_edit_project_tooltip', icon: 'pencil' },
  { action: 'copy', text: 'web.my_projects_copy_popup_project_save_btn', icon: 'copy' },
  { action: 'share', text: 'web.myphotos_top_sec_share_selected_photos_title', icon: 'users-plus' },
  { action: 'addToCart', text: 'web.my_projects_add_to_cart_popup_cta_add_to_cart', icon: 'shopping-bag-plus' },
  { action: 'unshare', text: 'web.my_projects_unshare_confirm_popup_cta_yes', icon: 'users-minus' },
  { action: 'leave', text: 'web.my_projects_unsubscribe_confirm_popup_cta_yes', icon: 'logout' },
  { action: 'delete', text: 'web.mycart_del_confirm_popup_cta_yes', icon: 'trash' },
];

/**
 * Matched by action, not by position, so a new action of this kind must be added here as well as
 * to `entries`.
 */
const parting: readonly ProjectAction[] = ['unshare', 'leave', 'delete'];
export const isParting = ({ action }: ProjectEntry): boolean => parting.includes(action);

/**
 * The order comes from `entries`, not from the set: a project with delete, copy and edit gets
 * edit, copy, delete.
 */
export const menuEntriesOf = ({ actions }: ListedProject): readonly ProjectEntry[] =>
  entries.filter(({ action }) => actions.has(action));
