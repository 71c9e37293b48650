import { ActiveSelection, config, FabricObject, Textbox } from 'fabric';
import { withObjects, withPage } from '#web/document/changes';
import { Box, Page, PageObject, Photo, Size } from '#web/document/project';
import { Pictures } from '#web/photos/pictures/pictures';
import { Editor } from './editor';
import { loadFaces } from './faces';
import { applyHandling, applyLook, HandleLook } from './handles';
import { applyRecord, isLive, Live, makeLive, recordOf } from './live';
import { drawMarks } from './marks';
import { MonthBox } from './month-box';
import { monthDrawing } from './month-grid';
import { PageCanvas } from './page-canvas';
import { PictureBox } from './picture-box';
import { loadPictures } from './picture-loading';
import { watchPresses } from './presses';
import { Snapping } from './snapping-lines';
import { Typing } from './typing';

export interface StageOptions extends Size {
  /** Room around the page, in pixels, where handles can be reached. */
  readonly margin?: number;
  /** Called when a filled photo was pressed long, to be carried to another holder or page. */
  readonly picked?: (photo: Photo, event: PointerEvent) => void;
}

interface Shown {
  readonly object: Live;
  record: PageObject;
}

/** One page on a canvas: shows its records, and turns gestures and typing into changes of them. */
export class PageStage {
  readonly canvas: PageCanvas;
  private readonly look: HandleLook;
  private readonly shown = new Map<string, Shown>();
  private readonly ids = new WeakMap<FabricObject, string>();
  private readonly typing: Typing;
  private readonly snapping: Snapping;
  private readonly endings: (() => void)[];
  private page?: Page;
  /** What arrived while the customer held an object: a record never moves it out of the hand. */
  private later?: Page;
  private inHand = false;
  private silent = false;
  private view = { zoom: 1, left: 0, top: 0 };

