import { computed, Injectable, linkedSignal } from '@angular/core';
import { easyPolicy, type EditorPolicy } from '#web/canvas/policy';
import type { AlbumSave } from '#web/document/album-save';
import { offerLaterPhotos } from '#web/editors/shared/auto-design/later-photos';
import type { Command } from '#web/editors/shared/commands/command';
import type { Menu } from '#web/editors/shared/commands/menu';
import { hasThemes } from '#web/editors/shared/design/themes/choose-theme';
import { sharedCommands } from '#web/editors/shared/commands/shared-commands';
import { type Arrival, ProjectSession } from '#web/editors/shared/project-session';
import { usualWays } from '#web/editors/shared/ways';

export type Step = 'photos' | 'designs' | 'pages';

/** Photos stay in the holders of their layout; a text that nobody wants any more can go. */
const deleteText = sharedCommands('delete').map((command) => ({
  ...command,
  applies: (session: ProjectSession) =>
    command.applies(session) && session.editor.selected().every(({ elementType }) => elementType === 'text'),
}));

/** What the easy editor adds to the open project: the step that the customer is at. */
@Injectable()
export class EasySession extends ProjectSession {
  readonly editorName: AlbumSave['editor'] = 'VIREO-EASY-EDITOR';
  readonly commands: readonly Command[] = [
    ...sharedCommands('undo', 'redo', 'save', 'select-nothing', 'bold', 'italic', 'capitals'),
    ...deleteText,
  ];
  readonly menu: Menu = { object: [], page: [] };
  override readonly ways = { ...usualWays, alwaysLaysOut: true, laysOutExactly: true };

  /** Products without themes have no step for them. */
  readonly steps = computed<readonly Step[]>(() =>
    hasThemes(this) ? ['photos', 'designs', 'pages'] : ['photos', 'pages'],
  );
  /** Another project begins with its photos again. */
  readonly step = linkedSignal<string, Step>({ source: this.albumCode, computation: () => 'photos' });

  /** A photo that is dropped on another one takes its place: nothing lies beside the layout. */
  override addOrReplace(): Promise<'replace'> {
    return Promise.resolve('replace');
  }

  /** On a page the customer has a place for the photo in mind. */
  override async photosCame({ chosen }: Arrival): Promise<void> {
    if (this.step() === 'photos') await offerLaterPhotos(this, chosen);
  }

  protected policy(): EditorPolicy {
    return easyPolicy;
  }
}
