import { ActiveSelection, config, type FabricObject, Textbox } from 'fabric';
import { fixtures, withMasks } from '#web/document/pages/fixtures';
import type { Page, PageObject } from '#web/document/project';
import type { Pictures, Shown } from '#web/photos/pictures/pictures';
import type { Editor } from '../editor';
import { FixtureBox, withFixtures } from '../objects/fixture-box';
import { applyRecord, type Live, makeLive } from '../objects/live';
import { MonthBox } from '../objects/month-box';
import { monthDrawing } from '../objects/month-grid';
import { PictureBox } from '../objects/picture-box';
import { loadPictures } from '../objects/picture-loading';
import { PageText } from '../texts/page-text';
import { applyHandling, type HandleLook } from './handles';
import type { PageCanvas } from './page-canvas';
import type { Typing } from './typing';

interface Followed {
  readonly object: Live;
  record: PageObject;
}

/** Keeps the objects on a canvas in step with a page's records. Objects that are up to date are left alone. */
export class PageObjects {
  private readonly shown = new Map<string, Followed>();
  private readonly ids = new WeakMap<FabricObject, string>();
  private readonly under = new FixtureBox();
  private readonly over = new FixtureBox();
  private fixed = '';

  constructor(
    private readonly canvas: PageCanvas,
    private readonly editor: Editor,
    private readonly pictures: Pictures,
    private readonly look: HandleLook,
    private readonly typing: () => Typing,
  ) {
    canvas.add(this.under, this.over);
  }

  /** All objects that show pictures. */
  get showing(): Shown {
    return [...this.boxes, this.under, this.over];
  }

  get boxes(): PictureBox[] {
    return [...this.shown.values()].flatMap(({ object }) => (object instanceof PictureBox ? object : []));
  }

  idOf(object: FabricObject): string | undefined {
    return this.ids.get(object);
  }

  has(object: FabricObject): boolean {
    return this.ids.has(object);
  }

  objectOf(id: string): Live | undefined {
    return this.shown.get(id)?.object;
  }

  /** The record that an object shows. */
  recordOf(object: FabricObject): PageObject {
    return this.shown.get(this.ids.get(object)!)!.record;
  }

  /** Stores a record that its object already shows, so that the object isn't updated again. */
  note(object: FabricObject, record: PageObject): void {
    this.shown.get(this.ids.get(object)!)!.record = record;
  }

  /** Whether this page would change the canvas, so that a multiple selection has to be dissolved first. */
  differsFrom(page: Page): boolean {
    return (
      page.objects.length !== this.shown.size ||
      page.objects.some((record) => this.shown.get(record.elementId)?.record !== record)
    );
  }

  /** Shows the records of a page. Returns a promise for each object whose pictures are being loaded. */
  follow(page: Page): Promise<string[]>[] {
    const there = new Set(page.objects.map((record) => record.elementId));
    for (const id of this.shown.keys()) if (!there.has(id)) this.remove(id);
    const loading = page.objects.flatMap((record) =>
      this.shown.get(record.elementId)?.record === record ? [] : (this.update(record) ?? []),
    );
    this.followProduct(page);
    const objects = page.objects.map(({ elementId }) => this.shown.get(elementId)!.object);
    const order = withFixtures<FabricObject>(page.objects, objects, this.under, this.over);
    order.forEach((object, index) => {
      if (this.canvas.item(index) !== object) this.canvas.moveObjectTo(object, index);
    });
    const drawing = monthDrawing(page, this.editor.project(), this.editor.context());
    for (const { object } of this.shown.values()) if (object instanceof MonthBox) object.drawing = drawing;
    return loading;
  }

  /** Shows what the product adds to the page. This depends on the whole project. */
  private followProduct(page: Page): void {
    const project = this.editor.project();
    const { product, form } = this.editor.context();
    const { under, over } = (form === 'simple' ? withMasks : fixtures)(page, project, product);
    const key = JSON.stringify([page.width, page.height, under, over]);
    if (key === this.fixed) return;
    this.fixed = key;
    const pixels = this.canvas.getZoom() * config.devicePixelRatio;
    const loading = [
      this.under.show(under, page, this.pictures, pixels),
      this.over.show(over, page, this.pictures, pixels),
    ];
    void Promise.all(loading).then(() => this.canvas.drawAnew());
  }

  /** Loads the current pictures again, in the size in which the page is now shown. */
  loadAgain(boxes: readonly PictureBox[] = this.boxes): Promise<string[]>[] {
    return boxes.flatMap((box) => this.load(box) ?? []);
  }

  /** Sets the lines of all texts again after fonts have arrived. */
  relayoutTexts(): void {
    for (const { object, record } of this.shown.values()) {
      const isMember = object.group instanceof ActiveSelection;
      if (object instanceof Textbox && !object.isEditing && !isMember) applyRecord(object, record);
    }
  }

  private update(record: PageObject): Promise<string[]> | void {
    const known = this.shown.get(record.elementId);
    const object = known?.object ?? makeLive(record, this.editor.context().form);
    if (object instanceof PageText && object.isEditing) {
      if (record.elementType === 'text' && this.typing().follow(object, record)) return this.note(object, record);
      this.typing().finish(object);
    }
    applyHandling(object, record, this.editor.policy, this.editor.context().product, this.look);
    if (known) applyRecord(object, record, known.record);
    else {
      this.ids.set(object, record.elementId);
      this.canvas.add(object);
    }
    this.shown.set(record.elementId, { object, record });
    return object instanceof PictureBox ? this.load(object) : undefined;
  }

  private remove(id: string): void {
    const { object } = this.shown.get(id)!;
    if (object instanceof Textbox && object.isEditing) this.typing().finish(object);
    this.canvas.remove(object);
    object.dispose();
    this.shown.delete(id);
  }

  private load(box: PictureBox): Promise<string[]> | undefined {
    const pixels = this.canvas.getZoom() * config.devicePixelRatio;
    return loadPictures(box, this.pictures, this.editor.context(), pixels, () => this.canvas.drawAnew());
  }
}
