import type { Signal } from '@angular/core';
import {
  ActiveSelection,
  config,
  type FabricObject,
  Point as FabricPoint,
  Textbox,
  type TPointerEventInfo,
} from 'fabric';
import { withObjects, withPage } from '#web/document/changes';
import type { Background, Box, Page, PageObject, Photo, Point, Size, Text } from '#web/document/project';
import type { Pictures } from '#web/photos/pictures/pictures';
import type { Editor } from './editor';
import { loadFaces } from './texts/faces';
import { showAngle } from './stage/angle-label';
import { applyLook, type HandleLook } from './stage/handles';
import { applyRecord, isLive, recordOf } from './objects/live';
import { drawMarks } from './stage/marks';
import { PageCanvas } from './stage/page-canvas';
import { type Margins, PageInView, type ScreenPoint } from './stage/page-in-view';
import { PageObjects } from './stage/page-objects';
import type { PictureBox } from './objects/picture-box';
import { watchPresses } from './stage/presses';
import { Snapping } from './stage/snapping-lines';
import { Typing, type TypingPlace } from './stage/typing';
import type { PageText } from './texts/page-text';

export interface StageOptions extends Size {
  /** Room around the whole page, in pixels, for handles and for what floats over the canvas. */
  readonly margin?: number | Margins;
  /** Called when a filled photo was pressed long, to be carried to another holder or page; `at` is on the screen. */
  readonly picked?: (photo: Photo, at: Point) => void;
  /** Called when objects were moved, resized or turned by hand and the project has it. */
  readonly placed?: () => void;
  /** Called when the customer pulled at what can't be moved. */
  readonly stuck?: () => void;
  /** Called when a picture was double clicked, or a text that isn't typed on the page. */
  readonly opened?: (object: Photo | Background | Text) => void;
  /** Called when an object was clicked, not dragged; `place` is on the page. */
  readonly clicked?: (object: PageObject, place: Point) => void;
  /** Called when something was typed that the typeface can't draw. */
  readonly unprintable?: () => void;
}

/** One page on a canvas: shows its records, and turns gestures and typing into changes of them. */
export class PageStage {
  readonly canvas: PageCanvas;
  private readonly look: HandleLook;
  private readonly objects: PageObjects;
  private readonly typing: Typing;
  private readonly snapping: Snapping;
  private readonly endings: (() => void)[];
  private page?: Page;
  /** What arrived while the customer held an object: a record never moves it out of the hand. */
  private later?: Page;
  private inHand = false;
  private silent = false;
  private readonly view: PageInView;
  /** Where the page lies on the canvas, in pixels. */
  readonly pageBox: Signal<Box>;
  /** Where the customer types now. */
  readonly typingPlace: Signal<TypingPlace | undefined>;

  constructor(
    element: HTMLCanvasElement,
    private readonly editor: Editor,
    pictures: Pictures,
    private readonly options: StageOptions,
  ) {
    followScreen();
    this.look = { colour: getComputedStyle(element).getPropertyValue('--select').trim() || '#1668e3' };
    this.canvas = new PageCanvas(element, {
      width: options.width,
      height: options.height,
      renderOnAddRemove: false,
      controlsAboveOverlay: true,
      selection: editor.policy.selectSeveral,
      selectionKey: ['shiftKey', 'ctrlKey', 'metaKey'],
      // Takes hold of a selected object that lies under another.
      altSelectionKey: 'altKey',
      selectionBorderColor: this.look.colour,
      selectionLineWidth: 1,
      uniScaleKey: null,
      altActionKey: null,
      stopContextMenu: false,
    });
    this.view = new PageInView(this.canvas, options.margin);
    this.pageBox = this.view.box;
    this.objects = new PageObjects(this.canvas, editor, pictures, this.look, (text) => this.typing.finish(text));
    this.snapping = new Snapping(this.canvas, editor);
    this.typing = new Typing(
      editor,
      {
        recordOf: (text) => this.objects.recordOf(text) as Text,
        shows: (text, record) => this.objects.note(text, record),
        restore: (text) => applyRecord(text, this.objects.recordOf(text)),
      },
      () => this.options.unprintable?.(),
    );
    this.typingPlace = this.typing.place;
    this.canvas.marks = (surface, pixelsPerCm) => drawMarks(this.objects.boxes, editor, surface, pixelsPerCm);
    showAngle(this.canvas);
    this.watchCanvas();
    this.endings = [
      pictures.hold(() => this.objects.showing),
      editor.whenSettling(() => this.settle()),
      watchPresses(this.canvas, editor.policy, {
        photoOf: (box) => this.objects.recordOf(box) as Photo,
        picked: options.picked,
        panned: () => this.commit('pan'),
        hold: (inHand) => (inHand ? (this.inHand = true) : this.endGesture()),
      }),
    ];
  }

