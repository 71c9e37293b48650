import type { ModelLook } from '../preview-settings';
import {
  type BaseTexture,
  Color3,
  Color4,
  CreateBox,
  CubeTexture,
  DirectionalLight,
  PBRMaterial,
  PointLight,
  type Scene,
  Texture,
  Vector3,
} from './engine';

/** Intensity of the surrounding light. Together with the light of the camera, white paper is just white. */
const AROUND = 0.8;

/**
 * Lights the product. Returns a function for its surroundings, which are only loaded if something reflects them. The
 * function returns undefined if the shop doesn't have them.
 */
export function light(scene: Scene, look: ModelLook, folder: string): () => CubeTexture | undefined {
  let around: CubeTexture | undefined;
  let isMissing = false;
  const surroundings = () => {
    if (isMissing) return undefined;
    return (around ??= load(scene, folder + encodeURIComponent(look.env), () => {
      isMissing = true;
      for (const material of scene.materials)
        if (material instanceof PBRMaterial && material.reflectionTexture === around) reflect(material);
      scene.getMeshByName(SKY)?.dispose(false, true);
    }));
  };
  scene.environmentIntensity = AROUND * look.envIntensity;
  scene.ambientColor = Color3.White().scale(look.envIntensity);
  if (look.lights) {
    new DirectionalLight('light1', new Vector3(0, -1, 0), scene);
    for (const place of [new Vector3(-1, 0, 3), new Vector3(3, 0, -5)])
      new PointLight('light2', place, scene).intensity = 3;
  }
  if (look.envColor) {
    const [red = 1, green = 1, blue = 1, alpha = 1] = look.envColor;
    scene.clearColor = new Color4(red, green, blue, alpha);
  } else {
    scene.clearColor = Color4.FromHexString('#f5f6f8ff');
    surround(scene, surroundings()!, look.bgBlur);
  }
  return surroundings;
}

/** Makes a material reflect its surroundings. A material that reflects nothing is lit evenly. */
export function reflect(material: PBRMaterial, around?: CubeTexture): void {
  material.reflectionTexture = around ?? null;
  material.ambientColor = around ? Color3.Black() : Color3.White();
}

function load(scene: Scene, address: string, onError: () => void): CubeTexture {
  const options = { prefiltered: true, forcedExtension: '.env', createPolynomials: true, onError };
  const around = new CubeTexture(address, scene, options);
  around.gammaSpace = false;
  around.onLoadObservable.addOnce(even);
  return around;
}

/**
 * Evens out the surrounding light, so that two leaves of the same paper are nearly equally bright in any position.
 * Glossy materials still reflect the surroundings.
 */
function even({ sphericalPolynomial }: BaseTexture): void {
  const light = sphericalPolynomial?.preScaledHarmonics;
  if (!light) return;
  const { l1_1, l10, l11, l2_2, l2_1, l20, l21, l22 } = light;
  for (const side of [l1_1, l10, l11, l2_2, l2_1, l20, l21, l22]) side.scaleInPlace(0.25);
}

/** Shows the blurred surroundings of a model that has no plain background. */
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

export const SKY = 'surroundings';
