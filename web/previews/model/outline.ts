import { type AbstractMesh, Matrix, type Scene, Vector3 } from './engine';
import type { Movements } from './movements';

/** Corners of a model, three numbers for each, and the space that they take up. */
export interface Outline {
  readonly points: Float32Array;
  readonly min: Vector3;
  readonly max: Vector3;
  /** Points that pages pass while they turn. */
  readonly passed?: Float32Array;
}

export type Outlines = Readonly<Record<'closed' | 'open', Outline>>;

export function outlinesOf(meshes: readonly AbstractMesh[], movements: Movements): Outlines {
  const closed = outlineOf(meshes);
  if (movements.kind === 'none') return { closed, open: closed };
  const close = movements.put(movements.kind === 'turns' ? 1 : movements.count);
  const open = outlineOf(meshes);
  close();
  if (movements.kind !== 'turns') return { closed, open };
  const passed = [0.35, 0.5, 0.65].flatMap((part) => {
    const lay = movements.put(1, part);
    const { points } = outlineOf(meshes);
    lay();
    return [...points];
  });
  return { closed, open: { ...open, passed: new Float32Array(passed) } };
}

/**
 * Reads the current positions of the meshes. Skeletons have to be applied first, because that otherwise only happens
 * when the meshes are drawn.
 */
function outlineOf(meshes: readonly AbstractMesh[]): Outline {
  const points: number[] = [];
  const point = Vector3.Zero();
  const [min, max] = [new Vector3(Infinity, Infinity, Infinity), new Vector3(-Infinity, -Infinity, -Infinity)];
  for (const mesh of meshes) {
    const world = mesh.computeWorldMatrix(true);
    mesh.skeleton?.prepare(true);
    const places = (mesh.getTotalVertices() && mesh.getPositionData(!!mesh.skeleton)) || [];
    for (let at = 0; at < places.length; at += 3) {
      Vector3.TransformCoordinatesFromFloatsToRef(places[at]!, places[at + 1]!, places[at + 2]!, world, point);
      min.minimizeInPlace(point);
      max.maximizeInPlace(point);
      points.push(point.x, point.y, point.z);
    }
  }
  return { points: new Float32Array(points), min, max };
}

/** Returns the box that an outline covers on a square screen, in pixels, as the scene was last drawn. */
export function boxOnScreen({ points }: Outline, scene: Scene, side: number) {
  const [world, seen] = [Matrix.Identity(), scene.getTransformMatrix()];
  const screen = scene.activeCamera!.viewport.toGlobal(side, side);
  const [min, max] = [new Vector3(side, side, 0), Vector3.Zero()];
  for (let at = 0; at < points.length; at += 3) {
    const place = Vector3.Project(Vector3.FromArray(points, at), world, seen, screen);
    min.minimizeInPlace(place);
    max.maximizeInPlace(place);
  }
  const [left, top] = [Math.max(0, Math.floor(min.x)), Math.max(0, Math.floor(min.y))];
  const [right, bottom] = [Math.min(side, Math.ceil(max.x)), Math.min(side, Math.ceil(max.y))];
  return { left, top, width: right - left, height: bottom - top };
}
