import type { ModelLook, Surface, Vector } from '../preview-settings';
import {
  type AbstractMesh,
  type AnimationGroup,
  Color4,
  type CubeTexture,
  Engine,
  ImportMeshAsync,
  Scene,
  Vector3,
} from './engine';
import { Frames } from './frames';
import { Ground } from './ground';
import { Leaves } from './leaves';
import { light, SKY } from './light';
import { type Trial, ModelMaterials } from './model-materials';
import { Movements } from './movements';
import { boxOnScreen, type Outlines, outlinesOf } from './outline';
import { ProductCamera, type Sight } from './product-camera';
import { type Stance, stanceOf } from './stance';
import type { Movement } from './turns';

export interface ProductModel {
  /** The shop's model as a binary glTF file. */
  readonly file: Uint8Array;
  /** Folder of the product's environment and normal map. */
  readonly folder: string;
  readonly look: ModelLook;
  /** Kind of the product, which determines how it rests. */
  readonly kind: string;
  readonly isClear: boolean;
  /** Number of pages in the project. */
  readonly pages: number;
  /** Index of the page that the customer is editing. Products with pages are open there. */
  readonly page: number;
  /** Called when another page is open, because its neighbours may have to be drawn. */
  readonly turned?: () => void;
}

/**
 * Positions as a shop specifies them, in radians and metres: those of the camera and of the model, and that of the
 * camera while pages turn.
 */
export type Pose = Readonly<
  Record<'alpha' | 'beta' | 'radius' | 'x' | 'y' | 'z' | 'turningX' | 'turningY' | 'turningZ', number>
>;

/** Duration of a camera movement in seconds. */
const GLIDE = 0.7;

/**
 * A product's model on a canvas. The customer can rotate it and turn its pages. It is drawn only while something moves,
 * and `dispose` frees everything.
 */
export class ProductScene {
  private readonly root: AbstractMesh;
  private readonly materials: ModelMaterials;
  private readonly movements: Movements;
  /** Only set for a product whose pages turn. */
  private readonly leaves?: Leaves;
  private readonly outlines: Outlines;
  private readonly stance: Stance;
  private readonly eye: ProductCamera;
  private readonly size: ResizeObserver;
  private readonly frames: Frames;
  private readonly end = new AbortController();
  private ground?: Ground;
  private turningFrom: Vector;
  private isOpen = false;
  private isBehind = false;
  private lastView = '';

  /** Throws if the browser doesn't support 3D, or if the shop's model can't be loaded. */
  static async open(canvas: HTMLCanvasElement, model: ProductModel, signal?: AbortSignal): Promise<ProductScene> {
    // The engine would otherwise keep a second copy of all pages, in case the graphics card loses them.
    const options = { stencil: true, audioEngine: false, doNotHandleContextLost: true, loseContextOnDispose: true };
    const engine = new Engine(canvas, true, options, true);
    const scene = new Scene(engine);
    try {
      // Nothing in the scene can be picked: looking for what lies under the mouse would only take time.
      scene.skipPointerMovePicking = scene.skipPointerDownPicking = scene.skipPointerUpPicking = true;
      const surroundings = light(scene, model.look, model.folder);
      const { meshes, animationGroups } = await ImportMeshAsync(model.file, scene, { pluginExtension: '.glb' });
      signal?.throwIfAborted();
      return new ProductScene(canvas, engine, scene, model, meshes, animationGroups, surroundings);
    } catch (error) {
      scene.dispose();
      engine.dispose();
      throw error;
    }
  }

