import type { DecimalText, FileName, HexColour } from './texts';

/** The content of `EditorProductDetail.settings`. Areas of layouts are in percent, their padding in centimetres. */
export interface ProductSettings {
  /** Only the first entry is used. */
  preview: PreviewSettings[];
  previewType: '2d' | '3d' | '2d,3d';
  isTransparentPreview: boolean;
  isBigPreviewAllowed: boolean;
  includeBleed: boolean;
  showMask: boolean;
  /** Whether a product with a single page can switch between portrait and landscape. */
  isOrientationAllowed?: boolean;
  showLayer: boolean;
  showLayoutBar?: boolean;
  showUserSettings: boolean;
  isUploadOriginal: boolean;
  isShowDesignPages: boolean;
  isThemeAllowed: boolean;
  /** Theme code. */
  defaultTheme: string;
  TB_isPageAutoLayout: boolean;
  /** Whether overlays can be placed in front of or behind other objects. */
  OL_depth?: boolean;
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
      /** Factor by which the text of the months is larger than usual. */
      fontScale?: number;
      padding: {
        top: number;
        right: number;
        bottom: number;
        left: number;
      };
    };
    /** The columns of a family planner. */
    family_grid_area?: {
      x: number;
      y: number;
      w: number;
      h: number;
    };
  }[];
  /** How headings and footers look. */
  textInfo?: Partial<Record<'header_text' | 'footer_text', object>>[];
  openEditor: 'new' | 'same';
}

/** What customers may do with a product: everything that isn't forbidden. The letters stand for the kind of object. */
export type Right =
  | 'showLayer'
  | `is${'Photo' | 'Text' | 'Background' | 'Overlay' | 'Clipart' | 'Mask' | 'Frame'}Allowed`
  | `${'PH' | 'BG' | 'OL' | 'CA' | 'TX'}_${'lock' | 'delete'}`
  | `${'PH' | 'BG' | 'OL' | 'CA'}_${'align' | 'alpha'}`
  | `${'PH' | 'BG' | 'OL'}_${'zoom' | 'rot_CCW' | 'filter'}`
  | `${'BG' | 'OL' | 'CA'}_flip`
  | `PH_${'mirror' | 'fitfil' | 'brd_color' | 'pan'}`
  | `TX_${'add' | 'font' | 'size' | 'color' | 'fill' | 'capital' | 'bold' | 'italic' | 'align' | 'obj_align'}`;

/** How a product is placed in its 2D or 3D preview. Each kind of preview has its own fields. */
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