  private watchCanvas(): void {
    let chosen: FabricObject | undefined;
    this.canvas.on({
      'mouse:down:before': () => (chosen = this.canvas.getActiveObject()),
      'mouse:down': ({ target }) => {
        const isFirst = this.editor.policy.firstPressOnlySelects && target !== chosen;
        if (isFirst && this.canvas._currentTransform?.action === 'drag') this.canvas._currentTransform = null;
      },
      'before:transform': () => (this.inHand = true),
      // Without a transform it is the end of typing, which is written back already.
      'object:modified': ({ transform }) => {
        if (!transform) return;
        this.commit(transform.action ?? 'modified');
        if (transform.action !== 'pan') this.options.placed?.();
      },
      'mouse:up': (event) => {
        this.endGesture();
        if (event.isClick) this.clicked(event);
        else if (event.target?.selectable && event.target.lockMovementX) this.options.stuck?.();
      },
      // The browser's menu has nothing to offer here; editors may have one of their own.
      contextmenu: ({ e }) => e.preventDefault(),
      'selection:created': () => this.report(),
      'selection:updated': () => this.report(),
      'selection:cleared': () => this.report(),
      'text:editing:entered': ({ target }) => this.typing.begin(target as PageText),
      'text:selection:changed': ({ target }) => this.typing.chosen(target as Textbox),
      'text:changed': ({ target }) => this.typing.typed(target as Textbox),
      'text:editing:exited': ({ target }) => this.typing.end(target as Textbox),
      'mouse:dblclick': ({ target }) => {
        const record = target && this.objects.has(target) ? this.objects.recordOf(target) : undefined;
        const isTypedElsewhere = record?.elementType === 'text' && !(target as Textbox).editable;
        if (isTypedElsewhere || record?.elementType === 'image' || record?.elementType === 'background')
          this.options.opened?.(record);
      },
    });
  }

  /** What lies under a point of the screen: the place on the page, in centimetres, and the topmost object there. */
  under(at: ScreenPoint): { place: Point; object?: PageObject } {
    const place = this.view.placeUnder(at);
    const point = new FabricPoint(place);
    const hit = this.canvas.getObjects().findLast((object) => object.evented && object.containsPoint(point));
    return { place, object: hit && this.objects.recordOf(hit) };
  }

  /** Lets the customer type in a text of the open page. */
  type(elementId: string): void {
    const page = this.editor.page();
    if (page) void this.show(page);
    const text = this.objects.objectOf(elementId);
    if (!(text instanceof Textbox) || !text.editable) return;
    this.editor.selection.set([elementId]);
    this.select([elementId]);
    text.enterEditing();
    text.selectAll();
    this.canvas.requestRenderAll();
  }

  /** Gives the text in which the customer types another look, and lets the customer go on. */
  restyle(step: string, change: (text: Text) => Text): void {
    const active = this.canvas.getActiveObject();
    if (active instanceof Textbox && active.isEditing) this.typing.restyle(active, step, change);
  }

