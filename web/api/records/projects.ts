import { listOf, number, oneOf, record, text, usually, yesNo } from '../fields';

/** A person with whom a project or photo album is shared. */
export const invitee = record({
  displayEmail: text,
  sharedWithId: text,
  Owner: yesNo,
  status: oneOf('Pending', 'Accepted'),
  shareStatus: oneOf('Pending', 'Accepted'),
});
export type Invitee = typeof invitee.value;

export const projectListEntry = record({
  ID: text,
  albumCode: text,
  projectName: text,
  albumName: text,
  productCode: text,
  productOnlineText: text,
  preview: text,
  appVersion: text,
  themeInfo: record({
    themeName: text,
    themeCode: text,
  }),
  isOwner: yesNo,
  isShared: yesNo,
  allowEdit: usually,
  allowDuplicate: usually,
  allowOrder: yesNo,
  ordered: yesNo,
  /** Date-time text or "". */
  orderedDate: text,
  /** 0 = not in the cart. */
  cartId: number,
  existInCart: number,
  /** Date-time text. */
  projectCreationDate: text,
  /** Date-time text. */
  lastUpdateDate: text,
  /** Date-time text. */
  deletionDate: text,
  productStatus: text,
  pageCount: number,
  photoCount: number,
  totalPrints: number,
  coverCode: text,
  /** Product code or "". */
  conversionProduct: text,
  conversionGroup: text,
  productionChanged: oneOf('', 'true'),
  uploadInProgress: yesNo,
  email: listOf(invitee),
  /** Email address of the person who shared the project. */
  displayEmail: text,
  textMessages: text,
});
export type ProjectListEntry = typeof projectListEntry.value;
