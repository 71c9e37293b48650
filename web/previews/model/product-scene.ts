import type { ModelLook, Surface, Vector } from '../preview-settings';
import {
  type AbstractMesh,
  type AnimationGroup,
  ArcRotateCamera,
  Color4,
  CreateBox,
  CreateGround,
  CubeTexture,
  DirectionalLight,
  DynamicTexture,
  Engine,
  ImportMeshAsync,
  PBRMaterial,
  PointLight,
  Scene,
  Texture,
  Vector3,
} from './engine';
import { type Movement, movementOf, type Play, turn } from './turns';
import { Wardrobe } from './wardrobe';

export interface ProductModel {
  /** As the shop has it: a binary glTF. */
  readonly file: Uint8Array;
  /** Folder of the product's environment and normal map. */
  readonly folder: string;
  readonly look: ModelLook;
  readonly isClear: boolean;
  /** Pages of the project. */
  readonly pages: number;
  /** It stands on a floor, which the eye never goes below. */
  readonly isInStudio?: boolean;
}

/** From where a model is looked at, in radians and metres, and where it stands. */
export type Pose = Readonly<Record<'alpha' | 'beta' | 'radius' | 'x' | 'y' | 'z', number>>;

/** How fast the camera goes round an idle model, in radians a second. */
const IDLE_SPEED = -0.2;
/** The surroundings light the product; with this much of the shop's light on top, white is white and grey stays grey. */
const LIGHT = 0.75;
/** After the last movement, so that textures that come late are still seen. */
const LAST_FRAMES = 5;

/**
 * A product's model on a canvas: it can be turned by hand, and its pages turn. It is drawn only while something moves,
 * and `dispose` frees everything.
 */
export class ProductScene {
  readonly movement: Movement;
  private readonly camera: ArcRotateCamera;
  private readonly root: AbstractMesh;
  private readonly wardrobe: Wardrobe;
  private readonly size: ResizeObserver;
  private readonly end = new AbortController();
  private openPage = 0;
  /** The pages at which the book has been open since it last lay still. */
  private passed: readonly number[] = [];
  private isOpen = false;
  private stillFrames = 0;
  private isDrawing = false;
  private lastView = '';

  /** Fails where the browser has no 3D, or the shop no model. */
  static async open(canvas: HTMLCanvasElement, model: ProductModel, signal?: AbortSignal): Promise<ProductScene> {
    // Kept for the case that the graphics card forgets them, pages would take their memory twice.
    const options = { stencil: true, audioEngine: false, doNotHandleContextLost: true, loseContextOnDispose: true };
    const engine = new Engine(canvas, true, options, true);
    const scene = new Scene(engine);
    try {
      // Nothing in it can be picked: looking for what lies under the mouse would only take time.
      scene.skipPointerMovePicking = scene.skipPointerDownPicking = scene.skipPointerUpPicking = true;
      light(scene, model);
      const { meshes, animationGroups } = await ImportMeshAsync(model.file, scene, { pluginExtension: '.glb' });
      signal?.throwIfAborted();
      return new ProductScene(canvas, engine, scene, model, meshes, animationGroups);
    } catch (error) {
      scene.dispose();
      engine.dispose();
      throw error;
    }
  }

  private constructor(
    private readonly canvas: HTMLCanvasElement,
    private readonly engine: Engine,
    private readonly scene: Scene,
    private readonly model: ProductModel,
    meshes: readonly AbstractMesh[],
    private readonly groups: readonly AnimationGroup[],
  ) {
    const { look, folder, isClear } = model;
    for (const group of groups) {
      group.stop();
      group.onAnimationGroupEndObservable.add(() => this.rest());
    }
    const bump = look.texture && folder + encodeURIComponent(look.texture);
    scene.clearCachedVertexData();
    this.wardrobe = new Wardrobe(scene, meshes, look, isClear, bump);
    this.movement = movementOf(
      groups.map(({ name }) => name),
      this.pages.length,
    );
    this.rest();
    this.root = meshes[0]!;
    this.root.position = vectorOf(look.position);
    this.camera = this.watch();
    if (model.isInStudio) this.layFloor();
    this.size = new ResizeObserver(() => {
      engine.resize();
      this.wake();
    });
    this.size.observe(canvas);
    for (const event of ['pointerdown', 'pointermove', 'wheel', 'keydown'])
      canvas.addEventListener(event, () => this.wake(), { signal: this.end.signal, passive: true });
  }

  private watch(): ArcRotateCamera {
    const { look } = this.model;
    const camera = new ArcRotateCamera('Camera', 0, 0, 1, Vector3.Zero(), this.scene);
    camera.fov = 0.8;
    camera.minZ = 0.005;
    camera.maxZ = 100;
    camera.lowerRadiusLimit = 0.02;
    camera.upperRadiusLimit = 5;
    camera.wheelDeltaPercentage = 0.01;
    camera.pinchDeltaPercentage = 0.003;
    camera.panningSensibility = 10_000;
    camera.attachControl(true);
    // It comes along with the eye: whatever side is looked at shows its colours.
    const light = new DirectionalLight('light', new Vector3(0.3, -0.5, 1), this.scene);
    light.parent = camera;
    light.intensity = look.lightIntensity * LIGHT;
    if (look.isAutoRotate) turnWhenIdle(camera, true);
    this.place(camera);
    return camera;
  }

