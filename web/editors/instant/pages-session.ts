import { Injectable, signal } from '@angular/core';
import { addAmongPages } from '#web/document/layout/automatic/among-pages';
import { autoDesign, isProjectNotEmpty } from '#web/editors/shared/auto-design/auto-design';
import { moving } from '#web/editors/shared/pages/box-photos';
import type { PhotoTarget } from '#web/editors/shared/project-session';
import { InstantSession } from './instant-session';
import { commands, menu } from './page/commands';

/** The open project of a product with pages: its photos come first, and its pages fill themselves. */
@Injectable()
export class PagesSession extends InstantSession {
  override readonly commands = commands;
  override readonly menu = menu;
  override readonly photoTarget: PhotoTarget = {
    name: signal('').asReadonly(),
    tooltip: 'se.side_panel.add_all_photos_tooltip_text',
    usedText: 'resources.show_used_tooltip',
    add: (photos) =>
      this.editor.change('add_image', (project) => addAmongPages(project, photos, moving(this), this.page())),
  };

  override async photosCame(): Promise<void> {
    if (!isProjectNotEmpty(this)) await autoDesign(this);
  }
}
