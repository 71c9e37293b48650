import type { ModelLook, Surface } from '../preview-settings';
import {
  type AbstractMesh,
  Color3,
  type CubeTexture,
  DynamicTexture,
  type Engine,
  Mesh,
  PBRMaterial,
  type Scene,
  Texture,
} from './engine';
import { reflect } from './light';
import { meshRoleOf } from './meshes';

/** A place on the model that shows a page. */
interface Place {
  readonly meshes: AbstractMesh[];
  page: number;
  /** Materials of the meshes, set once a page has been drawn for them. */
  prints?: readonly PBRMaterial[];
}

/** A material that a designer tries. */
export interface Trial {
  readonly metallic: number;
  readonly roughness: number;
  readonly isGlass: boolean;
}

/**
 * Gives the meshes of a model their materials: the customer's pictures on the pages, and paper, glass or their own
 * material on the rest.
 */
export class ModelMaterials {
  private readonly places = new Map<number, Place>();
  /** The pictures of the customer's pages. */
  private readonly pages = new Map<number, DynamicTexture>();
  private readonly paper: PBRMaterial[] = [];
  private readonly inner: PBRMaterial[] = [];
  private readonly neutral: PBRMaterial[] = [];
  private bump?: Texture;
  /**
   * Number of samples per pixel for a page that is seen from the side. Only graphics cards take more samples at no
   * cost.
   */
  private readonly sharpness: number;

  constructor(
    private readonly scene: Scene,
    meshes: readonly AbstractMesh[],
    private readonly look: ModelLook,
    /** Returns the surroundings that glossy materials reflect. */
    private readonly surroundings: () => CubeTexture | undefined,
    /** Whether blank paper shows what is below it. */
    private isClear: boolean,
    bumpAddress?: string,
  ) {
    const { renderer } = (scene.getEngine() as Engine).getGlInfo();
    this.sharpness = /swiftshader|llvmpipe|softpipe|basic render/i.test(renderer) ? 1 : 4;
    if (bumpAddress) this.bump = new Texture(bumpAddress, scene, { invertY: false, onError: () => this.smooth() });
    for (const mesh of meshes) this.dress(mesh);
    // In a model with neutral parts, there may be nothing below the page. Blank areas are then painted in the same
    // neutral colour instead of being transparent.
    if (this.neutral.length) this.isClear = false;
    // A sheet also has a back, made from the page seen from behind.
    if (meshes.some(({ name }) => name === 'paper-color'))
      for (const page of meshes) if (page.name === 'editor-page' && page instanceof Mesh) this.lineBack(page);
    this.wear(look);
  }

  /** Removes the normal map if the shop doesn't have it. The materials would otherwise wait for it and never appear. */
  private smooth(): void {
    this.bump = undefined;
    for (const { prints = [] } of this.places.values()) for (const print of prints) print.bumpTexture = null;
  }

  private dress(mesh: AbstractMesh): void {
    const role = meshRoleOf(mesh.name, this.look.meshMap);
    if (role.kind === 'page') {
      const place = this.places.get(role.page) ?? { meshes: [], page: role.page };
      place.meshes.push(mesh);
      this.places.set(role.page, place);
      // Pages are blank paper until they are drawn, so that the first picture waits for one material less.
      this.paper.push(put(new PBRMaterial('color', this.scene), mesh));
    } else if (role.kind === 'paper') {
      const paper = put(new PBRMaterial('color', this.scene), mesh);
      // Leaves seen exactly from their edge would otherwise shine through the cover in front of them.
      paper.zOffset = 1;
      this.paper.push(paper);
    } else if (role.kind === 'neutral') this.neutral.push(put(new PBRMaterial('glossi', this.scene), mesh));
    else if (role.kind === 'glass') put(this.glass(), mesh);
    else if (mesh.material instanceof PBRMaterial) this.light(mesh.material, true);
  }

  private lineBack(page: Mesh): void {
    const back = page.clone('inner');
    const material = new PBRMaterial('baseColor', this.scene);
    this.inner.push(material);
    back.material = material;
    back.sideOrientation = 1 - page.sideOrientation;
  }

  /** The places that the model has for pages, those in front first. */
  get shownPlaces(): readonly number[] {
    return [...this.places.keys()].sort((a, b) => a - b);
  }

  /** Hides the places that are covered while the book is open at these places or turns from one to another. */
  openAt(open: readonly number[]): void {
    const last = Math.max(...this.places.keys());
    const [first, end] = [Math.min(...open) - 1, Math.max(...open) + 1];
    for (const [place, { meshes }] of this.places) {
      const isSeen = this.isClear || place === 0 || place === last || (place >= first && place <= end);
      for (const mesh of meshes) mesh.setEnabled(isSeen);
    }
  }

