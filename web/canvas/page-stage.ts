import type { Signal } from '@angular/core';
import {
  ActiveSelection,
  config,
  type FabricObject,
  Point as FabricPoint,
  Textbox,
  type Transform,
  type TPointerEventInfo,
} from 'fabric';
import { withObjects, withPage } from '#web/document/changes';
import { isOnSide, liesAcross } from '#web/document/layout/sides';
import { isOver } from '#web/document/placement/bounds';
import {
  type Background,
  type Box,
  isContentLocked,
  isFilled,
  type Page,
  type PageObject,
  type Photo,
  type Point,
  type Size,
  type Text,
} from '#web/document/project';
import type { Pictures } from '#web/photos/pictures/pictures';
import type { Editor } from './editor';
import { applyRecord, isLive, recordAfterGesture } from './objects/live';
import { PictureBox } from './objects/picture-box';
import { showAngle } from './stage/angle-label';
import type { HandleLook } from './stage/handles';
import { drawHolderSigns } from './stage/marks';
import { PageCanvas } from './stage/page-canvas';
import { type Margins, PageInView, type ScreenPoint } from './stage/page-in-view';
import { PageObjects } from './stage/page-objects';
import { LONG_PRESS_MS, watchPresses } from './stage/presses';
import { Selecting } from './stage/selecting';
import { Snapping } from './stage/snapping-lines';
import { Typing, type TypingPlace } from './stage/typing';
import type { StepName } from './step-name';
import { loadFaces } from './texts/faces';
import type { PageText } from './texts/page-text';

export interface StageOptions extends Size {
  /** Space around the whole page, in pixels, for handles and for controls that float over the canvas. */
  readonly margin?: number | Margins;
  /** The accessible name of the field in which texts are typed. */
  readonly fieldName?: string;
  /** Called when the customer has done something that the surrounding screen reacts to. */
  readonly happened?: (event: StageEvent) => void;
}

/** What the customer has done on the page, for the surrounding screen to react to. */
export type StageEvent =
  /** A photo was picked up by a long press, to be carried to another holder or page. `at` is a point on the screen. */
  | { readonly kind: 'picked'; readonly photo: Photo; readonly at: Point }
  /** A photo was dropped on another one or on the facing page, at `place`. It is back where it was. */
  | { readonly kind: 'dropped'; readonly photo: Photo; readonly place: Point }
  /** Objects were moved, resized or turned by hand, and the project is up to date. */
  | { readonly kind: 'placed' }
  /** The customer tried to drag an object that can't be moved. */
  | { readonly kind: 'stuck' }
  /** A picture was double-clicked, or a text that isn't typed on the page. */
  | { readonly kind: 'opened'; readonly object: Photo | Background | Text }
  /** An object was clicked, not dragged. `place` is a point on the page. */
  | { readonly kind: 'clicked'; readonly object: PageObject; readonly place: Point };

const DOUBLE_TAP_MS = 400;

/** Shows the records of one page on a canvas, and turns gestures and typing into changes of these records. */
export class PageStage {
  readonly canvas: PageCanvas;
  private readonly objects: PageObjects;
  readonly selecting: Selecting;
  private readonly typing: Typing;
  private readonly snapping: Snapping;
  private readonly endings: (() => void)[];
  private page?: Page;
  /** A page update that arrived while the customer held an object. It waits, so that it can't move the object. */
  private later?: Page;
  private inHand = false;
  private lastTap?: { readonly target?: FabricObject; readonly at: number };
  private readonly view: PageInView;
  /** Where the page lies on the canvas, in pixels. */
  readonly pageBox: Signal<Box>;
  /** The text in which the customer is typing, and the characters selected there. */
  readonly typingPlace: Signal<TypingPlace | undefined>;