  private constructor(
    readonly canvas: HTMLCanvasElement,
    private readonly engine: Engine,
    private readonly scene: Scene,
    private readonly model: ProductModel,
    meshes: readonly AbstractMesh[],
    groups: readonly AnimationGroup[],
    surroundings: () => CubeTexture | undefined,
  ) {
    const { look, folder, isClear, kind, pages, page } = model;
    this.frames = new Frames(engine, () => this.draw());
    this.root = meshes[0]!;
    this.root.position.set(...look.position);
    this.turningFrom = look.turningFrom ?? [0, 0, 0];
    const bump = look.texture && folder + encodeURIComponent(look.texture);
    this.materials = new ModelMaterials(scene, meshes, look, surroundings, isClear, bump);
    const places = this.materials.shownPlaces.length;
    this.movements = new Movements(groups, places, look.speed, () => this.leaves?.rest());
    this.outlines = outlinesOf(meshes, this.movements);
    if (this.movement === 'turns') this.leaves = new Leaves(this.movements, this.materials, pages);
    // The engine assumes that the open product is only as large as the closed one, and would leave out parts of it.
    for (const mesh of scene.meshes) mesh.alwaysSelectAsActiveMesh = true;
    scene.clearCachedVertexData();
    const { min, max } = this.outlines.closed;
    this.stance = stanceOf(kind, max.subtract(min), look);
    const { stop, isBehind } = this.stopOf(page);
    [this.isOpen, this.isBehind] = [stop > 0, isBehind];
    if (this.leaves) this.leaves.openAt(stop);
    else if (stop) this.movements.put(this.movements.count);
    this.eye = new ProductCamera(scene, look, this.stance);
    this.eye.turnsByItself = look.isAutoRotate;
    this.eye.watch(this.sight);
    this.size = new ResizeObserver(() => {
      engine.resize();
      this.eye.refit(this.sight);
      this.frames.wake();
    });
    this.size.observe(canvas);
    const listening = { signal: this.end.signal, passive: true };
    for (const event of ['pointerdown', 'pointermove', 'wheel', 'keydown'])
      canvas.addEventListener(event, () => this.frames.wake(), listening);
    for (const event of ['pointerdown', 'wheel', 'keydown'])
      canvas.addEventListener(event, () => this.eye.release(), listening);
  }

  get movement(): Movement {
    return this.movements.kind;
  }

  private get sight(): Sight {
    const { isOpen, isBehind, outlines } = this;
    return { isOpen, isBehind, outline: outlines[isOpen ? 'open' : 'closed'] };
  }

  /** The page that is visible. */
  get page(): number {
    return this.leaves?.page ?? (this.isBehind ? this.model.pages - 1 : Number(this.isOpen));
  }

  /** The pages that have to be drawn. Of a book, these are only the pages around the open one. */
  get pages(): readonly number[] {
    return this.leaves?.near ?? this.materials.shownPlaces;
  }

  hasPage(page: number): boolean {
    return this.materials.hasPage(page);
  }

  showPage(page: number, drawing: HTMLCanvasElement): void {
    this.materials.draw(page, drawing);
    this.frames.wake();
  }

  wear(paper: Surface): void {
    this.materials.wear(paper);
    this.frames.wake();
  }

  get pose(): Pose {
    const { x, y, z } = this.root.position;
    const [turningX, turningY, turningZ] = this.turningFrom;
    return { ...this.eye.pose, x, y, z, turningX, turningY, turningZ };
  }

  set pose({ x, y, z, turningX, turningY, turningZ, ...view }: Pose) {
    this.eye.pose = view;
    this.root.position.set(x, y, z);
    this.turningFrom = [turningX, turningY, turningZ];
    this.frames.wake();
  }

  /** Moves the model across the screen by a number of pixels. */
  shift(across: number, down: number): void {
    const { camera } = this.eye;
    const pixel = (2 * camera.radius * Math.tan(camera.fov / 2)) / this.canvas.clientHeight;
    const way = camera.getDirection(new Vector3(across * pixel, -down * pixel, 0));
    this.root.position.addInPlace(way);
    this.frames.wake();
  }

  /** Shows everything in one material until the model is opened again. */
  tryOut(trial: Trial): void {
    this.materials.tryOut(trial);
    this.frames.wake();
  }

  get turnsByItself(): boolean {
    return this.eye.turnsByItself;
  }

  set turnsByItself(turns: boolean) {
    this.eye.turnsByItself = turns;
    this.frames.wake();
  }

  /** Turns a page, unfolds a card or opens the product, or does the reverse. A printed back comes last. */
  move(way: 1 | -1): void {
    if (this.movement === 'none') return;
    const { leaves, stance, isBehind } = this;
    const fronts = leaves?.pages ?? 2;
    const stops = fronts + (stance.hasBack ? 1 : 0);
    const next = (isBehind ? fronts : (leaves?.page ?? Number(this.isOpen))) + way;
    // Products that only open and close have a button for each, so they don't start over.
    const isRound = leaves || stance.hasBack;
    const stop = isRound ? (next + stops) % stops : Math.min(Math.max(next, 0), stops - 1);
    this.goTo(stop % fronts, stop === fronts);
  }

