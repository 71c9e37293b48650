import { signal } from '@angular/core';
import type { CartItem } from '#web/api/records/cart';
import type { Identity } from '#web/api/session/user-info';
import type { Editor } from '#web/canvas/editor';
import type { Project } from '#web/document/project';
import { isDesigned } from '#web/document/read-project';
import type { StoredCopy } from '#web/projects/save-project';

/** What the shop has stored of the open project. Set when the project is opened and saved. */
export class Saves {
  /** Whether the project had never been stored when it was opened. */
  isNew = false;
  /** Whether the shop only has what the program designed and saved itself. */
  isDraft = false;
  /** The customer who works on the project. Set once somebody has signed in. */
  owner?: Identity;
  /** Whether the project was ordered before, as soon as the shop has answered. */
  wasOrdered?: Promise<boolean>;
  /** False if the owner of a shared project doesn't let others order or copy it. */
  readonly mayBeOrdered = signal(true);
  readonly mayBeCopied = signal(true);
  /** The stored albums of the project, by their codes. Empty as long as nothing may be saved. */
  readonly stored = new Map<string, StoredCopy>();
  readonly storedName = signal('');
  /** When the project was last saved in this window. */
  readonly savedAt = signal<number | undefined>(undefined);
  /** What the customer last opened or saved, if an automatic save has replaced it in the shop. */
  replaced?: Project;
  /** Whether some photos were still uploading at the last save. The shop doesn't let such a project be ordered. */
  readonly awaitsPhotos = signal(false);
  /** The project with the materials that the shop's cart has, if the project is in it. */
  asInCart?: Project;
  /** Lines that have left the cart because their albums were deleted. Undo can bring the albums back. */
  readonly deletedLines = new Map<string, CartItem>();
  /** A save that failed halfway, with the albums that needn't be stored again. */
  halfSaved?: { readonly project: Project; readonly name: string; readonly albums: ReadonlySet<string> };
  /** The latest save, including all questions that it asks. */
  latest?: Promise<unknown>;
}

/** Whether the shop has a version of the project. The next save replaces it, also in the cart. */
export const hasStored = ({ stored }: Pick<Saves, 'stored'>): boolean =>
  [...stored.values()].some(({ xml }) => isDesigned(xml));

/** Whether there is anything to save: a change of the project, or just a new name. */
export const lacksSave = (
  { canSave, unsaved }: Pick<Editor, 'canSave' | 'unsaved'>,
  name: string,
  { storedName }: Pick<Saves, 'storedName'>,
): boolean => unsaved() || (canSave() && name !== storedName());