  /** A soft shadow under the model, without the time that a real one takes. */
  private layFloor(): void {
    const { min, max } = this.scene.getWorldExtends((mesh) => mesh.name !== SKY);
    const [wide, deep] = [max.x - min.x, max.z - min.z];
    const size = { width: 1.4 * wide, height: deep + 0.5 * wide };
    const floor = CreateGround('floor', size, this.scene);
    floor.position.set((min.x + max.x) / 2, min.y - 0.002, (min.z + max.z) / 2);
    const drawing = document.createElement('canvas');
    drawing.width = drawing.height = 256;
    const surface = drawing.getContext('2d')!;
    const shadow = surface.createRadialGradient(128, 128, 10, 128, 128, 128);
    shadow.addColorStop(0, 'rgb(0 0 0 / 0.22)');
    shadow.addColorStop(1, 'rgb(0 0 0 / 0)');
    surface.fillStyle = shadow;
    surface.fillRect(0, 0, 256, 256);
    const texture = new DynamicTexture('floor', drawing, this.scene, true);
    texture.hasAlpha = true;
    texture.update();
    const material = new PBRMaterial('floor', this.scene);
    Object.assign(material, { unlit: true, albedoTexture: texture, useAlphaFromAlbedoTexture: true });
    material.transparencyMode = PBRMaterial.PBRMATERIAL_ALPHABLEND;
    floor.material = material;
    this.camera.upperBetaLimit = Math.PI / 2;
  }

  /** As the shop wants the product to be seen first. Without a distance the whole model is in view. */
  private place(camera = this.camera): void {
    const { alpha = Math.PI / 2 - 0.4, beta = Math.PI / 2 - 0.2, radius } = this.model.look;
    const { min, max } = this.scene.getWorldExtends();
    Object.assign(camera, { alpha, beta, radius: radius ?? max.subtract(min).length() * 1.1 });
  }

  /** The pages that the model shows. */
  get pages(): readonly number[] {
    return this.wardrobe.shownPages;
  }

  showPage(page: number, drawing: HTMLCanvasElement): void {
    this.wardrobe.show(page, drawing);
    this.wake();
  }

  wear(paper: Surface): void {
    this.wardrobe.wear(paper);
    this.wake();
  }

  get pose(): Pose {
    const { alpha, beta, radius } = this.camera;
    const { x, y, z } = this.root.position;
    return { alpha, beta, radius, x, y, z };
  }

  set pose({ x, y, z, ...look }: Pose) {
    Object.assign(this.camera, look);
    this.root.position.set(x, y, z);
    this.wake();
  }

  get turnsByItself(): boolean {
    return this.camera.useAutoRotationBehavior;
  }

  set turnsByItself(turns: boolean) {
    turnWhenIdle(this.camera, turns);
    this.wake();
  }

  /** Turns a page, unfolds a card, or opens the product; or the way back. */
  move(way: 1 | -1): void {
    const { movement, groups } = this;
    if (movement === 'none') return;
    if (movement === 'turns') {
      // A thin book has blank leaves at its end.
      const count = Math.min(groups.length, this.model.pages);
      const page = (this.openPage + way + count) % count;
      const plays = turn(this.openPage, page);
      this.passed = [...this.passed, page];
      this.openPage = page;
      this.watchTurning();
      this.wardrobe.openAt(this.passed);
      for (const play of plays) this.play(play);
    } else if (this.isOpen !== way > 0) {
      this.isOpen = way > 0;
      const all = groups.map((_, group): Play => ({ group, isBack: way < 0, pace: 2 }));
      const unfolding = groups.findIndex(({ name }) => name === 'cubeAction');
      for (const play of movement === 'unfolds' ? [{ ...all[unfolding]!, pace: 1 }] : all) this.play(play);
    }
    this.wake();
  }

  /** Movements that are over keep where they left things, so that the next page turns on what lies there. */
  private play({ group, isBack, pace = 1 }: Play): void {
    const movement = this.groups[group]!;
    const [from, to] = isBack ? [movement.to, movement.from] : [movement.from, movement.to];
    // Turned back before it lay, a page goes on from where it is.
    const start = movement.isPlaying ? movement.getCurrentFrame() : from;
    movement.stop(true);
    movement.start(false, pace * this.model.look.speed, start, to);
  }

  /** A book is drawn in half the time without the pages that lie hidden in it. */
  private rest(): void {
    if (this.movement !== 'turns' || this.groups.some(({ isPlaying }) => isPlaying)) return;
    this.passed = [this.openPage];
    this.wardrobe.openAt(this.passed);
  }