  show(page: number): void {
    const { stop, isBehind } = this.stopOf(page);
    if (this.leaves || this.movement === 'unfolds') this.goTo(stop, isBehind);
  }

  /** Returns where a page of the project is visible. For a page on the inside of a card, the card is open. */
  private stopOf(page: number): { stop: number; isBehind: boolean } {
    if (this.leaves) return { stop: Math.min(page, this.leaves.pages - 1), isBehind: false };
    const isBehind = !!this.stance.hasBack && page > 0 && page === this.model.pages - 1;
    return { stop: this.movement === 'unfolds' && page && !isBehind ? 1 : 0, isBehind };
  }

  private goTo(stop: number, isBehind = false): void {
    const isOpen = stop > 0;
    const [isMoved, isTurnedOver] = [isOpen !== this.isOpen, isBehind !== this.isBehind];
    const isWatched = this.turningFrom.some(Boolean);
    let seconds = GLIDE;
    if (this.leaves && stop !== this.leaves.page) {
      if (isWatched) this.eye.watchTurning(this.turningFrom);
      seconds = this.leaves.turnTo(stop);
      this.model.turned?.();
    } else if (!this.leaves && isMoved) seconds = this.movements.open(isOpen);
    [this.isOpen, this.isBehind] = [isOpen, isBehind];
    // The camera moves with the cover, so that a book that closes on its front seems to stay on the table.
    if ((isMoved || isTurnedOver) && !isWatched) this.eye.watch(this.sight, seconds);
    this.frames.wake();
  }

  /**
   * Returns the initial view of the product alone as the address of a PNG, cropped from a square with sides of `size`
   * pixels. The background is transparent: a mug would otherwise be in a white box, and a wall picture would seem to
   * have a mount.
   */
  picture(size: number): string {
    const { engine, scene, canvas, eye, ground } = this;
    const { clearColor } = scene;
    const around = [scene.getMeshByName(SKY), ground?.mesh];
    for (const mesh of around) mesh?.setEnabled(false);
    scene.clearColor = new Color4(0, 0, 0, 0);
    const open = this.movements.put(0);
    engine.setSize(size, size);
    let picture = '';
    eye.withInitialView({ outline: this.outlines.closed, isOpen: false, isBehind: false }, () => {
      scene.render();
      const { left, top, width, height } = boxOnScreen(this.outlines.closed, scene, size);
      const cut = Object.assign(document.createElement('canvas'), { width, height });
      // Copied before the browser paints the window, so that this view is never visible.
      cut.getContext('2d')!.drawImage(canvas, -left, -top);
      picture = cut.toDataURL('image/png');
    });
    open();
    scene.clearColor = clearColor;
    for (const mesh of around) mesh?.setEnabled(true);
    engine.resize(true);
    scene.render();
    return picture;
  }

  /** Waits until everything that was requested is visible. */
  async shown(): Promise<void> {
    // The engine's own method only checks every tenth of a second.
    while (!this.end.signal.aborted && !this.scene.isReady()) await new Promise(requestAnimationFrame);
    if (this.end.signal.aborted) return;
    this.scene.render();
    // The shadow is created after the first picture, which doesn't have to wait for it.
    this.ground ??= new Ground(this.scene, this.stance.ground);
    this.frames.wake();
  }

  /** Adapts the shadow, which grows when the cover comes down on the other side. */
  private layGround(): void {
    const { closed, open } = this.outlines;
    const opening = this.movements.opening ?? Number(this.isOpen);
    const part = Math.max(0, -Math.cos(opening * Math.PI));
    const between = (end: 'min' | 'max') => Vector3.Lerp(closed[end], open[end], part);
    this.ground?.lay({ min: between('min'), max: between('max') }, this.isBehind);
  }

  private draw(): boolean {
    this.eye.follow();
    this.layGround();
    this.scene.render();
    const { alpha, beta, radius, target } = this.eye.camera;
    const view = [alpha, beta, radius, target.x, target.y, target.z].join();
    const isMoving = view !== this.lastView || this.turnsByItself || this.movements.isPlaying;
    this.lastView = view;
    return isMoving || !this.scene.isReady();
  }

  dispose(): void {
    this.end.abort();
    this.size.disconnect();
    this.engine.stopRenderLoop();
    this.scene.dispose();
    this.engine.dispose();
  }
}
