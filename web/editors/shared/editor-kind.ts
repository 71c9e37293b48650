import { InjectionToken } from '@angular/core';
import type { ShopEditor } from '#web/api/operations/catalogue';
import type { CartItem } from '#web/api/records/cart';
import type { EditorPolicy } from '#web/canvas/policy';
import type { AlbumSave } from '#web/document/album-save';
import type { StoredForm } from '#web/document/context';
import type { PageCase } from '#web/document/order-check';
import type { PhotoRecord } from '#web/document/photo-record';
import type { PhotoLook } from '#web/document/placement/looks';
import type { Resolutions } from '#web/document/placement/resolution';
import type { PrintAlbum } from '#web/document/prints/formats';
import type { Project } from '#web/document/project';
import type { ProjectAnswers } from '#web/projects/ask-for-project';
import type { OpenProject } from '#web/projects/open-project';
import type { Command } from './commands/command';
import type { Menu } from './commands/menu';
import type { EditorPanel } from './panel-place';
import type { ProjectSession } from './project-session';

/**
 * Everything that is special to an editor. Each editor has one such record, in the file of its name, and most start
 * with `...usual`. Other state of an editor is kept in services of its screen, which are available through
 * `session.get`.
 */
export interface EditorKind {
  /** The editor's name in the shop's records. */
  readonly name: AlbumSave['editor'];
  /** The shop's own names for this editor, under which it offers products. */
  readonly offeredAs: readonly ShopEditor[];

  /** Commands for buttons, keys and the context menu. */
  readonly commands: readonly Command[];
  readonly menu: Menu;
  /** Panels beside the page, in the order of their buttons. */
  readonly panels: readonly EditorPanel[];
  /** Opens the first panel from the beginning. */
  readonly beginsWithPanel: boolean;
  /** Steps through which the editor leads the customer, in order. */
  readonly steps: readonly EditorStep[];

  /** What the customer can do with objects on the page by hand. */
  readonly policy: EditorPolicy;
  /** Always lays out pages automatically, whatever the product's settings say. */
  readonly alwaysLaysOut: boolean;
  /** Layouts have exactly as many holders as the side has photos. */
  readonly laysOutExactly: boolean;
  /**
   * Texts are edited in a field beside the page as soon as they are selected. Otherwise they are edited in a dialog.
   */
  readonly writesBeside: boolean;
  /** Puts text from another program on the open page. Returns whether there was a place for it. */
  takeWords(session: ProjectSession, words: string): boolean;
  /** Pasted objects are centred on the point where the customer clicked. Otherwise they start there. */
  readonly pastesAround: boolean;
  /** Borders and masks also apply to the only photo of a page while it isn't selected. */
  readonly meansOnlyPhoto: boolean;
  /** Blurs photos that are used as a background, so that the others stand out. */
  readonly blursGround: boolean;
  /** A new design pack takes the borders off the photos of calendars and retro prints, as a frame or mask would. */
  readonly packsTakeBorders: boolean;
  /** New calendars get months that the program draws itself, with the dates of the customer. */
  readonly drawsMonths: boolean;
  /** Minimum number of people in a family planner. */
  readonly minMembers: number;
  /** Gives new pages the look of the others, as part of the same step. */
  dressPages(session: ProjectSession, pageIds: readonly string[], step: object): unknown;
  /**
   * Called after the product was rotated. A matching design for the new format can be applied as part of the same step.
   */
  onProductRotated(session: ProjectSession, step: object): unknown;