  constructor(
    element: HTMLCanvasElement,
    private readonly editor: Editor,
    pictures: Pictures,
    private readonly options: StageOptions,
  ) {
    followScreen();
    const look: HandleLook = { colour: getComputedStyle(element).getPropertyValue('--select').trim() || '#1668e3' };
    this.canvas = new PageCanvas(element, {
      width: options.width,
      height: options.height,
      renderOnAddRemove: false,
      controlsAboveOverlay: true,
      selection: editor.policy.selectSeveral,
      selectionKey: ['shiftKey', 'ctrlKey', 'metaKey'],
      // With this key, the customer can drag a selected object that lies under another one.
      altSelectionKey: 'altKey',
      perPixelTargetFind: true,
      targetFindTolerance: 4,
      selectionBorderColor: look.colour,
      selectionLineWidth: 1,
      uniScaleKey: null,
      altActionKey: null,
      stopContextMenu: false,
    });
    this.view = new PageInView(this.canvas, options.margin);
    this.pageBox = this.view.box;
    this.objects = new PageObjects(this.canvas, editor, pictures, look, () => this.typing);
    this.selecting = new Selecting(this.canvas, editor, this.objects, look);
    this.snapping = new Snapping(this.canvas, editor);
    this.typing = new Typing(editor, {
      recordOf: (text) => this.objects.recordOf(text) as Text,
      shows: (text, record) => this.objects.note(text, record),
      restore: (text) => applyRecord(text, this.objects.recordOf(text)),
    });
    this.typingPlace = this.typing.place;
    this.canvas.marks = (surface, pixelsPerCm) => drawHolderSigns(this.objects.boxes, editor, surface, pixelsPerCm);
    showAngle(this.canvas);
    this.watchCanvas();
    this.endings = [
      pictures.hold(() => this.objects.showing),
      editor.onSettle(() => this.settle()),
      watchPresses(this.canvas, editor.policy, {
        photoOf: (box) => this.objects.recordOf(box) as Photo,
        picked: (photo, at) => this.tell({ kind: 'picked', photo, at }),
        panned: () => this.commit('pan'),
        hold: (inHand) => (inHand ? (this.inHand = true) : this.endGesture()),
      }),
    ];
  }

  private watchCanvas(): void {
    let chosen: FabricObject | undefined;
    let since = 0;
    this.canvas.on({
      'mouse:down:before': ({ e }) => {
        chosen = this.canvas.getActiveObject();
        since = e.timeStamp;
      },
      'mouse:down': ({ target }) => {
        const isFirst = this.editor.policy.firstPressOnlySelects && target !== chosen;
        if (isFirst && this.canvas._currentTransform?.action === 'drag') this.canvas._currentTransform = null;
      },
      'before:transform': () => (this.inHand = true),
      // Without a transform, the event marks the end of typing, which is already in the project.
      'object:modified': ({ transform }) => {
        if (!transform || this.droppedElsewhere(transform)) return;
        this.commit(transform.action ?? 'modified');
        if (transform.action !== 'pan') this.tell({ kind: 'placed' });
      },
      'mouse:up': (event) => {
        this.endGesture();
        if (event.isClick) {
          const { e } = event;
          const isFinger = e.type === 'touchend';
          // The right mouse button opens the menu of the selected object, and so does a long press with a finger.
          const isForMenu = isFinger ? e.timeStamp - since >= LONG_PRESS_MS : 'button' in e && e.button > 0;
          this.clicked(event, isForMenu);
          if (isFinger && !isForMenu) this.tapped(event);
        } else if (event.target?.selectable && event.target.lockMovementX) this.tell({ kind: 'stuck' });
      },
      // The browser's menu has nothing useful to offer here, and editors may have their own.
      contextmenu: ({ e }) => e.preventDefault(),
      'text:editing:entered': ({ target }) => {
        (target as PageText).hiddenTextarea!.ariaLabel = this.options.fieldName ?? null;
        this.typing.begin(target as PageText);
      },
      'text:selection:changed': ({ target }) => this.typing.chosen(target as Textbox),
      'text:changed': ({ target }) => this.typing.typed(target as Textbox),
      'text:editing:exited': ({ target }) => this.typing.end(target as Textbox),
      'mouse:dblclick': ({ target }) => this.opened(target),
    });
  }

  private opened(target?: FabricObject): void {
    const record = target && this.objects.has(target) ? this.objects.recordOf(target) : undefined;
    const isTypedElsewhere = record?.elementType === 'text' && !(target as Textbox).editable;
    if (isTypedElsewhere || record?.elementType === 'image' || record?.elementType === 'background')
      this.tell({ kind: 'opened', object: record });
  }

  /** Returns the place on the page under a point of the screen, in centimetres, and the topmost object there. */
  under(at: ScreenPoint): { place: Point; object?: PageObject } {
    const place = this.view.placeUnder(at);
    const hit = this.topmostAt(place);
    return { place, object: hit && this.objects.recordOf(hit) };
  }

  private topmostAt(place: Point): FabricObject | undefined {
    const point = new FabricPoint(place);
    const { x, y } = point.transform(this.canvas.viewportTransform);
    return this.canvas
      .getObjects()
      .findLast(
        (object) => object.evented && object.containsPoint(point) && !this.canvas.isTargetTransparent(object, x, y),
      );
  }

