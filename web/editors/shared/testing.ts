import { computed, signal } from '@angular/core';
import type { ProjectSession } from './project-session';
import { Saves } from './saves';

/** A session of an open project, with only those `parts` that the tested tools need. */
export function testSession(parts: { readonly [Part in keyof ProjectSession]?: unknown }): ProjectSession {
  const occupied: ProjectSession['occupied'] = signal(undefined);
  const state = signal('open');
  return {
    ...{ state, occupied, busy: computed(() => occupied()?.occupation ?? ''), saves: new Saves() },
    ...parts,
  } as unknown as ProjectSession;
}
