import type { ModelLook, Vector } from '../preview-settings';
import { ArcRotateCamera, DirectionalLight, Matrix, type Scene, Vector3 } from './engine';
import type { Outline } from './outline';
import type { Stance } from './stance';

/** How much of the window a product fills. */
const SHARE = 0.8;
/** Share of the window's height that a product fills while a page stands upright. */
const PASSING_SHARE = 0.97;
/** Field of view in radians. It is narrow, and the camera further away, so that straight lines stay straight. */
const LENS = 0.35;
/** Field of view for which a shop specifies distances. */
const SHOP_LENS = 0.8;
/** Factor for the shop's light intensity. Together with the surrounding light, paper looks white without glaring. */
const LAMP = 1.4;
/** Speed at which the camera circles an idle product, in radians per second. */
const IDLE_SPEED = 0.2;
/** How far a flat product can be tilted either way. */
const TILT = Math.PI / 3;

/** What the camera looks at: the product open or closed, from the front or from behind. */
export interface Sight {
  readonly outline: Outline;
  readonly isOpen: boolean;
  readonly isBehind: boolean;
}

interface View {
  readonly alpha: number;
  readonly beta: number;
  readonly radius: number;
  readonly target: Vector3;
}

/**
 * The camera that looks at a product. It keeps the whole product in view, and the customer can move it around the
 * product.
 */
export class ProductCamera {
  readonly camera: ArcRotateCamera;
  /** Set while the camera moves by itself. */
  private way?: { readonly from: View; readonly to: View; readonly start: number; readonly seconds: number };
  /** Angle of the camera straight in front of the visible side. */
  private front = Math.PI / 2;
  /** Distance at which the product fills its share of the window. */
  private fitted = 1;

  constructor(
    private readonly scene: Scene,
    private readonly look: ModelLook,
    private readonly stance: Stance,
  ) {
    const camera = new ArcRotateCamera('Camera', 0, 0, 1, Vector3.Zero(), scene);
    this.camera = camera;
    camera.fov = look.radius ? SHOP_LENS : LENS;
    camera.minZ = 0.005;
    camera.maxZ = 100;
    camera.lowerRadiusLimit = 0.02;
    camera.upperRadiusLimit = 5;
    camera.wheelDeltaPercentage = 0.01;
    camera.pinchDeltaPercentage = 0.003;
    camera.panningSensibility = 10_000;
    camera.attachControl(true);
    // The light moves with the camera, so that every side shows its colours when it is visible.
    const lamp = new DirectionalLight('light', new Vector3(0.4, -0.3, 1), scene);
    lamp.parent = camera;
    lamp.intensity = look.lightIntensity * LAMP;
  }

  /** Whether the shop specifies the distance to the product, which then doesn't change. */
  private get isFixed(): boolean {
    return this.camera.fov === SHOP_LENS;
  }

  /**
   * Factor that converts the camera's distance to the shop's field of view, so that the product looks equally large.
   */
  private get zoom(): number {
    return Math.tan(this.camera.fov / 2) / Math.tan(SHOP_LENS / 2);
  }

  /** Position of the camera as the shop specifies it, converted to the shop's field of view. */
  get pose(): Omit<View, 'target'> {
    const { alpha, beta, radius } = this.camera;
    return { alpha, beta, radius: radius * this.zoom };
  }

  set pose(pose: Omit<View, 'target'>) {
    this.way = undefined;
    this.setLimits(false);
    this.camera.fov = SHOP_LENS;
    this.put({ ...pose, target: Vector3.Zero() });
  }

  /** Returns the view that the shop specifies, or else the usual view of such a product. */
  private viewOf({ outline, isOpen, isBehind }: Sight): View {
    const { look, stance } = this;
    const { turned, raised } = (isOpen && stance.open) || stance;
    const alpha = (look.alpha ?? Math.PI / 2 - turned) + (isBehind ? Math.PI : 0);
    const beta = look.beta ?? Math.PI / 2 - raised;
    const { radius } = look;
    return { alpha, beta, ...(radius ? { radius, target: Vector3.Zero() } : this.fit(outline, { alpha, beta })) };
  }

