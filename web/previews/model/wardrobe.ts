import type { ModelLook, Surface } from '../preview-settings';
import { type AbstractMesh, Color3, DynamicTexture, Mesh, PBRMaterial, type Scene, Texture } from './engine';
import { roleOf } from './meshes';

/** Dresses the meshes of a model: pages with the customer's pictures, the rest with paper, glass or what it's made of. */
export class Wardrobe {
  private readonly pages = new Map<number, { readonly meshes: AbstractMesh[]; texture?: DynamicTexture }>();
  private readonly paper: PBRMaterial[] = [];
  private readonly inner: PBRMaterial[] = [];
  private readonly neutral: PBRMaterial[] = [];
  private readonly bump?: Texture;

  constructor(
    private readonly scene: Scene,
    meshes: readonly AbstractMesh[],
    private readonly look: ModelLook,
    /** Blank paper shows what lies under it. */
    private isClear: boolean,
    bumpAddress?: string,
  ) {
    if (bumpAddress) this.bump = new Texture(bumpAddress, scene, false, false);
    for (const mesh of meshes) this.dress(mesh);
    // There is not always something under the page; what would be is as neutral as the rest.
    if (this.neutral.length) this.isClear = false;
    // A sheet has a back, which is the page seen from behind.
    if (meshes.some(({ name }) => name === 'paper-color'))
      for (const page of meshes) if (page.name === 'editor-page' && page instanceof Mesh) this.lineBack(page);
    this.wear(look);
  }

  private dress(mesh: AbstractMesh): void {
    const role = roleOf(mesh.name, this.look.meshMap);
    if (role.kind === 'page') {
      const page = this.pages.get(role.page) ?? { meshes: [] };
      page.meshes.push(mesh);
      this.pages.set(role.page, page);
      // Blank paper until it is drawn: one material less that the first picture waits for.
      this.paper.push(put(new PBRMaterial('color', this.scene), mesh));
    } else if (role.kind === 'paper') this.paper.push(put(new PBRMaterial('color', this.scene), mesh));
    else if (role.kind === 'neutral') this.neutral.push(put(new PBRMaterial('glossi', this.scene), mesh));
    else if (role.kind === 'glass') put(this.glass(), mesh);
  }

  private lineBack(page: Mesh): void {
    const back = page.clone('inner');
    const material = new PBRMaterial('baseColor', this.scene);
    this.inner.push(material);
    back.material = material;
    back.sideOrientation = 1 - page.sideOrientation;
  }

  /** Which pages the model shows, those in front first. */
  get shownPages(): readonly number[] {
    return [...this.pages.keys()].sort((a, b) => a - b);
  }

  /** Leaves out the pages that lie hidden in a book that is open at one of these, or turns from one to another. */
  openAt(open: readonly number[]): void {
    const last = Math.max(...this.pages.keys());
    const [first, end] = [Math.min(...open) - 1, Math.max(...open) + 1];
    for (const [page, { meshes }] of this.pages) {
      const isSeen = this.isClear || page === 0 || page === last || (page >= first && page <= end);
      for (const mesh of meshes) mesh.setEnabled(isSeen);
    }
  }

  /** Puts a drawing on the meshes of a page, and empties it. */
  show(page: number, drawing: HTMLCanvasElement): void {
    const place = this.pages.get(page);
    if (!place) return;
    if (!this.isClear) fillBlanks(drawing);
    const texture = new DynamicTexture(`page ${page}`, drawing, this.scene, true);
    texture.hasAlpha = this.isClear;
    texture.anisotropicFilteringLevel = 4;
    texture.wrapU = texture.wrapV = Texture.CLAMP_ADDRESSMODE;
    texture.update(false);
    // The graphics card has it now.
    drawing.width = drawing.height = 1;
    for (const mesh of place.meshes) {
      if (!place.texture) put(this.pageMaterial(), mesh);
      (mesh.material as PBRMaterial).albedoTexture = texture;
    }
    place.texture?.dispose();
    place.texture = texture;
  }

  /** The colours of a chosen paper. */
  wear({ color, baseColor, roughness, metallic, clearCoat }: Surface): void {
    const paint = (materials: readonly PBRMaterial[], hex: string) => {
      for (const material of materials) {
        material.albedoColor = Color3.FromHexString(hex).toLinearSpace();
        Object.assign(material, { roughness, metallic });
        material.clearCoat.isEnabled = clearCoat;
      }
    };
    paint(this.paper, color);
    paint(this.inner, baseColor);
    paint(this.neutral, NEUTRAL);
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
    if (this.bump) material.bumpTexture = this.bump;
    return material;
  }

  private glass(): PBRMaterial {
    const glass = new PBRMaterial('glassMaterial', this.scene);
    return Object.assign(glass, { metallic: 0, roughness: 0.01, alpha: 0.15, albedoColor: Color3.White() });
  }
}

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
