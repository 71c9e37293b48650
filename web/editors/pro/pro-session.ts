import { Injectable } from '@angular/core';
import { proPolicy } from '#web/canvas/policy';
import { ProjectSession } from '#web/editors/shared/project-session';
import { offerDesign } from './auto-design/first-steps';
import { commands } from './commands/commands';
import { menuEntries } from './commands/menu-entries';

/** What the pro editor adds to the open project: its own tools, and the offer to lay pages out by itself. */
@Injectable()
export class ProSession extends ProjectSession {
  readonly editorName = 'VIREO-PRO';
  readonly commands = commands;
  readonly menu = menuEntries;

  protected policy(): typeof proPolicy {
    return proPolicy;
  }

  override photosCame(): Promise<void> {
    return offerDesign(this);
  }
}
