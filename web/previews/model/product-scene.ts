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
import { Eye, type Sight } from './eye';
import { Frames } from './frames';
import { Ground } from './ground';
import { Leaves } from './leaves';
import { light, SKY } from './light';
import { Movements } from './movements';
import { boxOnScreen, type Outlines, outlinesOf } from './outline';
import { type Stance, stanceOf } from './stance';
import type { Movement } from './turns';
import { type Trial, Wardrobe } from './wardrobe';

export interface ProductModel {
  /** As the shop has it: a binary glTF. */
  readonly file: Uint8Array;
  /** Folder of the product's environment and normal map. */
  readonly folder: string;
  readonly look: ModelLook;
  /** The product's kind: how it rests follows from it. */
  readonly kind: string;
  readonly isClear: boolean;
  /** Pages of the project. */
  readonly pages: number;
  /** The page at which the customer is: where the product has pages, it is open there. */
  readonly page: number;
  /** Another page is open: those beside it may have to be drawn. */
  readonly turned?: () => void;
}

/** As a shop writes it, in radians and metres: from where a model is seen, where it stands, and from where its pages turn. */
export type Pose = Readonly<
  Record<'alpha' | 'beta' | 'radius' | 'x' | 'y' | 'z' | 'turningX' | 'turningY' | 'turningZ', number>
>;

/** How long the eye is on its way, in seconds. */
const GLIDE = 0.7;

/**
 * A product's model on a canvas: it can be turned by hand, and its pages turn. It is drawn only while something moves,
 * and `dispose` frees everything.
 */
export class ProductScene {
  private readonly root: AbstractMesh;
  private readonly wardrobe: Wardrobe;
  private readonly movements: Movements;
  /** Of a product whose pages turn. */
  private readonly leaves?: Leaves;
  private readonly outlines: Outlines;
  private readonly stance: Stance;
  private readonly eye: Eye;
  private readonly size: ResizeObserver;
  private readonly frames: Frames;
  private readonly end = new AbortController();
  private ground?: Ground;
  private turningFrom: Vector;
  private isOpen = false;
  private isBehind = false;
  private lastView = '';

  /** Fails where the browser has no 3D, or the shop no model. */
  static async open(canvas: HTMLCanvasElement, model: ProductModel, signal?: AbortSignal): Promise<ProductScene> {
    // Kept for the case that the graphics card forgets them, pages would take their memory twice.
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
    this.wardrobe = new Wardrobe(scene, meshes, look, surroundings, isClear, bump);
    const places = this.wardrobe.shownPlaces.length;
    this.movements = new Movements(groups, places, look.speed, () => this.leaves?.rest());
    this.outlines = outlinesOf(meshes, this.movements);
    if (this.movement === 'turns') this.leaves = new Leaves(this.movements, this.wardrobe, pages);
    // The engine takes the outline of the closed product for that of the open one.
    for (const mesh of scene.meshes) mesh.alwaysSelectAsActiveMesh = true;
    scene.clearCachedVertexData();
    const { min, max } = this.outlines.closed;
    this.stance = stanceOf(kind, max.subtract(min), look);
    const { stop, isBehind } = this.stopOf(page);
    [this.isOpen, this.isBehind] = [stop > 0, isBehind];
    if (this.leaves) this.leaves.openAt(stop);
    else if (stop) this.movements.put(this.movements.count);
    this.eye = new Eye(scene, look, this.stance);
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

  /** The page that is looked at. */
  get page(): number {
    return this.leaves?.page ?? (this.isBehind ? this.model.pages - 1 : Number(this.isOpen));
  }

  /** The pages that have to be drawn: of a book, those at which it is open. */
  get pages(): readonly number[] {
    return this.leaves?.near ?? this.wardrobe.shownPlaces;
  }

  hasPage(page: number): boolean {
    return this.wardrobe.hasPage(page);
  }

  showPage(page: number, drawing: HTMLCanvasElement): void {
    this.wardrobe.draw(page, drawing);
    this.frames.wake();
  }

  wear(paper: Surface): void {
    this.wardrobe.wear(paper);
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

  /** Moves the model over the screen, in pixels. */
  shift(across: number, down: number): void {
    const { camera } = this.eye;
    const pixel = (2 * camera.radius * Math.tan(camera.fov / 2)) / this.canvas.clientHeight;
    const way = camera.getDirection(new Vector3(across * pixel, -down * pixel, 0));
    this.root.position.addInPlace(way);
    this.frames.wake();
  }

  /** Makes everything of one material, until the model is opened anew. */
  tryOut(trial: Trial): void {
    this.wardrobe.tryOut(trial);
    this.frames.wake();
  }

  get turnsByItself(): boolean {
    return this.eye.turnsByItself;
  }

  set turnsByItself(turns: boolean) {
    this.eye.turnsByItself = turns;
    this.frames.wake();
  }

  /** Turns a page, unfolds a card, or opens the product; or the way back. A printed back is seen last. */
  move(way: 1 | -1): void {
    if (this.movement === 'none') return;
    const { leaves, stance, isBehind } = this;
    const fronts = leaves?.pages ?? 2;
    const stops = fronts + (stance.hasBack ? 1 : 0);
    const next = (isBehind ? fronts : (leaves?.page ?? Number(this.isOpen))) + way;
    // What only opens and closes does so by a button each.
    const isRound = leaves || stance.hasBack;
    const stop = isRound ? (next + stops) % stops : Math.min(Math.max(next, 0), stops - 1);
    this.goTo(stop % fronts, stop === fronts);
  }

  show(page: number): void {
    const { stop, isBehind } = this.stopOf(page);
    if (this.leaves || this.movement === 'unfolds') this.goTo(stop, isBehind);
  }

  /** Where a page of the project is to be seen: a card whose inside is being designed is open. */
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
    // The eye goes with the cover: of a book that closes on its front, what lies on the table stays there.
    if ((isMoved || isTurnedOver) && !isWatched) this.eye.watch(this.sight, seconds);
    this.frames.wake();
  }

  /**
   * The product alone as it is seen first: the address of a PNG, cut from a square with sides of that many pixels. Nothing is
   * around it: on white a mug would stand in a box, and a picture for the wall would have a mount.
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
    eye.seeFirst({ outline: this.outlines.closed, isOpen: false, isBehind: false }, () => {
      scene.render();
      const { left, top, width, height } = boxOnScreen(this.outlines.closed, scene, size);
      const cut = Object.assign(document.createElement('canvas'), { width, height });
      // Taken before the window is painted: nobody sees it.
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

  /** Waits until everything that has been asked for is on screen. */
  async shown(): Promise<void> {
    // The engine's own wait looks only every tenth of a second.
    while (!this.end.signal.aborted && !this.scene.isReady()) await new Promise(requestAnimationFrame);
    if (this.end.signal.aborted) return;
    this.scene.render();
    // The first picture doesn't wait for its shadow.
    this.ground ??= new Ground(this.scene, this.stance.ground);
    this.frames.wake();
  }

  /** The shadow grows when the cover comes down on the other side. */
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
