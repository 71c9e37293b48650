import { Color3, CreateGround, DynamicTexture, type Mesh, PBRMaterial, type Scene } from './engine';
import type { Outline } from './outline';
import type { Stance } from './stance';

/** What a product lies on, hangs on or stands on: there is nothing to be seen of it but a soft shadow. */
export class Ground {
  readonly mesh: Mesh;

  constructor(
    scene: Scene,
    private readonly side: Stance['ground'],
  ) {
    // Nine fields: the shadow's corners and edges keep their width, whatever the product's size.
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
      // The light comes from above, on the left.
      const away = 0.22 * border;
      const across = stops(min.x, max.x, border, isBehind ? away : -away);
      const down = stops(min.y, max.y, border, -away).reverse();
      // The shadow is seen from one side only, so that it never lies before the product.
      if (!isBehind) across.reverse();
      const z = isBehind ? max.z + 0.001 : min.z - 0.001;
      places = down.flatMap((y) => across.flatMap((x) => [x, y, z]));
    }
    this.mesh.updateVerticesData('position', new Float32Array(places));
  }
}

/** Where the fields of a shadow begin and end: dark as far as the product goes, and a border that is as wide everywhere. */
function stops(from: number, to: number, border: number, by = 0): number[] {
  const inset = Math.min((to - from) / 2, 0.35 * border);
  return [from + inset - border, from + inset, to - inset, to - inset + border].map((place) => place + by);
}

/** Dark where the product touches the ground, and soon softer. */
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
