import type { DecimalText, FileName, HexColour } from './texts';

/** What `EditorProductDetail.settings` holds. Areas of layouts are in percent, their padding in centimetres. */
export interface ProductSettings {
  /** The first counts. */
  preview: PreviewSettings[];
  previewType: '2d' | '3d' | '2d,3d';
  isTransparentPreview: boolean;
  isBigPreviewAllowed: boolean;
  includeBleed: boolean;
  showMask: boolean;
  /** Products of a single page may be turned. */
  isOrientationAllowed?: boolean;
  showLayer: boolean;
  showUserSettings: boolean;
  isUploadOriginal: boolean;
  isShowDesignPages: boolean;
  isThemeAllowed: boolean;
  /** Theme code. */
  defaultTheme: string;
  TB_isPageAutoLayout: boolean;
  addLayoutGroupCode: string;
  /** Page names joined by ",". */
  pageKeys: string;
  defaultFontSize: number;
  /** Sizes joined by ",". */
  fontSizeValues: string;
  layoutInfo: {
    layout_area: {
      page: {
        x: number;
        y: number;
        w: number;
        h: number;
        layoutGroupCode: string;
      };
      cover: {
        x: number;
        y: number;
        w: number;
        h: number;
        layoutGroupCode: string;
      };
    }[];
    grid_area: {
      x: number;
      y: number;
      w: number;
      h: number;
      gridGroupCode: string;
      padding: {
        top: number;
        right: number;
        bottom: number;
        left: number;
      };
    };
  }[];
  openEditor: 'new' | 'same';
}

/** How a product stands in its 2D or 3D preview; each kind has its own fields. */
export interface PreviewSettings {
  color?: HexColour;
  baseColor?: HexColour;
  roughness?: number;
  metallic?: number;
  clearCoat?: boolean;
  refraction?: number;
  f0Factor?: number;
  texture?: FileName;
  env?: FileName;
  /** Four numbers joined by ",". */
  envColor?: string;
  envIntensity?: number;
  lightIntensity?: number;
  lights?: boolean;
  bgBlur?: number;
  backFaceBlank?: boolean;
  unlit?: boolean;
  model_alpha?: DecimalText;
  model_beta?: DecimalText;
  model_radius?: number;
  /** Three numbers joined by ",". */
  vector3?: string;
  /** Three numbers joined by ",". */
  cameraAnimationVector3?: string;
  isAutoRotate?: boolean;
  speed?: number;
  meshMap?: {
    /** Page index. */
    [meshName: string]: number;
  };
  owidth?: number;
  oheight?: number;
  areaWidth?: number;
  areaHeight?: number;
  left?: number;
  top?: number;
  alignH?: 'left' | 'center' | 'right';
  alignV?: 'top' | 'center' | 'bottom';
  rotatedLeft?: number;
  rotatedTop?: number;
  rotatedAlignH?: 'left' | 'center' | 'right';
  rotatedAlignV?: 'top' | 'center' | 'bottom';
}