  /** Shows a page as it is now; answers the names of pictures that couldn't be had. */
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
      this.objects.setTextsAnew();
      this.canvas.drawAnew();
    });
    return this.fetched(loading);
  }

  /** Asks again for the pictures that couldn't be had; answers those that still can't. */
  retry(): Promise<string[]> {
    const lacking = this.objects.boxes.filter((box) => box.lack);
    for (const box of lacking) box.shows = {};
    return this.fetched(this.objects.loadAgain(lacking));
  }

  /** After photos have changed: those on the page are shown as they are now. */
  photosChanged(): Promise<string[]> {
    return this.fetched(this.objects.loadAgain());
  }

  /** Selects on the canvas what is selected in the editor. */
  select(ids: readonly string[]): void {
    const objects = ids.flatMap((id) => this.objects.objectOf(id) ?? []);
    const active = this.canvas.getActiveObjects();
    if (objects.length === active.length && objects.every((object) => active.includes(object))) return;
    this.quietly(() => {
      this.canvas.discardActiveObject();
      if (objects.length === 1) this.canvas.setActiveObject(objects[0]!);
      else if (objects.length) this.canvas.setActiveObject(this.group(objects));
    });
    this.canvas.requestRenderAll();
  }

  resize(size: Size): void {
    followScreen();
    this.canvas.setDimensions(size);
    this.refit();
  }

  /** Leaves other room around the page: something that floats over the canvas has come or gone. */
  leaveRoom(margin: number | Margins): void {
    this.view.margin = margin;
    this.refit();
  }

  /** Looks closer at the page: 1 shows the whole. What lies under a point of the screen stays there, or else the middle. */
  lookAt(zoom: number, at?: ScreenPoint): void {
    if (this.view.zoomTo(zoom, at)) this.refit();
  }

  /** Moves a page that is larger than its place, by pixels. */
  panBy(across: number, down: number): void {
    this.view.panBy(across, down);
    this.view.fit();
    this.canvas.requestRenderAll();
  }

  async dispose(): Promise<void> {
    this.settle();
    for (const end of this.endings) end();
    await this.canvas.dispose();
  }

  /** Brings what is in the customer's hand into the project. */
  private settle(): void {
    const active = this.canvas.getActiveObject();
    if (active instanceof Textbox && active.isEditing) this.typing.finish(active);
    if (this.canvas._currentTransform) this.canvas.endCurrentTransform();
    this.endGesture();
  }

  /** Members of a selection of several have coordinates of their own: they are let go before they are set. */
  private follow(page: Page): Promise<string[]>[] {
    let loading: Promise<string[]>[] = [];
    this.quietly(() => {
      const several = this.canvas.getActiveObject() instanceof ActiveSelection;
      if (several && this.objects.differsFrom(page)) this.canvas.discardActiveObject();
      loading = this.objects.follow(page);
    });
    this.select(this.editor.selection());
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

  private commit(action: string): void {
    const objects = this.canvas.getActiveObjects().filter(isLive);
    const moved = new Map(objects.map((object) => [this.objects.idOf(object)!, object]));
    if (action !== 'pan') this.snapping.leaveMargin();
    const { resized } = this.editor.policy;
    this.editor.changeByHand(stepNames[action] ?? action, (project) => {
      const next = withObjects(project, [...moved.keys()], (record) => {
        const object = moved.get(record.elementId)!;
        // Only what the gesture changed: the record may have got other news meanwhile.
        if (action !== 'pan') return recordOf(object, record);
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

  /** Backgrounds and overlays are selected by a click, because a press on them begins a frame. */
  private clicked({ e, target, scenePoint: { x, y } }: TPointerEventInfo): void {
    const id = target && this.objects.idOf(target);
    if (id && target.evented && !target.selectable) this.editor.selection.set([id]);
    this.select(this.editor.selection());
    // The other button opens the menu of what it has selected.
    const isOther = 'button' in e && e.button > 0;
    if (id && !isOther) this.options.clicked?.(this.objects.recordOf(target!), { x, y });
  }

  private group(objects: FabricObject[]): ActiveSelection {
    const group = new ActiveSelection(objects, { canvas: this.canvas });
    this.dress(group);
    return group;
  }

  /** A selection of several gets our handles, whoever made it. */
  private dress(group: ActiveSelection): void {
    applyLook(group, this.look);
    group.setControlsVisibility({ ml: false, mr: false, mt: false, mb: false });
    // One locked object holds all the others.
    const locked = group.getObjects().some((object) => object.lockMovementX);
    group.set({ hasControls: !locked, lockMovementX: locked, lockMovementY: locked });
  }

  private report(): void {
    if (this.silent) return;
    const active = this.canvas.getActiveObject();
    if (active instanceof ActiveSelection) this.dress(active);
    const ids = this.canvas.getActiveObjects().flatMap((object) => this.objects.idOf(object) ?? []);
    // The canvas library has them in the order of their depth, but the one that was chosen first leads the others.
    this.editor.selection.update((before) => [...new Set([...before.filter((id) => ids.includes(id)), ...ids])]);
  }

  private quietly(action: () => void): void {
    const before = this.silent;
    this.silent = true;
    action();
    this.silent = before;
  }
}

/** Names of undo steps for what the hand did. */
const stepNames: Readonly<Record<string, string>> = {
  drag: 'object_move',
  scale: 'object_scale',
  scaleX: 'object_scale',
  scaleY: 'object_scale',
  resizing: 'object_scale',
  rotate: 'object_rotate',
};

/** The canvas library reads the screen's pixels once, and the window may have moved to another screen. */
function followScreen(): void {
  if (config.devicePixelRatio !== devicePixelRatio) config.configure({ devicePixelRatio });
}
