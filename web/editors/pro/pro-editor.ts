import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { localizedUrl, pageRoute } from '#web/core/edition/globals';
import { ContextMenu } from '#web/editors/shared/commands/context-menu';
import { CommandKeys } from '#web/editors/shared/commands/keys';
import { DesignStore } from '#web/editors/shared/design/design-store';
import { editorProviders } from '#web/editors/shared/editor-providers';
import { EditorRoute } from '#web/editors/shared/editor-route';
import { PageIssuesList } from '#web/editors/shared/pages/page-issues';
import { PageStrip } from '#web/editors/shared/pages/page-strip';
import { PageDrop } from '#web/editors/shared/photos/page-drop';
import { PhotoIntake } from '#web/editors/shared/photos/photo-intake';
import { EditorPreview } from '#web/editors/shared/preview/editor-preview';
import { roomForPreview } from '#web/editors/shared/preview/open-preview';
import { TextPlaces } from '#web/editors/shared/texts/text-places';
import { TopBar } from '#web/editors/shared/top-bar';
import { LookAround } from '#web/editors/shared/workspace/look-around';
import { MinimapView } from '#web/editors/shared/workspace/minimap';
import { OpenPage } from '#web/editors/shared/workspace/open-page';
import { ZoomTools } from '#web/editors/shared/workspace/zoom-tools';
import { FileDrop } from '#web/photos/intake/file-drop';
import { leadThroughAdvent } from './advent/advent-steps';
import { AutoLayoutSwitch, ShuffleLayout } from './layouts/layout-buttons';
import { HintBubble } from './objects/toolbar/hint-bubble';
import { ObjectToolbar } from './objects/toolbar/object-toolbar';
import { PageTools } from './pages/page-tools';
import { previewAcross } from './preview-across';
import { pro } from './pro';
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
    Icon,
    LookAround,
    MinimapView,
    NgComponentOutlet,
    ObjectToolbar,
    OpenPage,
    PageDrop,
    PageIssuesList,
    PageStrip,
    PageTools,
    ShuffleLayout,
    TextPlaces,
    TopBar,
    TranslatePipe,
    WorkspaceTools,
    ZoomTools,
  ],
  providers: [editorProviders(pro), DesignStore],
  templateUrl: './pro-editor.html',
  styleUrl: './pro-editor.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProEditor extends EditorRoute {
  protected readonly year = new Date().getFullYear();
  protected readonly intake = inject(PhotoIntake);
  /** Space for the toolbars above and below the page and the preview beside it. */
  protected readonly margins = computed(() => ({
    // The object toolbar takes two rows on a phone in portrait orientation.
    top: innerWidth < 640 && innerHeight >= 500 ? 104 : 68,
    right: 40 + (this.session.view.hasPreview() ? roomForPreview() : 0),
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
    leadThroughAdvent(this.session);
    typeInDialog(this.session);
    previewAcross(this.session);
  }

  /** Opens a legal page of the shop in a new window, so that the project stays open. */
  protected read(route: string): void {
    const address = localizedUrl(route);
    if (window.desktopBridge) window.desktopBridge.openNewWindow(address);
    else open(`#${address}`, '_blank', 'noopener');
  }
}
