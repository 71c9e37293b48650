/** The parts of the 3D engine that product models need. All other parts stay out of the program. */
import '@babylonjs/core/Animations/animatable';
// Imported here, because the engine would otherwise load these parts one after the other, just before the first
// picture.
import '@babylonjs/core/Animations/animationGroup';
import '@babylonjs/core/Misc/environmentTextureTools';
import '@babylonjs/core/Shaders/pbr.fragment';
import '@babylonjs/core/Shaders/pbr.vertex';
import '@babylonjs/core/Shaders/postprocess.vertex';
import '@babylonjs/core/Shaders/rgbdDecode.fragment';
import '@babylonjs/loaders/glTF/2.0/Extensions/EXT_texture_webp';
import '@babylonjs/loaders/glTF/2.0/Extensions/KHR_draco_mesh_compression';
import '@babylonjs/loaders/glTF/2.0/Extensions/KHR_materials_clearcoat';
import '@babylonjs/loaders/glTF/2.0/Extensions/KHR_materials_unlit';
import '@babylonjs/loaders/glTF/2.0/Extensions/KHR_mesh_quantization';
import '@babylonjs/loaders/glTF/2.0/Extensions/KHR_texture_transform';
import '@babylonjs/loaders/glTF/2.0/glTFLoader';
import '@babylonjs/loaders/glTF/2.0/glTFLoaderAnimation';
import { DracoDecoder } from '@babylonjs/core/Meshes/Compression/dracoDecoder';

const decoder = new URL('assets/draco/', document.baseURI).href;

// Models are often compressed. The files for decompression come with the program, because the engine would otherwise
// load them from its maker.
DracoDecoder.DefaultConfiguration = {
  wasmUrl: `${decoder}draco_wasm_wrapper_gltf.js`,
  wasmBinaryUrl: `${decoder}draco_decoder_gltf.wasm`,
  fallbackUrl: `${decoder}draco_decoder_gltf.js`,
  numWorkers: 1,
};

export { ArcRotateCamera } from '@babylonjs/core/Cameras/arcRotateCamera';
export { Engine } from '@babylonjs/core/Engines/engine';
export { DirectionalLight } from '@babylonjs/core/Lights/directionalLight';
export { PointLight } from '@babylonjs/core/Lights/pointLight';
export { ImportMeshAsync } from '@babylonjs/core/Loading/sceneLoader';
export { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial';
export { CubeTexture } from '@babylonjs/core/Materials/Textures/cubeTexture';
export { DynamicTexture } from '@babylonjs/core/Materials/Textures/dynamicTexture';
export { Texture } from '@babylonjs/core/Materials/Textures/texture';
export { Color3, Color4 } from '@babylonjs/core/Maths/math.color';
export { Matrix, Vector3 } from '@babylonjs/core/Maths/math.vector';
export { CreateBox } from '@babylonjs/core/Meshes/Builders/boxBuilder';
export { CreateGround } from '@babylonjs/core/Meshes/Builders/groundBuilder';
export { Mesh } from '@babylonjs/core/Meshes/mesh';
export { Scene } from '@babylonjs/core/scene';
export type { AnimationGroup } from '@babylonjs/core/Animations/animationGroup';
export type { BaseTexture } from '@babylonjs/core/Materials/Textures/baseTexture';
export type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh';
