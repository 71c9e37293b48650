import { NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, effect, inject, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LibIconComponent } from '#web/core/controls/icon';
import { localizedUrl, pageRoute } from '#web/core/edition/globals';
import { FileDrop } from '#web/photos/intake/file-drop';
import { ContextMenu } from '#web/editors/shared/commands/context-menu';
import { CommandKeys } from '#web/editors/shared/commands/keys';
import { PageIssuesList } from '#web/editors/shared/pages/page-issues';
import { PageTiles } from '#web/editors/shared/pages/page-tiles';
import { PageDrop } from '#web/editors/shared/photos/page-drop';
import { DesignStore } from '#web/editors/shared/design/design-store';
import { EditorPreview } from '#web/editors/shared/preview/editor-preview';
import { roomForPreview, showFirstPreview } from '#web/editors/shared/preview/open-preview';
import { ProjectPhotos } from '#web/editors/shared/photos/project-photos';
import { EditorRoute } from '#web/editors/shared/editor-route';
import { ProjectSession } from '#web/editors/shared/project-session';
import { PanelPlace } from '#web/editors/shared/panel';
import { TextPlaces } from '#web/editors/shared/texts/text-places';
import { TopBar } from '#web/editors/shared/top-bar';
import { LookAround } from '#web/editors/shared/workspace/look-around';
import { MinimapView } from '#web/editors/shared/workspace/minimap';
import { OpenPage } from '#web/editors/shared/workspace/open-page';
import { ZoomTools } from '#web/editors/shared/workspace/zoom-tools';
import { HintBubble } from './objects/toolbar/hint-bubble';
import { ObjectToolbar } from './objects/toolbar/object-toolbar';
import { AutoLayoutSwitch, ShuffleLayout } from './layouts/layout-buttons';
import { leadThroughAdvent } from './advent/advent-steps';
import { offerPhotos } from './auto-design/first-steps';
import { panels, type RailEntry } from './panels';
import { PageTools } from './pages/page-tools';
import { ProSession } from './pro-session';
import { typeInDialog } from './texts/type-in-dialog';
import { WorkspaceTools } from './workspace/workspace-tools';

/** The pro editor: every page can be designed freely. */
@Component({
  selector: 'app-pro-editor',
  imports: [
    CommandKeys,
    AutoLayoutSwitch,
    ContextMenu,
    EditorPreview,
    FileDrop,
    HintBubble,
    LibIconComponent,
    LookAround,
    MinimapView,
    NgComponentOutlet,
    NgTemplateOutlet,
    ObjectToolbar,
    OpenPage,
    PageDrop,
    PageIssuesList,
    PageTiles,
    PageTools,
    ShuffleLayout,
    TextPlaces,
    TopBar,
    TranslatePipe,
    WorkspaceTools,
    ZoomTools,
  ],
  providers: [ProSession, { provide: ProjectSession, useExisting: ProSession }, ProjectPhotos, DesignStore],
  templateUrl: './pro-editor.html',
  styleUrl: './pro-editor.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProEditorComponent extends EditorRoute {
  protected readonly year = new Date().getFullYear();
  protected readonly photos = inject(ProjectPhotos);
  protected readonly designs = inject(DesignStore);

  protected readonly panels = computed(() =>
    panels.filter(({ applies }) => applies?.(this.session, this.designs) ?? true),
  );
  protected readonly panel = new PanelPlace(this.panels, panels[0]);
  /** Room for what floats above and below the page, and beside it. */
  protected readonly margins = computed(() => ({
    top: 68,
    right: 40 + (this.session.hasPreview() ? roomForPreview() : 0),
    bottom: 104,
    left: 40,
  }));
  protected readonly legal = [
    { text: 'terms.agb_text', route: pageRoute('AGB') },
    { text: 'terms.privacy_text', route: pageRoute('PRIVACYPOLICY_PREVIEW') },
    { text: 'terms.impressum_text', route: pageRoute('IMPRESSUM') },
  ];

  constructor() {
    super();
    const { session } = this;
    effect(() => {
      if (!session.hasShown()) return;
      untracked(() => {
        if (this.panel.isWaiting()) this.choose(this.panels()[0]!);
        showFirstPreview(session);
        void offerPhotos(session, this.photos);
      });
    });
    const { wantedPanel } = inject(ProSession);
    effect(() => {
      const entry = this.panels().find(({ id }) => id === wantedPanel());
      if (!entry) return;
      wantedPanel.set('');
      untracked(() => this.panel.open()?.id !== entry.id && this.choose(entry));
    });
    leadThroughAdvent(session);
    typeInDialog(session);
  }

  protected choose(entry: RailEntry): void {
    if ('load' in entry) void this.panel.toggle(entry);
    else void entry.run(this.session, this.designs, this.photos);
  }

  /** In a window of its own: the project stays open. */
  protected read(route: string): void {
    const address = localizedUrl(route);
    if (window.desktopBridge) window.desktopBridge.openNewWindow(address);
    else open(`#${address}`, '_blank', 'noopener');
  }
}
