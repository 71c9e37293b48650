import type { Provider } from '@angular/core';
import { DesignMemory } from './auto-design/design-memory';
import { DatesForLater } from './calendar/dates-for-later';
import { EDITOR_KIND, type EditorKind } from './editor-kind';
import { Opening } from './opening';
import { PhotoIntake } from './photos/photo-intake';
import { ProjectLibrary } from './photos/project-library';
import { ProjectPhotos } from './photos/project-photos';
import { ProjectSession } from './project-session';
import { TextWork } from './texts/text-work';

/** The session of an editor's screen, and the services that all editors need for as long as the session lasts. */
export const editorProviders = (kind: EditorKind): Provider[] => [
  { provide: EDITOR_KIND, useValue: kind },
  ProjectSession,
  Opening,
  ProjectPhotos,
  PhotoIntake,
  ProjectLibrary,
  DesignMemory,
  DatesForLater,
  TextWork,
];
