import type { Product } from './products/product';

/** Default surface of a product's 3D model. The program chooses the camera position and the light. */
const surface = {
  color: 'fbfaf6',
  baseColor: 'ffffff',
  roughness: 0.6,
  metallic: 0,
  clearCoat: false,
  envColor: '0.93,0.94,0.94,1',
  backFaceBlank: true,
  vector3: '0,0,0',
  speed: 1,
};

/** Surfaces by kind of product. Kinds without a 3D model are missing. */
const surfaces: Readonly<Record<string, Partial<typeof surface> & { readonly isAutoRotate?: boolean }>> = {
  PHOTOBOOK: {},
  'SOFTBOOK-': {},
  RINGBOOK: {},
  WALLCALENDAR: {},
  YEARPLANNER: {},
  YEARCALENDAR: {},
  ADVENTSCAL: {},
  BILET: {},
  'CARD-SINGLE': {},
  CANVAS: { roughness: 0.8 },
  ACRYLICBOARD: { roughness: 0.1, clearCoat: true },
  MASKEDPAGE: { roughness: 0.15, clearCoat: true, isAutoRotate: true },
};

/** Surface of a product's 3D model. Undefined if the product has no model. */
export function modelLook({ kind, gone }: Product) {
  const own = gone ? undefined : surfaces[kind];
  return own && { ...surface, ...own };
}