  /** Starts typing in a text of the open page, with all its words selected or with the cursor at their end. */
  type(elementId: string, at: 'all' | 'end' = 'all'): void {
    const page = this.editor.page();
    if (page) void this.show(page);
    const text = this.objects.objectOf(elementId);
    if (!(text instanceof Textbox) || !text.editable) return;
    this.editor.selection.set([elementId]);
    this.selecting.follow();
    text.enterEditing();
    text.selectAll();
    if (at === 'end') text.setSelectionStart(text.selectionEnd);
    this.canvas.requestRenderAll();
  }

  /** Changes the look of the text in which the customer is typing. The customer can go on typing. */
  restyle(step: StepName, change: (text: Text) => Text): void {
    const active = this.canvas.getActiveObject();
    if (active instanceof Textbox && active.isEditing) this.typing.restyle(active, step, change);
  }

  /** Shows the current state of a page. Returns the names of pictures that couldn't be loaded. */
  async show(page: Page): Promise<string[]> {
    if (this.inHand) {
      this.later = page;
      return [];
    }
    const fits = page.width === this.page?.width && page.height === this.page.height;
    if (page.id !== this.page?.id) this.view.centre();
    const texts = page === this.page ? [] : page.objects;
    this.page = this.canvas.page = page;
    if (!fits) this.view.fit();
    const loading = this.follow(page);
    this.canvas.requestRenderAll();
    void loadFaces(texts).then((arrived) => {
      if (!arrived) return;
      this.objects.relayoutTexts();
      this.canvas.drawAnew();
    });
    return this.fetched(loading);
  }

  /** Requests the pictures that couldn't be loaded again. Returns the names of those that still can't be loaded. */
  retry(): Promise<string[]> {
    const lacking = this.objects.boxes.filter((box) => box.lack);
    for (const box of lacking) box.shows = {};
    return this.fetched(this.objects.loadAgain(lacking));
  }

  /** Updates the photos on the page after some of them have changed. */
  photosChanged(): Promise<string[]> {
    return this.fetched(this.objects.loadAgain());
  }

  resize(size: Size): void {
    followScreen();
    this.canvas.setDimensions(size);
    this.refit();
  }

  /** Changes the space around the page, for controls that have appeared or disappeared over the canvas. */
  leaveRoom(margin: number | Margins): void {
    this.view.margin = margin;
    this.refit();
  }

  /** Zooms the page; 1 shows all of it. The point `at` of the screen, or else the middle, keeps its place. */
  zoomTo(zoom: number, at?: ScreenPoint): void {
    if (this.view.zoomTo(zoom, at)) this.refit();
  }

  /** Scrolls a page that is larger than the canvas, by pixels. */
  panBy(across: number, down: number): void {
    this.view.panBy(across, down);
    this.view.fit();
    this.canvas.requestRenderAll();
  }

  /** Ends typing because the customer continues elsewhere. */
  stopTyping(): void {
    const active = this.canvas.getActiveObject();
    if (active instanceof Textbox && active.isEditing) this.typing.finish(active);
  }

  /** Returns the keyboard focus to the text in which the customer is typing. */
  resumeTyping(): void {
    const active = this.canvas.getActiveObject();
    if (active instanceof Textbox) active.hiddenTextarea?.focus();
  }

  async dispose(): Promise<void> {
    this.settle();
    this.stopTyping();
    for (const end of this.endings) end();
    // The canvas library would draw once more before it ends, when the pictures are already released.
    this.canvas.cancelRequestedRender();
    await this.canvas.dispose();
  }

  /** Writes typing and gestures under way into the project. */
  private settle(): void {
    const active = this.canvas.getActiveObject();
    if (active instanceof Textbox && active.isEditing) this.typing.settle();
    if (this.canvas._currentTransform) this.canvas.endCurrentTransform();
    this.endGesture();
  }

  /** Shows a page. Dissolves a multiple selection first, because its objects have their own coordinates. */
  private follow(page: Page): Promise<string[]>[] {
    let loading: Promise<string[]>[] = [];
    this.selecting.withoutReporting(() => {
      const several = this.canvas.getActiveObject() instanceof ActiveSelection;
      if (several && this.objects.differsFrom(page)) this.canvas.discardActiveObject();
      loading = this.objects.follow(page);
    });
    this.selecting.follow();
    return loading;
  }

  private async fetched(loading: readonly Promise<string[]>[]): Promise<string[]> {
    if (!loading.length) return [];
    const failed = (await Promise.all(loading)).flat();
    this.canvas.drawAnew();
    return failed;
  }

