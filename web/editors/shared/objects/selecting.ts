/*
 * Replaces the selection of the open page, after calling `settle`, with the ids of its objects
 * that can be grouped or with nothing.
 */
import { canBeGrouped } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** Selects all objects that can be moved together. */
export function selectAll({ editor }: ProjectSession): void {
  editor.settle();
  editor.selection.set(
    editor
      .page()!
      .objects.filter(canBeGrouped)
      .map(({ elementId }) => elementId),
  );
}

export function selectNothing({ editor }: ProjectSession): void {
  editor.settle();
  editor.selection.set([]);
}
