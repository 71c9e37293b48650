import { EngineStore } from '@babylonjs/core/Engines/engineStore';
import {
  ArcRotateCamera,
  CubeTexture,
  DynamicTexture,
  Engine,
  ImportMeshAsync,
  PBRMaterial,
  Scene,
  Vector3,
} from '#web/previews/model/engine';
import { ProductScene } from '#web/previews/model/product-scene';
import { modelLook } from '#web/previews/preview-settings';

/** Runs in the page. Measures the 3D model of a product. */

const canvasOf = (): HTMLCanvasElement => {
  const canvas = document.createElement('canvas');
  Object.assign(canvas.style, { position: 'fixed', inset: '0', width: '640px', height: '480px' });
  return document.body.appendChild(canvas);
};

/** Draws a page picture with colors and lines as detailed as a photo. */
function drawing(index: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  [canvas.width, canvas.height] = [1600, 1131];
  const surface = canvas.getContext('2d')!;
  for (let at = 0; at < 1600; at += 4) {
    surface.fillStyle = `hsl(${(at + index * 40) % 360} 60% ${40 + (at % 30)}%)`;
    surface.fillRect(at, 0, 4, 1131);
  }
  return canvas;
}

/** Shows a model with one plain picture, using only the 3D engine. */
export async function showBare(folder: string, productCode: string): Promise<void> {
  const engine = new Engine(canvasOf(), true);
  const scene = new Scene(engine);
  scene.environmentTexture = new CubeTexture(`${folder}env-default.env`, scene, {
    prefiltered: true,
    forcedExtension: '.env',
  });
  new ArcRotateCamera('', 1.2, 1.3, 0.4, Vector3.Zero(), scene).minZ = 0.005;
  const { meshes } = await ImportMeshAsync(`${folder}${productCode}.glb`, scene, { pluginExtension: '.glb' });
  const picture = drawing(0);
  const texture = new DynamicTexture('', picture, scene, true);
  texture.update(false);
  const material = new PBRMaterial('', scene);
  material.albedoTexture = texture;
  for (const mesh of meshes) if (mesh.name.startsWith('editor-page')) mesh.material = material;
  await scene.whenReadyAsync();
  scene.render();
}

/** Rotates a model once. Returns the duration of the shortest frame. */
export async function turnAround(
  folder: string,
  productCode: string,
  settings: Record<string, unknown>,
  pages: number,
  isTextured: boolean,
): Promise<number> {
  const canvas = canvasOf();
  const look = modelLook({ settings });
  const file = new Uint8Array(await (await fetch(`${folder}${productCode}.glb`)).arrayBuffer());
  const model = { file, folder, look, isClear: false, pages, page: 0, kind: 'PHOTOBOOK' };
  const product = await ProductScene.open(canvas, model);
  if (isTextured) for (const page of product.pages) product.showPage(page, drawing(page));
  await product.shown();
  const scene = EngineStore.LastCreatedScene!;
  const camera = scene.activeCamera as ArcRotateCamera;
  const pixel = new Uint8Array(4);
  const surface = canvas.getContext('webgl2')!;
  const frames: number[] = [];
  for (let frame = 0; frame < 24; frame++) {
    const start = performance.now();
    camera.alpha += Math.PI / 12;
    scene.render();
    // Reading a pixel waits until drawing has finished.
    surface.readPixels(0, 0, 1, 1, surface.RGBA, surface.UNSIGNED_BYTE, pixel);
    frames.push(performance.now() - start);
  }
  product.dispose();
  canvas.remove();
  // Takes the minimum, because other programs on the machine can only make frames longer.
  return Math.min(...frames);
}
