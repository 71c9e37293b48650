import type { ProductPriceInfo } from './price';
import type { DecimalText, FileName, WholeText, YesNo } from './texts';

export interface ClientAvailability {
  Online: boolean;
  Offline: boolean;
  iOS: boolean;
  Android: boolean;
}

/** A product as the shop shows it. Lengths in centimetres. */
export interface ProductDetail {
  productCode: string;
  status: 'Yes' | 'No' | 'Notavailable';
  preview: string;
  preview_type: 'VARIABLE' | 'FIX' | 'RETRO';
  /** "No": no design, straight to the cart. */
  isRenderable: YesNo;
  availableClients: ClientAvailability;
  /** Begins the name of a new project. */
  ProductCatLabelText: string;
  Width: DecimalText;
  Height: DecimalText;
  Bleed: DecimalText;
  MinPage: number;
  maxPage: number;
  /** Page counts joined by ",". */
  PageRange: string;
  minPhotoCount: WholeText;
  maxPhotoCount: WholeText;
  DPI: WholeText;
  LDPI: WholeText;
  HDPI: WholeText;
  thumb_image: {
    thumbImage: FileName;
  }[];
  alt: string;
  badgeName: FileName;
  badgeNameActive: FileName | null;
  badgeNameInactive: FileName | null;
  badgeDescriptionInactive: string;
  promoBadgeImageUrl: string;
  ispromofeatureAvailable: boolean;
  /** HTML. */
  promofeatureText: string | null;
  additionalField: {
    [name: string]: {
      featured: YesNo;
      fieldValue: string;
    };
  };
  isPackage: YesNo;
  showminPageLabelValue: boolean;
  idpageGroupCode: string;
  /** Theme code or "". */
  defaultTheme: string;
  isShowDesignPages: 'true' | 'false';
  isThemeAllowed: 'true' | 'false';
  showDesignPopup: boolean;
  printEndSheets: boolean;
  coverDetails: CoverDetail[];
  priceDefault: ProductPriceInfo;
}

/** A product as the editors need it. Lengths in centimetres. */
export interface EditorProductDetail {
  id: string;
  productCode: string;
  productName: string;
  online_text: string;
  ProductCat: string;
  /** Tab of a print format. */
  dropdown_menu_txt: string;
  preview: string;
  preview_type: 'FIX' | 'VARIABLE' | 'RETRO' | 'WALLCALENDAR_THIN';
  unit: 'cm';
  Width: DecimalText;
  Height: DecimalText;
  Bleed: DecimalText;
  /** Page offset in the mask picture. */
  MinWidth: DecimalText;
  MinHeight: DecimalText;
  /** Size of the mask picture. */
  MaxWidth: DecimalText;
  MaxHeight: DecimalText;
  MinPage: number;
  MaxPage: number;
  /** Page counts joined by ",". */
  PageRange: string;
  minPhotoCount: WholeText;
  maxPhotoCount: WholeText;
  DPI: WholeText;
  LDPI: WholeText;
  HDPI: WholeText;
  OutputDPI: number;
  layoutGroupCode: string;
  idpageGroupCode: string;
  /** Theme code or "". */
  defaultTheme: string;
  showDesignPopup: boolean;
  additionalField: {
    online_text: {
      fieldValue: string;
    };
    online_title: {
      fieldValue: string;
    };
  };
  coverDetails: CoverDetail[];
  priceDefault: ProductPriceInfo;
  /** JSON text of `ProductSettings`. */
  settings: string;
}

/** Lengths in centimetres. */
export interface CoverDetail {
  coverCode: string;
  /** With "-front" or "-back" a layoutType. */
  coverType: string;
  isDefault: YesNo;
  title: string;
  description: string;
  thumb: FileName;
  coverwidth: DecimalText;
  coverheight: DecimalText;
  coverbleed: DecimalText;
  jointSetArea: DecimalText;
  coverEditAreaX: DecimalText;
  coverEditAreaY: DecimalText;
  coverEditAreaW: DecimalText;
  coverEditAreaH: DecimalText;
  price: DecimalText;
  spineThickness: {
    minPage: number;
    maxPage: number;
    spineWidth: number;
  }[];
}

/** What lists and the cart show of a product. */
export interface ProductInformation {
  productCode: string;
  isRenderable: YesNo;
  ProductCat: string;
  ProductCatSubLabelText: string;
  online_text: string;
  preview: string;
  badgeName: FileName;
  badgeNameActive: FileName;
  badgeNameInactive: FileName;
  /** "%d" stands for a date. */
  badgeDescription: string;
  badgeDescriptionInactive: string;
  /** "YYYY/MM/DD" or "". */
  calculateFromDate: string;
}
