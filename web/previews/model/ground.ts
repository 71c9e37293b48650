import { Color3, CreateGround, DynamicTexture, type Mesh, PBRMaterial, type Scene } from './engine';
import type { Outline } from './outline';
import type { Stance } from './stance';

/** The surface on which a product lies, hangs or stands. Only a soft shadow is visible on it. */
export class Ground {
  readonly mesh: Mesh;

  constructor(
    scene: Scene,
    private readonly side: Stance['ground'],
  ) {
    // Consists of nine fields, so that the corners and edges of the shadow keep their width, whatever the product's
    // size.
    this.mesh = CreateGround('ground', { width: 1, height: 1, subdivisions: 3, updatable: true }, scene);
    this.mesh.alwaysSelectAsActiveMesh = true;
    const edges = [0, 0.5, 0.5, 1];
    this.mesh.updateVerticesData('uv', new Float32Array(edges.flatMap((v) => edges.flatMap((u) => [u, v]))));
    const texture = new DynamicTexture('ground', shadow(), scene, true);
    texture.hasAlpha = true;
    texture.update();
    const material = new PBRMaterial('ground', scene);
    Object.assign(material, { unlit: true, albedoTexture: texture, useAlphaFromAlbedoTexture: true });
    material.albedoColor = Color3.Black();
    material.transparencyMode = PBRMaterial.PBRMATERIAL_ALPHABLEND;
    this.mesh.material = material;
  }

  lay({ min, max }: Pick<Outline, 'min' | 'max'>, isBehind: boolean): void {
    const size = max.subtract(min);
    let places: readonly number[];
    if (this.side === 'below') {
      const border = 0.3 * (size.x + size.z);
      const across = stops(min.x, max.x, border);
      const along = stops(min.z, max.z, border).reverse();
      places = along.flatMap((z) => across.flatMap((x) => [x, min.y - 0.0005, z]));
    } else {
      const border = 0.16 * Math.min(size.x, size.y);
      // The light comes from the upper left.
      const away = 0.22 * border;
      const across = stops(min.x, max.x, border, isBehind ? away : -away);
      const down = stops(min.y, max.y, border, -away).reverse();
      // The shadow is only visible from one side, so that it never covers the product.
      if (!isBehind) across.reverse();
      const z = isBehind ? max.z + 0.001 : min.z - 0.001;
      places = down.flatMap((y) => across.flatMap((x) => [x, y, z]));
    }
    this.mesh.updateVerticesData('position', new Float32Array(places));
  }
}

/**
 * Returns where the fields of a shadow begin and end: a dark area as large as the product, and a border of constant
 * width.
 */
function stops(from: number, to: number, border: number, by = 0): number[] {
  const inset = Math.min((to - from) / 2, 0.35 * border);
  return [from + inset - border, from + inset, to - inset, to - inset + border].map((place) => place + by);
}

/** Draws a shadow that is dark where the product touches the ground, and quickly gets softer. */
function shadow(): HTMLCanvasElement {
  const drawing = document.createElement('canvas');
  drawing.width = drawing.height = 256;
  const surface = drawing.getContext('2d')!;
  const fading = surface.createRadialGradient(128, 128, 0, 128, 128, 128);
  for (let at = 0; at <= 1; at += 0.1) fading.addColorStop(at, `rgb(0 0 0 / ${0.42 * (1 - at) ** 2.2})`);
  surface.fillStyle = fading;
  surface.fillRect(0, 0, 256, 256);
  return drawing;
}
