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

/** Where a model shows a page. */
interface Place {
  readonly meshes: AbstractMesh[];
  page: number;
  /** What the meshes wear once a page has been drawn for them. */
  prints?: readonly PBRMaterial[];
}

/** A material that a designer tries. */
export interface Trial {
  readonly metallic: number;
  readonly roughness: number;
  readonly isGlass: boolean;
}

/** Dresses the meshes of a model: pages with the customer's pictures, the rest with paper, glass or what it's made of. */
export class Wardrobe {
  private readonly places = new Map<number, Place>();
  /** The pictures of the customer's pages. */
  private readonly pages = new Map<number, DynamicTexture>();
  private readonly paper: PBRMaterial[] = [];
  private readonly inner: PBRMaterial[] = [];
  private readonly neutral: PBRMaterial[] = [];
  private bump?: Texture;
  /** How often a page that is seen from the side is looked at for each pixel. Only graphics cards do so at no cost. */
  private readonly sharpness: number;

  constructor(
    private readonly scene: Scene,
    meshes: readonly AbstractMesh[],
    private readonly look: ModelLook,
    /** Surroundings that are reflected by what shines. */
    private readonly surroundings: () => CubeTexture | undefined,
    /** Blank paper shows what lies under it. */
    private isClear: boolean,
    bumpAddress?: string,
  ) {
    const { renderer } = (scene.getEngine() as Engine).getGlInfo();
    this.sharpness = /swiftshader|llvmpipe|softpipe|basic render/i.test(renderer) ? 1 : 4;
    if (bumpAddress) this.bump = new Texture(bumpAddress, scene, { invertY: false, onError: () => this.smooth() });
    for (const mesh of meshes) this.dress(mesh);
    // There is not always something under the page; what would be is as neutral as the rest.
    if (this.neutral.length) this.isClear = false;
    // A sheet has a back, which is the page seen from behind.
    if (meshes.some(({ name }) => name === 'paper-color'))
      for (const page of meshes) if (page.name === 'editor-page' && page instanceof Mesh) this.lineBack(page);
    this.wear(look);
  }

  /** Does without the normal map, which the shop doesn't have: nothing would ever be shown with it. */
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
      // Blank paper until it is drawn: one material less that the first picture waits for.
      this.paper.push(put(new PBRMaterial('color', this.scene), mesh));
    } else if (role.kind === 'paper') {
      const paper = put(new PBRMaterial('color', this.scene), mesh);
      // Leaves seen exactly from their edge would shine through the cover before them.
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

  /** Leaves out the places that lie hidden in a book that is open at one of these, or turns from one to another. */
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

  /** Takes the drawing of a page, and empties it. */
  draw(page: number, drawing: HTMLCanvasElement): void {
    if (!this.isClear) fillBlanks(drawing);
    // Mixed from two sizes of the picture, it would take half as long again.
    const sampling = Texture.LINEAR_LINEAR_MIPNEAREST;
    const texture = new DynamicTexture(`page ${page}`, drawing, this.scene, true, sampling);
    texture.hasAlpha = this.isClear;
    texture.anisotropicFilteringLevel = this.sharpness;
    texture.wrapU = texture.wrapV = Texture.CLAMP_ADDRESSMODE;
    texture.update(false);
    // The graphics card has it now.
    drawing.width = drawing.height = 1;
    this.pages.get(page)?.dispose();
    this.pages.set(page, texture);
    this.print();
  }

  /** Shows a page at a place of the model. At first each is at its own. */
  show(page: number, place: number): void {
    this.places.get(place)!.page = page;
    this.print();
  }

  /** Forgets the pictures of all pages but these. */
  keep(pages: readonly number[]): void {
    for (const [page, texture] of this.pages) {
      if (pages.includes(page)) continue;
      texture.dispose();
      this.pages.delete(page);
    }
    this.print();
  }

  /** Dresses the pages in blank paper, until they are drawn. */
  private print(): void {
    for (const place of this.places.values()) {
      const texture = this.pages.get(place.page) ?? null;
      if (texture) place.prints ??= place.meshes.map((mesh) => put(this.pageMaterial(), mesh));
      for (const print of place.prints ?? []) print.albedoTexture = texture;
    }
  }

  /** The colours of a chosen paper. */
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

/** Rougher surfaces show nothing of what is around them. */
const SHINING = 0.4;
const NEUTRAL = '#f4f3f0';

function fillBlanks(drawing: HTMLCanvasElement): void {
  const surface = drawing.getContext('2d')!;
  surface.globalCompositeOperation = 'destination-over';
  surface.fillStyle = NEUTRAL;
  surface.fillRect(0, 0, drawing.width, drawing.height);
}

/** The file's material knows which side of the mesh is its front; one of ours has to be told. */
function put(material: PBRMaterial, mesh: AbstractMesh): PBRMaterial {
  material.sideOrientation = mesh.material?.sideOrientation ?? null;
  mesh.material = material;
  return material;
}