  constructor(
    element: HTMLCanvasElement,
    private readonly editor: Editor,
    private readonly pictures: Pictures,
    private options: StageOptions,
  ) {
    this.followScreen();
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
    });
    this.snapping = new Snapping(this.canvas, editor);
    this.typing = new Typing(editor, {
      recordOf: (text) => this.recordShown(text),
      shows: (text, record) => (this.shown.get(this.ids.get(text)!)!.record = record),
      restore: (text) => applyRecord(text, this.recordShown(text)),
    });
    this.canvas.on({
      'before:transform': () => (this.inHand = true),
      // Without a transform it is the end of typing, which is written back already.
      'object:modified': ({ transform }) => transform && this.commit(transform.action ?? 'modified'),
      'mouse:up': (event) => {
        this.endGesture();
        if (event.isClick) this.clicked(event.target);
      },
      'selection:created': () => this.report(),
      'selection:updated': () => this.report(),
      'selection:cleared': () => this.report(),
      'text:editing:entered': ({ target }) => this.typing.begin(target as Textbox),
      'text:changed': ({ target }) => this.typing.typed(target as Textbox),
      'text:editing:exited': ({ target }) => this.typing.end(target as Textbox),
    });
    this.endings = [
      pictures.hold(() => this.boxes()),
      editor.whenSettling(() => this.settle()),
      watchPresses(this.canvas, editor.policy, {
        photoOf: (box) => this.recordShown(box) as Photo,
        picked: options.picked,
        panned: () => this.commit('pan'),
        hold: (inHand) => (inHand ? (this.inHand = true) : this.endGesture()),
      }),
    ];
  }

  get pixelsPerCm(): number {
    return this.canvas.getZoom();
  }

  /** Where the page lies on the canvas, in pixels. */
  get pageBox(): Box {
    const [zoom, , , , left, top] = this.canvas.viewportTransform;
    return { left, top, width: (this.page?.width ?? 0) * zoom, height: (this.page?.height ?? 0) * zoom };
  }

  /** Shows a page; answers the names of pictures that couldn't be had. */
  async show(page: Page): Promise<string[]> {
    if (this.inHand) {
      this.later = page;
      return [];
    }
    if (page === this.page) return [];
    const another = page.id !== this.page?.id;
    const resized = page.width !== this.page?.width || page.height !== this.page?.height;
    this.page = page;
    this.canvas.surroundings = {
      ...this.canvas.surroundings,
      page,
      marks: (...to) => drawMarks(this.boxes(), this.editor, ...to),
    };
    if (another) this.view = { zoom: 1, left: 0, top: 0 };
    if (another || resized) this.fit();
    const loading = this.reconcile(page);
    this.canvas.requestRenderAll();
    void loadFaces(page.objects).then((arrived) => arrived && this.setTextsAnew());
    if (!loading.length) return [];
    const failed = (await Promise.all(loading)).flat();
    this.redraw();
    return failed;
  }

  /** Asks again for the pictures that couldn't be had; answers those that still can't. */
  async retry(): Promise<string[]> {
    const lacking = this.boxes().filter((box) => box.lack);
    for (const box of lacking) box.shows = {};
    const failed = (await Promise.all(lacking.flatMap((box) => this.load(box) ?? []))).flat();
    this.canvas.requestRenderAll();
    return failed;
  }

  /** Selects on the canvas what is selected in the editor. */
  select(ids: readonly string[]): void {
    const objects = ids.flatMap((id) => this.shown.get(id)?.object ?? []);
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
    this.options = { ...this.options, ...size };
    this.followScreen();
    this.canvas.setDimensions(size);
    this.fit();
    this.reload();
  }

  /** Looks closer at a part of the page: 1 shows the whole. `left` and `top` are the page's own centimetres. */
  lookAt(zoom: number, middle = { left: (this.page?.width ?? 0) / 2, top: (this.page?.height ?? 0) / 2 }): void {
    this.view = { zoom, ...middle };
    this.fit();
    this.reload();
  }

  async dispose(): Promise<void> {
    this.settle();
    for (const end of this.endings) end();
    this.shown.clear();
    await this.canvas.dispose();
  }

  /** Brings what is in the customer's hand into the project. */
  private settle(): void {
    const active = this.canvas.getActiveObject();
    if (active instanceof Textbox && active.isEditing) this.typing.finish(active);
    if (this.canvas._currentTransform) this.canvas.endCurrentTransform();
    this.endGesture();
  }

  private reconcile(page: Page): Promise<string[]>[] {
    const changed = page.objects.filter((record) => this.shown.get(record.elementId)?.record !== record);
    const there = new Set(page.objects.map((record) => record.elementId));
    const gone = [...this.shown.keys()].filter((id) => !there.has(id));
    // Members of a selection of several have coordinates of their own: let them go before they are set.
    if (this.canvas.getActiveObject() instanceof ActiveSelection && (changed.length || gone.length)) {
      this.quietly(() => this.canvas.discardActiveObject());
    }
    for (const id of gone) this.remove(id);
    const loading = changed.flatMap((record) => this.update(record) ?? []);
    page.objects.forEach(({ elementId }, index) => {
      const { object } = this.shown.get(elementId)!;
      if (this.canvas.item(index) !== object) this.canvas.moveObjectTo(object, index);
    });
    const drawing = monthDrawing(page, this.editor.project(), this.editor.context());
    for (const { object } of this.shown.values()) if (object instanceof MonthBox) object.drawing = drawing;
    this.select(this.editor.selection());
    return loading;
  }

  private update(record: PageObject): Promise<string[]> | undefined {
    const known = this.shown.get(record.elementId);
    const object = known?.object ?? this.add(record);
    if (known) {
      if (object instanceof Textbox && object.isEditing) this.typing.finish(object);
      applyHandling(object, record, this.editor.policy, this.look);
      applyRecord(object, record, known.record);
    }
    this.shown.set(record.elementId, { object, record });
    return object instanceof PictureBox ? this.load(object) : undefined;
  }

  private add(record: PageObject): Live {
    const object = makeLive(record);
    this.ids.set(object, record.elementId);
    applyHandling(object, record, this.editor.policy, this.look);
    this.canvas.add(object);
    return object;
  }

  private remove(id: string): void {
    const { object } = this.shown.get(id)!;
    if (object instanceof Textbox && object.isEditing) this.typing.finish(object);
    this.quietly(() => this.canvas.remove(object));
    object.dispose();
    this.shown.delete(id);
  }

  private boxes(): PictureBox[] {
    return [...this.shown.values()].flatMap(({ object }) => (object instanceof PictureBox ? object : []));
  }

  private load(box: PictureBox): Promise<string[]> | undefined {
    const pixels = this.pixelsPerCm * config.devicePixelRatio;
    return loadPictures(box, this.pictures, this.editor.context(), pixels, () => this.redraw());
  }

  /** Pictures in the size in which the page is shown now. */
  private reload(): void {
    const loading = this.boxes().flatMap((box) => this.load(box) ?? []);
    this.canvas.requestRenderAll();
    if (loading.length) void Promise.all(loading).then(() => this.redraw());
  }

  private redraw(): void {
    this.canvas.dropLayers();
    this.canvas.requestRenderAll();
  }

  private setTextsAnew(): void {
    for (const { object, record } of this.shown.values()) {
      if (object instanceof Textbox && !object.isEditing && !object.group) applyRecord(object, record);
    }
    this.canvas.requestRenderAll();
  }

  /** Objects live in centimetres: the view alone knows pixels. */
  private fit(): void {
    if (!this.page) return;
    const { width, height, margin = 0 } = this.options;
    const whole = Math.min((width - 2 * margin) / this.page.width, (height - 2 * margin) / this.page.height);
    const zoom = Math.max(whole, 0.01) * this.view.zoom;
    const middle = this.view.zoom === 1 ? { left: this.page.width / 2, top: this.page.height / 2 } : this.view;
    // Whole pixels, so that the edge of the page is sharp.
    const [left, top] = [width / 2 - middle.left * zoom, height / 2 - middle.top * zoom].map(Math.round);
    this.canvas.setViewportTransform([zoom, 0, 0, zoom, left!, top!]);
  }

  /** The canvas library reads the screen's pixels once, and the window may have moved to another screen. */
  private followScreen(): void {
    if (config.devicePixelRatio !== devicePixelRatio) config.configure({ devicePixelRatio });
  }

  private recordShown(object: FabricObject): PageObject {
    return this.shown.get(this.ids.get(object)!)!.record;
  }

  private commit(action: string): void {
    const objects = this.canvas.getActiveObjects().filter(isLive);
    const moved = new Map(objects.map((object) => [this.ids.get(object)!, object]));
    if (action !== 'pan') this.snapping.leaveMargin();
    const { resized } = this.editor.policy;
    this.editor.change(stepNames[action] ?? action, (project) => {
      const next = withObjects(project, [...moved.keys()], (record) => {
        const object = moved.get(record.elementId)!;
        // Only what the gesture changed: the record may have got other news meanwhile.
        if (action !== 'pan') return recordOf(object, record);
        const { cropX, cropY } = (object as PictureBox).record;
        return { ...record, cropX, cropY } as PageObject;
      });
      const [id] = moved.keys();
      if (!resized || action === 'drag' || action === 'pan' || moved.size !== 1) return next;
      const before = this.shown.get(id!)!.record;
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
  private clicked(target?: FabricObject): void {
    const id = target && this.ids.get(target);
    if (id && target.evented && !target.selectable) this.editor.selection.set([id]);
    this.select(this.editor.selection());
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
    this.editor.selection.set(this.canvas.getActiveObjects().map((object) => this.ids.get(object)!));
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
