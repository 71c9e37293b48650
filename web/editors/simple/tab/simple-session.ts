import { Injectable } from '@angular/core';
import { simplePolicy } from '#web/canvas/policy';
import { autoDesign, isProjectNotEmpty } from '#web/editors/shared/auto-design/auto-design';
import { ProjectSession } from '#web/editors/shared/project-session';
import { commands, menu } from './commands';

/** What the simple editor adds to the open project of a tab. */
@Injectable()
export class SimpleSession extends ProjectSession {
  readonly editorName = 'VIREO-LITE';
  readonly commands = commands;
  readonly menu = menu;

  protected policy(): typeof simplePolicy {
    return simplePolicy;
  }

  override async photosCame(): Promise<void> {
    if (!isProjectNotEmpty(this)) await autoDesign(this);
  }
}