  private fit(outline: Outline, view: Pick<View, 'alpha' | 'beta'>): Pick<View, 'radius' | 'target'> {
    const passed = this.stance.showsTurning ? outline.passed : undefined;
    return fit({ ...outline, passed }, view, this.scene.getEngine().getAspectRatio(this.camera) || 1);
  }

  /** Moves the camera to the best view of the product. */
  watch(sight: Sight, seconds = 0): void {
    if (seconds && this.isFixed) return;
    const to = this.viewOf(sight);
    this.fitted = to.radius;
    this.front = Math.PI / 2 + (sight.isBehind ? Math.PI : 0);
    // The limits would block the movement.
    this.setLimits(false);
    this.way = { from: this.view, to, start: performance.now(), seconds };
    if (!seconds) this.follow();
  }

  /** Moves the camera to the position from which the shop wants to show pages turning. */
  watchTurning([x, y, z]: Vector): void {
    const distance = Math.hypot(x, y, z);
    this.camera.interpolateTo(Math.atan2(z, x), Math.acos(y / distance), distance / this.zoom);
  }

  /**
   * Adapts the camera to a new window size. The product keeps its share of the window, and the customer's zoom stays.
   */
  refit({ outline }: Sight): void {
    const { camera, way, view } = this;
    // Dragging across the whole window turns the product half round. The factor 10 compensates for inertia, which makes
    // each movement ten times as long.
    const { clientWidth } = this.scene.getEngine().getRenderingCanvas()!;
    camera.angularSensibilityX = camera.angularSensibilityY = (10 * clientWidth) / Math.PI;
    if (this.isFixed) return;
    const { radius, target } = this.fit(outline, way?.to ?? view);
    const nearness = view.radius / this.fitted;
    this.fitted = radius;
    if (way) this.way = { ...way, to: { ...way.to, radius, target } };
    else this.put({ ...view, target, radius: radius * nearness });
  }

  /** Calls `moment` while the camera shows the initial view of the product, and then restores the current view. */
  withInitialView(sight: Sight, moment: () => void): void {
    const { camera, view } = this;
    const { lowerAlphaLimit, upperAlphaLimit, lowerBetaLimit, upperBetaLimit } = camera;
    this.setLimits(false);
    this.put(this.viewOf(sight));
    moment();
    this.put(view);
    Object.assign(camera, { lowerAlphaLimit, upperAlphaLimit, lowerBetaLimit, upperBetaLimit });
  }

  get view(): View {
    const { alpha, beta, radius, target } = this.camera;
    return { alpha, beta, radius, target: target.clone() };
  }

  private put({ alpha, beta, radius, target }: View): void {
    this.camera.target.copyFrom(target);
    Object.assign(this.camera, { alpha, beta, radius });
  }

  /**
   * Flat products can't be viewed from their edge, and no product from below its ground. A view that is already beyond
   * a limit may stay.
   */
  private setLimits(isLimited: boolean): void {
    const { camera, front, stance } = this;
    const { alpha, beta } = camera;
    const { limit } = stance;
    // If the shop specifies the view, its model may be built differently.
    const isFree = !isLimited || stance.isFree;
    camera.lowerAlphaLimit = isFree || !limit ? null : Math.min(front - limit, alpha);
    camera.upperAlphaLimit = isFree || !limit ? null : Math.max(front + limit, alpha);
    const level = Math.PI / 2;
    camera.lowerBetaLimit = isFree ? 0.01 : Math.min(level - TILT, beta);
    camera.upperBetaLimit = isFree ? Math.PI - 0.01 : Math.max(level + (stance.ground === 'below' ? 0 : TILT), beta);
  }

  /** Ends a movement, because the camera has arrived or the customer takes over. */
  release(): void {
    if (!this.way) return;
    this.way = undefined;
    this.setLimits(true);
  }

  get turnsByItself(): boolean {
    return this.camera.useAutoRotationBehavior;
  }

