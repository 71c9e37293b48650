import { computed, signal } from '@angular/core';
import type { Editor } from '#web/canvas/editor';
import type { ProjectSession } from './project-session';
import { ProjectView } from './project-view';
import { Saves } from './saves';

/** A session of an open project, with only those `parts` that the tested tools need. */
export function testSession(parts: { readonly [Part in keyof ProjectSession]?: unknown }): ProjectSession {
  const occupied: ProjectSession['occupied'] = signal(undefined);
  const state = signal('open');
  const { pageId = signal('') } = (parts.editor ?? {}) as Partial<Editor>;
  return {
    view: new ProjectView(pageId),
    ...{ state, occupied, busy: computed(() => occupied()?.occupation ?? ''), saves: new Saves() },
    ...parts,
  } as unknown as ProjectSession;
}
