import { inject, Injectable, Injector, signal } from '@angular/core';
import { proPolicy } from '#web/canvas/policy';
import { autoDesignConfirm, canAutoDesign, isProjectNotEmpty } from '#web/editors/shared/auto-design/auto-design';
import { putTurnedDesign } from '#web/editors/shared/design/apply-theme';
import { DesignStore } from '#web/editors/shared/design/design-store';
import { offerLaterPhotos } from '#web/editors/shared/auto-design/later-photos';
import { type Arrival, ProjectSession } from '#web/editors/shared/project-session';
import { offerDesign } from './auto-design/first-steps';
import { commands } from './commands/commands';
import { menuEntries } from './commands/menu-entries';

/** What the pro editor adds to the open project: its own tools, and the offer to lay pages out by itself. */
@Injectable()
export class ProSession extends ProjectSession {
  readonly editorName = 'VIREO-PRO';
  readonly commands = commands;
  readonly menu = menuEntries;
  /** Id of the panel that an answer of the customer's leads to. */
  readonly wantedPanel = signal('');
  private readonly screen = inject(Injector);

  protected policy(): typeof proPolicy {
    return proPolicy;
  }

  override get designPages(): (() => Promise<void>) | undefined {
    return canAutoDesign(this) ? () => autoDesignConfirm(this) : undefined;
  }

  override productTurned(): Promise<void> {
    return putTurnedDesign(this, this.screen.get(DesignStore));
  }

  override photosCame({ chosen }: Arrival): Promise<void> {
    if (isProjectNotEmpty(this)) return offerLaterPhotos(this, chosen);
    // It needs this session, which isn't there before its own fields are.
    return offerDesign(this, this.screen.get(DesignStore), () => this.wantedPanel.set('designs'));
  }
}
