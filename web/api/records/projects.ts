import type { YesNo } from './texts';

export interface ProjectListEntry {
  ID: string;
  albumCode: string;
  projectName: string;
  albumName: string;
  productCode: string;
  productOnlineText: string;
  preview: string;
  appVersion: string;
  themeInfo: {
    themeName: string;
    themeCode: string;
  };
  isOwner: YesNo;
  isShared: YesNo;
  allowEdit: YesNo;
  allowDuplicate: YesNo;
  allowOrder: YesNo;
  ordered: YesNo;
  /** Date-time text or "". */
  orderedDate: string;
  /** 0 = not in the cart. */
  cartId: number;
  existInCart: number;
  /** Date-time text. */
  projectCreationDate: string;
  /** Date-time text. */
  lastUpdateDate: string;
  /** Date-time text. */
  deletionDate: string;
  productStatus: string;
  pageCount: number;
  photoCount: number;
  totalPrints: number;
  coverCode: string;
  /** Product code or "". */
  conversionProduct: string;
  conversionGroup: string;
  productionChanged: 'true' | '';
  uploadInProgress: YesNo;
  email: Invitee[] | '';
  /** Who shared it. */
  displayEmail: string;
  textMessages: string;
}

/** Somebody a project or a photo album is shared with. */
export interface Invitee {
  displayEmail: string;
  sharedWithId: string;
  Owner: YesNo;
  status: 'Pending' | 'Accepted';
  shareStatus: 'Pending' | 'Accepted';
}