  private watchTurning(): void {
    const from = this.model.look.turningFrom;
    if (!from) return;
    const [x, y, z] = from;
    const radius = Math.hypot(x, y, z);
    if (radius) this.camera.interpolateTo(Math.atan2(z, x), Math.acos(y / radius), radius);
  }

  /** The product alone as the shop shows it first, on white: the address of a JPEG with sides of that many pixels. */
  picture(size: number): string {
    const { engine, scene, camera, canvas } = this;
    const { alpha, beta, radius } = camera;
    const ground = scene.clearColor;
    const sky = scene.getMeshByName(SKY);
    sky?.setEnabled(false);
    scene.clearColor = new Color4(1, 1, 1, 1);
    this.place();
    const open = this.close();
    engine.setSize(size, size);
    scene.render();
    // Taken before the window is painted: nobody sees it.
    const picture = canvas.toDataURL('image/jpeg', 0.92);
    for (const { target, property, value } of open.reverse()) target[property] = value;
    Object.assign(camera, { alpha, beta, radius });
    scene.clearColor = ground;
    sky?.setEnabled(true);
    engine.resize(true);
    scene.render();
    return picture;
  }

  /** Puts everything where it was at first, and answers where it was now. */
  private close() {
    // The first animation of a model whose pages turn begins at the last one.
    const groups = this.groups.slice(this.movement === 'turns' ? 1 : 0);
    return groups.flatMap(({ from, targetedAnimations }) =>
      targetedAnimations.map(({ target, animation }) => {
        const [moved, property] = [target as Record<string, unknown>, animation.targetProperty];
        const value = moved[property];
        moved[property] = animation.evaluate(from);
        return { target: moved, property, value };
      }),
    );
  }

  /** Waits until everything that has been asked for is on screen. */
  async shown(): Promise<void> {
    // The engine's own wait looks only every tenth of a second.
    while (!this.end.signal.aborted && !this.scene.isReady()) await new Promise(requestAnimationFrame);
    if (this.end.signal.aborted) return;
    this.scene.render();
    this.wake();
  }

  private wake(): void {
    this.stillFrames = 0;
    if (this.isDrawing || this.end.signal.aborted) return;
    this.isDrawing = true;
    this.engine.runRenderLoop(this.draw);
  }

  private readonly draw = (): void => {
    this.scene.render();
    const { alpha, beta, radius, target } = this.camera;
    const view = [alpha, beta, radius, target.x, target.y, target.z].join();
    const isMoving = view !== this.lastView || this.turnsByItself || this.groups.some(({ isPlaying }) => isPlaying);
    this.lastView = view;
    this.stillFrames = isMoving || !this.scene.isReady() ? 0 : this.stillFrames + 1;
    if (this.stillFrames <= LAST_FRAMES) return;
    this.isDrawing = false;
    this.engine.stopRenderLoop(this.draw);
  };

  dispose(): void {
    this.end.abort();
    this.size.disconnect();
    this.engine.stopRenderLoop();
    this.scene.dispose();
    this.engine.dispose();
  }
}

const SKY = 'surroundings';
const vectorOf = ([x, y, z]: Vector): Vector3 => new Vector3(x, y, z);

function turnWhenIdle(camera: ArcRotateCamera, turns: boolean): void {
  camera.useAutoRotationBehavior = turns;
  const behaviour = camera.autoRotationBehavior;
  if (!behaviour) return;
  behaviour.idleRotationSpeed = IDLE_SPEED;
  behaviour.idleRotationWaitTime = 100;
  behaviour.idleRotationSpinupTime = 8000;
  behaviour.zoomStopsAnimation = false;
}

function light(scene: Scene, { look, folder }: ProductModel): void {
  const address = folder + encodeURIComponent(look.env);
  const around = new CubeTexture(address, scene, {
    prefiltered: true,
    forcedExtension: '.env',
    createPolynomials: true,
  });
  around.gammaSpace = false;
  scene.environmentTexture = around;
  scene.environmentIntensity = look.envIntensity;
  if (look.lights) {
    new DirectionalLight('light1', new Vector3(0, -1, 0), scene);
    for (const place of [new Vector3(-1, 0, 3), new Vector3(3, 0, -5)])
      new PointLight('light2', place, scene).intensity = 3;
  }
  if (look.envColor) {
    const [red = 1, green = 1, blue = 1, alpha = 1] = look.envColor;
    scene.clearColor = new Color4(red, green, blue, alpha);
  } else surround(scene, around, look.bgBlur);
}

/** What is around the model, blurred, where it doesn't stand on plain ground. */
function surround(scene: Scene, around: CubeTexture, blur: number): void {
  const sky = CreateBox(SKY, { size: 50 }, scene);
  const material = new PBRMaterial(SKY, scene);
  material.reflectionTexture = around.clone();
  material.reflectionTexture.coordinatesMode = Texture.SKYBOX_MODE;
  Object.assign(material, { backFaceCulling: false, microSurface: 1 - blur, disableLighting: true });
  sky.material = material;
  sky.infiniteDistance = true;
  sky.ignoreCameraMaxZ = true;
}
