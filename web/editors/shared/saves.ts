import { signal } from '@angular/core';
import type { Editor } from '#web/canvas/editor';
import type { Project } from '#web/document/project';
import type { StoredCopy } from '#web/projects/save-project';

/** What the shop has of the open project. Opening and saving write it. */
export class Saves {
  /** Nobody had stored the project when it was opened. */
  isNew = false;
  /** Address of the customer whose project it is, once one has signed in. */
  owner?: string;
  /** Whether the project is printed already, as soon as the shop has said so. */
  wasOrdered?: Promise<boolean>;
  /** Somebody else's project may be theirs alone to order, and to copy. */
  readonly mayBeOrdered = signal(true);
  readonly mayBeCopied = signal(true);
  /** Each album of the project, by its code; nothing while nothing may be saved. */
  readonly stored = new Map<string, StoredCopy>();
  readonly storedName = signal('');
  /** When the project was last saved from here. */
  readonly savedAt = signal<number | undefined>(undefined);
  /** Some photos were still on their way at the last save: the shop doesn't offer such a project to be ordered. */
  readonly awaitsPhotos = signal(false);
  /** A save that ended halfway, and the albums that needn't be stored again. */
  halfSaved?: { readonly project: Project; readonly name: string; readonly albums: ReadonlySet<string> };
  /** The last save with all that was asked about it. */
  latest?: Promise<unknown>;
}

/** Whether something would be lost without another save: a change, or no more than a new name. */
export const lacksSave = (
  { canSave, unsaved }: Pick<Editor, 'canSave' | 'unsaved'>,
  name: string,
  { storedName }: Pick<Saves, 'storedName'>,
): boolean => unsaved() || (canSave() && name !== storedName());
