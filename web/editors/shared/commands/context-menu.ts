import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LONG_PRESS_MS } from '#web/canvas/stage/presses';
import { MenuAt, type MenuPlace } from '#web/core/controls/menu-at';
import { fillsSide } from '#web/document/layout/sides';
import type { Point } from '#web/document/project';
import { selectedKind, selectedObjects } from '../objects/rights';
import { pagePlace } from '../photos/screen-place';
import { ProjectSession } from '../project-session';
import { CommandButton } from './command-button';
import { isInUseElsewhere } from './keys';
import { menuFor } from './menu';

interface Opened extends MenuPlace {
  readonly about: 'object' | 'page';
  /** Place on the page for pasted objects. */
  readonly place?: Point;
}

const STILL_PX = 8;

/** Context menu of the object or page under the pointer. Opens on a right click, a long press or a key. */
@Component({
  selector: 'app-context-menu',
  imports: [CommandButton, MenuAt, TranslatePipe],
  templateUrl: './context-menu.html',
  styleUrl: './context-menu.css',
  host: {
    '(document:pointerdown)': 'pressed($event)',
    '(document:pointerup)': 'released($event)',
    '(document:contextmenu)': 'asked($event)',
    '(document:keydown)': 'keyPressed($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContextMenu {
  private readonly session = inject(ProjectSession);
  protected readonly opened = signal<Opened | undefined>(undefined);
  protected readonly sections = computed(() => {
    const opened = this.opened();
    if (!opened) return [];
    return menuFor(this.session, opened.about === 'object' && isGround(this.session) ? 'ground' : opened.about);
  });
  protected readonly title = computed(() => {
    const kind = this.opened()?.about === 'object' && selectedKind(selectedObjects(this.session));
    return kind ? `topmenu.selected_object_type_${kind}` : 'right_click_menu.page_title';
  });
  private finger?: { readonly x: number; readonly y: number; readonly since: number };

  protected pressed({ target, pointerType, clientX, clientY, timeStamp }: PointerEvent): void {
    const isFinger = pointerType !== 'mouse' && isPage(target);
    this.finger = isFinger ? { x: clientX, y: clientY, since: timeStamp } : undefined;
  }

  protected released(event: PointerEvent): void {
    const { finger } = this;
    this.finger = undefined;
    if (!finger || event.timeStamp - finger.since < LONG_PRESS_MS) return;
    if (Math.hypot(event.clientX - finger.x, event.clientY - finger.y) <= STILL_PX) this.open(event);
  }

  protected asked(event: MouseEvent): void {
    if (!isPage(event.target)) return;
    event.preventDefault();
    // With a finger, the customer may still want to drag the object. The menu then opens on release.
    if (!this.finger) this.open(event);
  }

  protected keyPressed(event: KeyboardEvent): void {
    const isMenuKey = event.key === 'ContextMenu' || (event.key === 'F10' && event.shiftKey);
    const stage = this.session.view.stage();
    if (!isMenuKey || !stage || isInUseElsewhere(event)) return;
    event.preventDefault();
    const corner = stage.canvas.upperCanvasEl.getBoundingClientRect();
    const { left, top, width, height } = stage.pageBox();
    const [object] = selectedObjects(this.session);
    const page = this.session.editor.page()!;
    const [x, y] = object
      ? [(object.left + object.width / 2) / page.width, (object.top + object.height / 2) / page.height]
      : [0.5, 0.5];
    this.show(object ? 'object' : 'page', {
      clientX: corner.left + left + x * width,
      clientY: corner.top + top + y * height,
    });
  }

  /** Selects the object under the pointer, unless it is already one of the selected objects. */
  private open(event: MouseEvent): void {
    const { editor, view } = this.session;
    const object = view.stage()?.under(event).object;
    if (!view.stage()) return;
    editor.settle();
    if (!object) editor.selection.set([]);
    else if (!editor.selection().includes(object.elementId)) editor.selection.set([object.elementId]);
    this.show(object ? 'object' : 'page', event, pagePlace(this.session, event));
  }

  private show(about: Opened['about'], at: { clientX: number; clientY: number }, place?: Point): void {
    this.opened.set({ about, left: at.clientX, top: at.clientY, place });
  }
}

const isPage = (target: EventTarget | null): boolean =>
  target instanceof HTMLCanvasElement && !!target.closest('app-page-view');

/**
 * Whether the selected object covers the page: a background, an overlay, a month, or a photo that fills a side. The
 * menu then also offers commands for the page, because the page can't be clicked anywhere else.
 */
function isGround(session: ProjectSession): boolean {
  const [object, ...others] = selectedObjects(session);
  const page = session.editor.page();
  if (!object || !page || others.length) return false;
  if (['background', 'overlay', 'calendar-grid'].includes(object.elementType)) return true;
  return object.elementType === 'image' && fillsSide(object, page, session.product());
}