  set turnsByItself(turns: boolean) {
    this.camera.useAutoRotationBehavior = turns;
    const behaviour = this.camera.autoRotationBehavior;
    if (!behaviour) return;
    behaviour.idleRotationSpeed = -IDLE_SPEED;
    behaviour.idleRotationWaitTime = 100;
    behaviour.idleRotationSpinupTime = 8000;
    behaviour.zoomStopsAnimation = false;
  }

  /** Continues the camera's own movements. */
  follow(): void {
    this.swing();
    if (!this.way) return;
    const { from, to, start, seconds } = this.way;
    const time = seconds ? Math.min(1, (performance.now() - start) / 1000 / seconds) : 1;
    // Starts and ends softly like turning leaves, because the camera may move together with them.
    const soft = time * time * (3 - 2 * time);
    // The camera moves away before a cover stands upright, and comes closer once the cover lies flat.
    const part = to.radius > from.radius ? 1 - (1 - soft) ** 3 : soft ** 3;
    const between = (of: 'alpha' | 'beta' | 'radius') => from[of] + (to[of] - from[of]) * part;
    const target = Vector3.Lerp(from.target, to.target, part);
    this.put({ alpha: between('alpha'), beta: between('beta'), radius: between('radius'), target });
    if (time === 1) this.release();
  }

  /** Swings to and fro in front of a flat product. */
  private swing(): void {
    const { autoRotationBehavior: idle, alpha, lowerAlphaLimit: lower, upperAlphaLimit: upper } = this.camera;
    if (!idle || lower === null || upper === null) return;
    if (alpha <= lower + 0.01) idle.idleRotationSpeed = -IDLE_SPEED;
    if (alpha >= upper - 0.01) idle.idleRotationSpeed = IDLE_SPEED;
  }
}

/** Returns the distance and the target at which all corners are within the product's share of the window. */
function fit(
  { points, min, max, passed = new Float32Array() }: Outline,
  { alpha, beta }: Pick<View, 'alpha' | 'beta'>,
  aspect: number,
): Pick<View, 'radius' | 'target'> {
  const near = new Vector3(Math.cos(alpha) * Math.sin(beta), Math.cos(beta), Math.sin(alpha) * Math.sin(beta));
  const high = Math.tan(LENS / 2);
  const wide = high * aspect;
  const point = Vector3.Zero();
  let target = min.add(max).scale(0.5);
  let radius = 0;
  let turning = 0;
  // Close parts look larger, so the centre depends on the distance, and the distance on the centre.
  for (let round = 0; round < 4; round++) {
    const toView = Matrix.LookAtLH(target.add(near), target, Vector3.Up());
    const each = (places: Float32Array, see: (x: number, y: number, nearer: number) => void) => {
      for (let at = 0; at < places.length; at += 3) {
        Vector3.TransformCoordinatesFromFloatsToRef(places[at]!, places[at + 1]!, places[at + 2]!, toView, point);
        see(point.x, point.y, 1 - point.z);
      }
    };
    radius = turning;
    each(points, (x, y, nearer) => {
      radius = Math.max(radius, nearer + Math.max(Math.abs(x) / wide, Math.abs(y) / high) / SHARE);
    });
    const [least, most] = [new Vector3(Infinity, Infinity, 1), new Vector3(-Infinity, -Infinity, 1)];
    each(points, (x, y, nearer) => {
      const size = radius / (radius - nearer);
      least.minimizeInPlaceFromFloats(x * size, y * size, 1);
      most.maximizeInPlaceFromFloats(x * size, y * size, 1);
    });
    let top = most.y;
    each(passed, (_, y, nearer) => (top = Math.max(top, (y * radius) / (radius - nearer))));
    turning = (top - least.y) / (2 * high * PASSING_SHARE);
    const middle = least.add(most).scale(0.5);
    // An open book is only as far below the centre as its turning pages need.
    middle.y = Math.max(middle.y, top - radius * high * PASSING_SHARE);
    target = Vector3.TransformCoordinates(middle, toView.invert());
  }
  return { radius, target };
}
