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
  showLayoutBar?: boolean;
  showUserSettings: boolean;
  isUploadOriginal: boolean;
  isShowDesignPages: boolean;
  isThemeAllowed: boolean;
  /** Theme code. */
  defaultTheme: string;
  TB_isPageAutoLayout: boolean;
  /** Overlays can lie before or behind other objects. */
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
      /** How much larger the type of the months is than usual. */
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

/** What customers may do with a product: all that isn't forbidden. The letters stand for the kind of object. */
export type Right =
  | 'showLayer'
  | `is${'Photo' | 'Text' | 'Background' | 'Overlay' | 'Clipart' | 'Mask' | 'Frame'}Allowed`
  | `${'PH' | 'BG' | 'OL' | 'CA' | 'TX'}_${'lock' | 'delete'}`
  | `${'PH' | 'BG' | 'OL' | 'CA'}_${'align' | 'alpha'}`
  | `${'PH' | 'BG' | 'OL'}_${'zoom' | 'rot_CCW' | 'filter'}`
  | `${'BG' | 'OL' | 'CA'}_flip`
  | `PH_${'mirror' | 'fitfil' | 'brd_color' | 'pan'}`
  | `TX_${'add' | 'font' | 'size' | 'color' | 'fill' | 'capital' | 'bold' | 'italic' | 'align' | 'obj_align'}`;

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
