/*
 * Fills in what the base session leaves to the editors: name, ways, commands, menu and policy.
 */
import { Injectable } from '@angular/core';
import { type EditorPolicy, instantPolicy } from '#web/canvas/policy';
import type { AlbumSave } from '#web/document/album-save';
import type { Command } from '#web/editors/shared/commands/command';
import type { Menu } from '#web/editors/shared/commands/menu';
import { ProjectSession } from '#web/editors/shared/project-session';
import { usualWays, type Ways } from '#web/editors/shared/ways';
import { commands } from './commands';

/**
 * The spread makes a copy, so the change applies here and `usualWays` stays the same for its other
 * users.
 */
export const instantWays: Ways = { ...usualWays, knowsPhotosByTime: true };

/** What the instant editor adds to the open project. */
@Injectable()
export class InstantSession extends ProjectSession {
  readonly editorName: AlbumSave['editor'] = 'VIREO-INSTANT';
  override readonly ways: Ways = instantWays;
  readonly commands: readonly Command[] = commands;
  readonly menu: Menu = { object: [], page: [] };

  protected policy(): EditorPolicy {
    // Passes a function instead of the product, so the policy can ask for the current product
    // whenever it needs it.
    return instantPolicy(() => this.product());
  }
}