  /** Customers add many photos at once, with duplicates among them. */
  readonly expectsManyPhotos: boolean;
  /** A file with the same name and time as a photo of the project counts as that photo, wherever it came from. */
  readonly knowsPhotosByTime: boolean;
  /** New photos become prints without a question. */
  readonly printsAtOnce: boolean;
  /** Retro prints are added, deleted and counted one by one. Otherwise they come in whole packs. */
  readonly countsPrints: boolean;
  /** Missing if photos can only be placed one by one. */
  readonly photoTarget?: PhotoTarget;
  /**
   * Called when photos have been added to the project and no dialog is open. The editor can then continue by itself.
   */
  onPhotosAdded(session: ProjectSession, arrival: Arrival): unknown;
  /**
   * Called before photos that will never arrive are removed from the project. Their holders stay empty unless the
   * editor closes the gaps here.
   */
  onPhotosLost(session: ProjectSession, photos: readonly PhotoRecord[]): void;
  /**
   * Asks whether a photo that was dropped on another one is added beside it or replaces it. `full` is the number of
   * photos on the side if no more fit.
   */
  addOrReplace(session: ProjectSession, full?: number): Promise<'add' | 'replace' | undefined>;
  /** Asks whether a photo may lose its border, mask or frame to another one. Missing if it always may. */
  mayReplaceLook?(session: ProjectSession, look: PhotoLook): Promise<boolean>;
  /** Lays out the pages with the project's photos. Undefined if the photo library doesn't offer this. */
  designPages(session: ProjectSession): (() => Promise<void>) | undefined;
  /** How often each photo is used in what is shown: the whole project, or a part of it that stands on its own. */
  shownUses(session: ProjectSession): ReadonlyMap<string, number>;
  /** The resolutions that pictures need in what is shown. */
  resolutions(session: ProjectSession): Resolutions;

  /** Projects can be begun without an account. */
  readonly isForGuests: boolean;
  /** The format in which the editor's projects are stored. */
  readonly form: StoredForm;
  /**
   * Completes the project if the shop stores more of it than the requested album. Returns nothing if a part is missing.
   */
  whole(session: ProjectSession, opened: OpenProject, answers: ProjectAnswers): Promise<OpenProject | undefined>;
  /** The project with the options that were chosen in the cart since it was saved. Takes the cart's lines by album. */
  asOrdered(session: ProjectSession, project: Project, lines: ReadonlyMap<string, CartItem>): Project;
  /** Called once the first page is shown. */
  begin(session: ProjectSession): unknown;
  /** Whether the project is saved automatically now. */
  savesItself(session: ProjectSession): boolean;
  /** Whether the project can be saved as it is. If not, tells the customer why, unless `isQuiet` is set. */
  maySave(session: ProjectSession, isQuiet: boolean): boolean;
  /** The albums that are saved and ordered: a single one, or one for each print format, the first format first. */
  albums(session: ProjectSession): readonly NamedAlbum[];
  /**
   * Turns the open project into a new one that the shop doesn't have yet. Missing if the shop itself makes the copy.
   */
  becomeCopy?(session: ProjectSession): void;
  /** Opens a copy in place of the open project. */
  switchToCopy(session: ProjectSession, albumCode: string): Promise<void>;
  /** Flaws of pages that the editor only mentions before the order, and doesn't mark while the customer edits. */
  readonly unmarkedFlaws: readonly PageCase[];
  /** Pictures and cards can't be ordered with an empty holder. Otherwise the customer is asked. */
  readonly needsAllPhotos: boolean;
  /** The editor shows next to each photo how well it prints, so the order doesn't ask about that. */
  readonly ratesPhotos: boolean;
  /** Asks before every order of a picture, card or retro print, even if nothing is wrong with it. */
  readonly confirmsOrder: boolean;
  /** Shows the album of a product, if the editor shows only one at a time. */
  showAlbum(session: ProjectSession, productCode: string): void;
  /** Leaves a project that can't be opened, or that the customer doesn't want any more. */
  leave(session: ProjectSession): Promise<void>;
}

/** The `EditorKind` of the open editor. */
export const EDITOR_KIND = new InjectionToken<EditorKind>('editor kind');

export interface EditorStep {
  readonly id: 'photos' | 'designs' | 'pages';
  /** Text key of the step's name. */
  readonly text: string;
  /** Missing if the step applies to all products. */
  readonly applies?: (session: ProjectSession) => boolean;
}

/** The place to which the customer adds all photos together that are ticked in the panel. */
export interface PhotoTarget {
  /** The target's name for the customer. When it changes, the ticks are cleared. */
  name(session: ProjectSession): string;
  /** Text key of the button's tooltip, which contains the target's name as a value. */
  readonly tooltip: string;
  /** Text key of the mark on photos that the target already has. */
  readonly usedText: string;
  add(session: ProjectSession, photos: readonly PhotoRecord[]): unknown;
}

export interface NamedAlbum extends PrintAlbum {
  readonly name: string;
}

/** Photos that have come into the open project. */
export interface Arrival {
  /** The photos that were added now. The project may already have others on its pages. */
  readonly chosen: readonly PhotoRecord[];
  /** If the library was open, all photos that are ticked there now, including those that the project already had. */
  readonly ticked?: readonly PhotoRecord[];
}