  hasPage(page: number): boolean {
    return this.pages.has(page);
  }

  /** Puts the drawing of a page on the model, and empties the drawing. */
  draw(page: number, drawing: HTMLCanvasElement): void {
    if (!this.isClear) fillBlanks(drawing);
    // Blending two sizes of the picture would take half as long again.
    const sampling = Texture.LINEAR_LINEAR_MIPNEAREST;
    const texture = new DynamicTexture(`page ${page}`, drawing, this.scene, true, sampling);
    texture.hasAlpha = this.isClear;
    texture.anisotropicFilteringLevel = this.sharpness;
    texture.wrapU = texture.wrapV = Texture.CLAMP_ADDRESSMODE;
    texture.update(false);
    // The graphics card has its own copy now.
    drawing.width = drawing.height = 1;
    this.pages.get(page)?.dispose();
    this.pages.set(page, texture);
    this.print();
  }

  /** Shows a page at a place of the model. At first, each page is at its own place. */
  show(page: number, place: number): void {
    this.places.get(place)!.page = page;
    this.print();
  }

  /** Frees the pictures of all pages except these. */
  keep(pages: readonly number[]): void {
    for (const [page, texture] of this.pages) {
      if (pages.includes(page)) continue;
      texture.dispose();
      this.pages.delete(page);
    }
    this.print();
  }

  /** Puts the drawn pages on the model. All other pages show blank paper. */
  private print(): void {
    for (const place of this.places.values()) {
      const texture = this.pages.get(place.page) ?? null;
      if (texture) place.prints ??= place.meshes.map((mesh) => put(this.pageMaterial(), mesh));
      for (const print of place.prints ?? []) print.albedoTexture = texture;
    }
  }

  /** Applies the surface of the chosen paper. */
  wear({ color, baseColor, roughness, metallic, clearCoat }: Surface): void {
    const paint = (materials: readonly PBRMaterial[], hex: string) => {
      for (const material of materials) {
        material.albedoColor = Color3.FromHexString(hex).toLinearSpace();
        Object.assign(material, { roughness, metallic });
        material.clearCoat.isEnabled = clearCoat;
        this.light(material, clearCoat || metallic > 0 || roughness < SHINING);
      }
    };
    paint(this.paper, color);
    paint(this.inner, baseColor);
    paint(this.neutral, NEUTRAL);
  }

  tryOut({ metallic, roughness, isGlass }: Trial): void {
    const prints = [...this.places.values()].flatMap((place) => place.prints ?? []);
    for (const material of [...this.paper, ...this.inner, ...this.neutral, ...prints]) {
      Object.assign(material, { metallic, roughness, alpha: isGlass ? 0.25 : 1 });
      this.light(material, isGlass || metallic > 0 || roughness < SHINING);
    }
  }

  private pageMaterial(): PBRMaterial {
    const { clearCoat, f0Factor, refraction, unlit, backFaceBlank } = this.look;
    const material = new PBRMaterial('texture', this.scene);
    Object.assign(material, { metallic: 0, roughness: 0.5, unlit, metallicF0Factor: f0Factor });
    material.indexOfRefraction = refraction;
    material.backFaceCulling = backFaceBlank;
    if (this.isClear) {
      material.useAlphaFromAlbedoTexture = true;
      material.transparencyMode = PBRMaterial.PBRMATERIAL_ALPHABLEND;
    }
    material.clearCoat.isEnabled = clearCoat;
    this.light(material, clearCoat);
    if (this.bump) material.bumpTexture = this.bump;
    return material;
  }

  /** Reflections take half the time of a frame. Dull paper has none, and is lit evenly. */
  private light(material: PBRMaterial, isShining: boolean): void {
    reflect(material, isShining || this.look.hasOwnEnv ? this.surroundings() : undefined);
  }

  private glass(): PBRMaterial {
    const glass = new PBRMaterial('glassMaterial', this.scene);
    this.light(glass, true);
    return Object.assign(glass, { metallic: 0, roughness: 0.01, alpha: 0.15, albedoColor: Color3.White() });
  }
}

/** Rougher surfaces don't reflect their surroundings. */
const SHINING = 0.4;
const NEUTRAL = '#f4f3f0';

function fillBlanks(drawing: HTMLCanvasElement): void {
  const surface = drawing.getContext('2d')!;
  surface.globalCompositeOperation = 'destination-over';
  surface.fillStyle = NEUTRAL;
  surface.fillRect(0, 0, drawing.width, drawing.height);
}

/**
 * Gives a mesh a new material. Only the file's own material knows which side of the mesh is its front, so that is
 * copied.
 */
function put(material: PBRMaterial, mesh: AbstractMesh): PBRMaterial {
  material.sideOrientation = mesh.material?.sideOrientation ?? null;
  mesh.material = material;
  return material;
}