  private refit(): void {
    this.view.fit();
    this.canvas.requestRenderAll();
    void this.photosChanged();
  }

  /** Reports a photo that was dragged onto another one or to the facing page, if the editor finds a place for it. */
  private droppedElsewhere({ action, target }: Pick<Transform, 'action' | 'target'>): boolean {
    const { policy, context } = this.editor;
    if (!policy.laysOutDropped || action !== 'drag' || !(target instanceof PictureBox)) return false;
    const [page, photo] = [this.page!, this.objects.recordOf(target)];
    const moved = recordAfterGesture(target, photo);
    const isOnLeft = (object: PageObject) => isOnSide(object, page, 'left', context().product);
    const isBeside = isOnLeft(moved) !== isOnLeft(photo) && !liesAcross(moved, page);
    const isNewlyOver = (other: PageObject) =>
      other.elementType === 'image' && isOver(moved, other) && !isOver(photo, other) && !isOver(moved, photo);
    if (!isFilled(photo) || isContentLocked(photo) || !(isBeside || page.objects.some(isNewlyOver))) return false;
    applyRecord(target, photo);
    this.canvas.requestRenderAll();
    this.tell({ kind: 'dropped', photo, place: { x: moved.left + moved.width / 2, y: moved.top + moved.height / 2 } });
    return true;
  }

  private commit(action: string): void {
    const objects = this.canvas.getActiveObjects().filter(isLive);
    const moved = new Map(objects.map((object) => [this.objects.idOf(object)!, object]));
    if (action !== 'pan') this.snapping.leaveMargin();
    const { resized } = this.editor.policy;
    this.editor.changeByHand(stepNames[action] ?? 'object_change', (project) => {
      const next = withObjects(project, [...moved.keys()], (record) => {
        const object = moved.get(record.elementId)!;
        // Applies only what the gesture has changed, because the record may have got other changes in the meantime.
        if (action !== 'pan') return recordAfterGesture(object, record);
        const { cropX, cropY } = (object as PictureBox).record;
        return { ...record, cropX, cropY } as PageObject;
      });
      const [id] = moved.keys();
      if (!resized || action === 'drag' || action === 'pan' || moved.size !== 1) return next;
      const before = this.objects.recordOf(moved.get(id!)!);
      return withPage(next, this.page!.id, (page) =>
        resized(
          page,
          before,
          page.objects.find(({ elementId }) => elementId === id)!,
        ),
      );
    });
  }

  private endGesture(): void {
    this.inHand = false;
    this.snapping.end();
    const page = this.later;
    this.later = undefined;
    if (page) void this.show(page);
  }

  /** Detects double taps. The canvas library handles touches itself, so the browser reports no double click. */
  private tapped({ e: { timeStamp }, target }: TPointerEventInfo): void {
    const { lastTap } = this;
    const isSecond = !!target && target === lastTap?.target && timeStamp - lastTap.at < DOUBLE_TAP_MS;
    this.lastTap = isSecond ? undefined : { target, at: timeStamp };
    if (isSecond) this.opened(target);
  }

  /**
   * Selects objects that a press alone doesn't select. A press on a background or overlay begins a selection frame, and
   * a press on a member of a multiple selection may move them all.
   */
  private clicked({ e, target, scenePoint: { x, y } }: TPointerEventInfo, isForMenu: boolean): void {
    const id = target && this.objects.idOf(target);
    if (id && target.evented && !target.selectable) this.editor.selection.set([id]);
    if (target instanceof ActiveSelection && !isForMenu && !e.shiftKey) {
      const member = target.getObjects().find((each) => each === this.topmostAt({ x, y }));
      if (member) this.editor.selection.set([this.objects.idOf(member)!]);
    }
    this.selecting.follow();
    if (id && !isForMenu) this.tell({ kind: 'clicked', object: this.objects.recordOf(target!), place: { x, y } });
  }

  private tell(event: StageEvent): void {
    this.options.happened?.(event);
  }
}

/** The names of undo steps for gestures. */
const stepNames: Readonly<Record<string, StepName>> = {
  pan: 'photomove',
  drag: 'object_move',
  scale: 'object_scale',
  scaleX: 'object_scale',
  scaleY: 'object_scale',
  resizing: 'object_scale',
  rotate: 'object_rotate',
};

/** The canvas library reads the pixel ratio only once, but the window may have moved to another screen. */
function followScreen(): void {
  if (config.devicePixelRatio !== devicePixelRatio) config.configure({ devicePixelRatio });
}
