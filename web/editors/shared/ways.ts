import type { StoredForm } from '#web/document/context';

/** What an editor always does in its own way, whatever project is open. */
export interface Ways {
  /** In which form its projects are stored. */
  readonly form: StoredForm;
  /** Projects can be begun without an account. */
  readonly isForGuests: boolean;
  /** New calendars get months that the program draws itself, with the dates of the customer. */
  readonly drawsMonths: boolean;
  /** How many people a family planner is for, at least. */
  readonly leastMembers: number;
  /** Photos come in heaps: whole folders, with PNGs, raw files of cameras and doubles among them. */
  readonly takesHeaps: boolean;
  /** Photos that come become retro prints without a question. */
  readonly printsAtOnce: boolean;
  /** Retro prints are added, deleted and counted one by one; otherwise they come in whole packs. */
  readonly countsPrints: boolean;
  /** The editor lays out pages by itself, whatever the product says. */
  readonly alwaysLaysOut: boolean;
  /** A side has a place for each of its photos, and none for others. */
  readonly laysOutExactly: boolean;
  /** A text is written in a field beside it as soon as it is selected; otherwise it has a dialog. */
  readonly writesBeside: boolean;
  /** Borders and masks are for the only photo of a page, too, while it isn't selected. */
  readonly meansOnlyPhoto: boolean;
  /** A photo under its page is blurred, so that the others stand out. */
  readonly blursGround: boolean;
  /** A file with the name and the time of a photo of the project is that photo, wherever it came from. */
  readonly knowsPhotosByTime: boolean;
}

export const usualWays: Ways = {
  form: 'canvas',
  isForGuests: true,
  drawsMonths: false,
  leastMembers: 1,
  takesHeaps: false,
  printsAtOnce: true,
  countsPrints: true,
  alwaysLaysOut: false,
  laysOutExactly: false,
  writesBeside: false,
  meansOnlyPhoto: false,
  blursGround: false,
  knowsPhotosByTime: false,
};
