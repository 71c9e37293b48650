import type { ModelLook, Vector } from '../preview-settings';
import { ArcRotateCamera, DirectionalLight, Matrix, type Scene, Vector3 } from './engine';
import type { Outline } from './outline';
import type { Stance } from './stance';

/** How much of the window a product fills. */
const SHARE = 0.8;
/** How much of the window's height it fills while a page stands upright. */
const PASSING_SHARE = 0.97;
/** A long lens, from further away, keeps straight lines straight. */
const LENS = 0.35;
/** The lens for which a shop writes a distance. */
const SHOP_LENS = 0.8;
/** With this much of the shop's light on top of what comes from around, paper is white and doesn't glare. */
const LAMP = 1.4;
/** How fast the eye goes round an idle product, in radians a second. */
const IDLE_SPEED = 0.2;
/** How far a flat product can be tilted either way. */
const TILT = Math.PI / 3;

/** What is looked at: the product open or closed, from its front or from behind. */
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

/** The eye that looks at a product: it keeps the whole of it in view, and goes round it by hand. */
export class Eye {
  readonly camera: ArcRotateCamera;
  /** Set while the eye moves by itself. */
  private way?: { readonly from: View; readonly to: View; readonly start: number; readonly seconds: number };
  /** Straight in front of the side that is looked at. */
  private front = Math.PI / 2;
  /** The distance at which the product fills its share. */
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
    // The lamp comes along with the eye: whatever side is looked at shows its colours.
    const lamp = new DirectionalLight('light', new Vector3(0.4, -0.3, 1), scene);
    lamp.parent = camera;
    lamp.intensity = look.lightIntensity * LAMP;
  }

  /** Where the shop says from how far its product is seen, it stays so. */
  private get isFixed(): boolean {
    return this.camera.fov === SHOP_LENS;
  }

  /** How far away the eye would have to be with the lens of the shop's distances, to see the product as large. */
  private get zoom(): number {
    return Math.tan(this.camera.fov / 2) / Math.tan(SHOP_LENS / 2);
  }

  /** From where the product is seen, as the shop writes it: with the lens that belongs to it. */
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

  /** From where the shop wants its product to be seen, else from where one looks at such a thing. */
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

  /** Goes to where the product is seen best. */
  watch(sight: Sight, seconds = 0): void {
    if (seconds && this.isFixed) return;
    const to = this.viewOf(sight);
    this.fitted = to.radius;
    this.front = Math.PI / 2 + (sight.isBehind ? Math.PI : 0);
    // Limits would bar the way.
    this.setLimits(false);
    this.way = { from: this.view, to, start: performance.now(), seconds };
    if (!seconds) this.follow();
  }

  /** The shop may have a place from which to see pages turn. */
  watchTurning([x, y, z]: Vector): void {
    const distance = Math.hypot(x, y, z);
    this.camera.interpolateTo(Math.atan2(z, x), Math.acos(y / distance), distance / this.zoom);
  }

  /** Suits the eye to another window: the product keeps its share, and so does how near somebody came. */
  refit({ outline }: Sight): void {
    const { camera, way, view } = this;
    // Half a turn for the width of the window; what is pushed rolls on, ten times as far in all.
    const { clientWidth } = this.scene.getEngine().getRenderingCanvas()!;
    camera.angularSensibilityX = camera.angularSensibilityY = (10 * clientWidth) / Math.PI;
    if (this.isFixed) return;
    const { radius, target } = this.fit(outline, way?.to ?? view);
    const nearness = view.radius / this.fitted;
    this.fitted = radius;
    if (way) this.way = { ...way, to: { ...way.to, radius, target } };
    else this.put({ ...view, target, radius: radius * nearness });
  }

  /** Sees the product for a moment as it is seen first. */
  seeFirst(sight: Sight, moment: () => void): void {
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

  /** Flat things aren't seen from their edge, and nothing from below its ground. What lies further already may stay. */
  private setLimits(isLimited: boolean): void {
    const { camera, front, stance } = this;
    const { alpha, beta } = camera;
    const { limit } = stance;
    // A shop that says from where its product is seen may have built it otherwise.
    const isFree = !isLimited || stance.isFree;
    camera.lowerAlphaLimit = isFree || !limit ? null : Math.min(front - limit, alpha);
    camera.upperAlphaLimit = isFree || !limit ? null : Math.max(front + limit, alpha);
    const level = Math.PI / 2;
    camera.lowerBetaLimit = isFree ? 0.01 : Math.min(level - TILT, beta);
    camera.upperBetaLimit = isFree ? Math.PI - 0.01 : Math.max(level + (stance.ground === 'below' ? 0 : TILT), beta);
  }

  /** Ends a movement: the eye has arrived, or somebody takes over. */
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

  /** Goes on with what it does by itself. */
  follow(): void {
    this.swing();
    if (!this.way) return;
    const { from, to, start, seconds } = this.way;
    const time = seconds ? Math.min(1, (performance.now() - start) / 1000 / seconds) : 1;
    // Begun and ended softly, as leaves turn: it may go round with them.
    const soft = time * time * (3 - 2 * time);
    // The eye draws back before a cover stands upright, and comes nearer once that lies.
    const part = to.radius > from.radius ? 1 - (1 - soft) ** 3 : soft ** 3;
    const between = (of: 'alpha' | 'beta' | 'radius') => from[of] + (to[of] - from[of]) * part;
    const target = Vector3.Lerp(from.target, to.target, part);
    this.put({ alpha: between('alpha'), beta: between('beta'), radius: between('radius'), target });
    if (time === 1) this.release();
  }

  /** Turns to and fro before a flat thing. */
  private swing(): void {
    const { autoRotationBehavior: idle, alpha, lowerAlphaLimit: lower, upperAlphaLimit: upper } = this.camera;
    if (!idle || lower === null || upper === null) return;
    if (alpha <= lower + 0.01) idle.idleRotationSpeed = -IDLE_SPEED;
    if (alpha >= upper - 0.01) idle.idleRotationSpeed = IDLE_SPEED;
  }
}

/** How far away the eye is, and what it looks at, when all corners are within their share of the window. */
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
  // What is near looks larger: the middle depends on the distance, and the distance on the middle.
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
    // An open book lies only as far below the middle as its pages need.
    middle.y = Math.max(middle.y, top - radius * high * PASSING_SHARE);
    target = Vector3.TransformCoordinates(middle, toView.invert());
  }
  return { radius, target };
}
