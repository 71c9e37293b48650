import { SPINE_TEXT } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** Selects all that can be moved together: backgrounds, overlays and the spine's text stay out of it. */
export function selectAll({ editor }: ProjectSession): void {
  editor.settle();
  const { objects } = editor.page()!;
  const together = ['image', 'text', 'clipart'];
  editor.selection.set(
    objects
      .filter(({ elementType, name }) => together.includes(elementType) && name !== SPINE_TEXT)
      .map(({ elementId }) => elementId),
  );
}

export function selectNothing({ editor }: ProjectSession): void {
  editor.settle();
  editor.selection.set([]);
}
