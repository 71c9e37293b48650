import { InjectionToken } from '@angular/core';
import type { ShopEditor } from '#web/api/operations/catalogue';
import type { OrderedOption } from '#web/api/ordered-options';
import type { EditorPolicy } from '#web/canvas/policy';
import type { AlbumSave } from '#web/document/album-save';
import type { StoredForm } from '#web/document/context';
import type { PageIssues } from '#web/document/order-check';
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
 * All that an editor does of its own. Each has one such record, in the file of its name; most begin with `...usual`, and say
 * only what is different. Whatever it keeps in mind beside the open project is a service of its screen, which
 * `session.get` has.
 */
export interface EditorKind {
  /** As the shop's records name it. */
  readonly name: AlbumSave['editor'];
  /** Under which of its own names the shop offers products in this editor. */
  readonly offeredAs: readonly ShopEditor[];

  /** What can be done by button, key and context menu. */
  readonly commands: readonly Command[];
  readonly menu: Menu;
  /** What opens beside the page, in the order of the buttons. */
  readonly panels: readonly EditorPanel[];
  /** The first panel is there from the beginning. */
  readonly beginsWithPanel: boolean;
  /** What the customer is led through, one after the other. */
  readonly steps: readonly EditorStep[];

  /** What can be done on the page by hand. */
  readonly policy: EditorPolicy;
  /** The editor lays out pages by itself, whatever the product says. */
  readonly alwaysLaysOut: boolean;
  /** A side has a place for each of its photos, and none for others. */
  readonly laysOutExactly: boolean;
  /** A text is written in a field beside it as soon as it is selected; otherwise it has a dialog. */
  readonly writesBeside: boolean;
  /** Puts words from another program on the open page. Answers whether they have a place there. */
  takeWords(session: ProjectSession, words: string): boolean;
  /** What is pasted lies around the place that was pointed at; otherwise it begins there. */
  readonly pastesAround: boolean;
  /** Borders and masks are for the only photo of a page, too, while it isn't selected. */
  readonly meansOnlyPhoto: boolean;
  /** A photo under its page is blurred, so that the others stand out. */
  readonly blursGround: boolean;
  /** New calendars get months that the program draws itself, with the dates of the customer. */
  readonly drawsMonths: boolean;
  /** How many people a family planner is for, at least. */
  readonly leastMembers: number;
  /** Gives new pages what the others wear, in the same step. */
  dressPages(session: ProjectSession, pageIds: readonly string[], step: object): unknown;
  /** The product lies now where it stood, or stands: there may be a design for that, which is a part of the same step. */
  productTurned(session: ProjectSession, step: object): unknown;

  /** Photos come in heaps, with doubles among them. */
  readonly takesHeaps: boolean;
  /** A file with the name and the time of a photo of the project is that photo, wherever it came from. */
  readonly knowsPhotosByTime: boolean;
  /** Photos that come become prints without a question. */
  readonly printsAtOnce: boolean;
  /** Retro prints are added, deleted and counted one by one; otherwise they come in whole packs. */
  readonly countsPrints: boolean;
  /** Missing where photos are only placed one by one. */
  readonly photoTarget?: PhotoTarget;
  /** Photos have come into the project, and nothing else is open: the editor may go on by itself. */
  photosCame(session: ProjectSession, arrival: Arrival): unknown;
  /** Photos will never arrive, and are about to leave the project. Their places stay empty unless they are closed here. */
  photosLost(session: ProjectSession, photos: readonly PhotoRecord[]): void;
  /**
   * What becomes of a photo that is dropped on another one: it lies beside it, or takes its place. `full` is how many photos
   * there are where no more fit.
   */
  addOrReplace(session: ProjectSession, full?: number): Promise<'add' | 'replace' | undefined>;
  /** Whether a photo may lose its border, mask or frame for another of them. Missing where it always may. */
  mayWear?(session: ProjectSession, look: PhotoLook): Promise<boolean>;
  /** Lays the pages out with the project's photos. Missing where the library of photos doesn't offer it. */
  designPages(session: ProjectSession): (() => Promise<void>) | undefined;
  /** How often each photo lies on what is shown: the whole project, or a part of it that stands for itself. */
  shownUses(session: ProjectSession): ReadonlyMap<string, number>;
  /** How fine pictures have to be on what is shown. */
  resolutions(session: ProjectSession): Resolutions;

  /** Projects can be begun without an account. */
  readonly isForGuests: boolean;
  /** In which form its projects are stored. */
  readonly form: StoredForm;
  /** The whole project, where the shop keeps more of it than the album that was asked for; nothing if a part is missing. */
  whole(session: ProjectSession, opened: OpenProject, answers: ProjectAnswers): Promise<OpenProject | undefined>;
  /** The project with what was chosen in the cart since it was saved. */
  asOrdered(session: ProjectSession, project: Project, options: ReadonlyMap<string, OrderedOption>): Project;
  /** The first page is on the screen. */
  begin(session: ProjectSession): unknown;
  /** Whether the project saves itself now. */
  savesItself(session: ProjectSession): boolean;
  /** Whether the project can be stored as it is. Whoever says no has told the customer why, unless nobody asked. */
  maySave(session: ProjectSession, isQuiet: boolean): boolean;
  /** What a save stores and an order sends: one album, or one for each format of prints, the first one first. */
  albums(session: ProjectSession): readonly NamedAlbum[];
  /** Goes on as a project that the shop doesn't have yet. Missing where the shop itself makes the copy. */
  becomeCopy?(session: ProjectSession): void;
  /** Goes on with a copy in place of the open project. */
  goOnWithCopy(session: ProjectSession, albumCode: string): Promise<void>;
  /** What the customer should look at before ordering, page by page. */
  issues(session: ProjectSession): readonly PageIssues[];
  /** Whether the project is ordered as it is, after all that there is to ask. */
  mayOrder(session: ProjectSession): Promise<boolean>;
  /** Ends with a project that can't be opened, or that the customer doesn't want any more. */
  leave(session: ProjectSession): Promise<void>;
}

/** The record of the editor that is open. */
export const EDITOR_KIND = new InjectionToken<EditorKind>('editor kind');

export interface EditorStep {
  readonly id: 'photos' | 'designs' | 'pages';
  /** Key of its name in the texts. */
  readonly text: string;
  /** All products have it where this is missing. */
  readonly applies?: (session: ProjectSession) => boolean;
}

/** Where photos go that are ticked in the panel and added together. */
export interface PhotoTarget {
  /** What the customer knows it by. Ticks hold for one place. */
  name(session: ProjectSession): string;
  /** Key of what the button says of it, with its name as a value. */
  readonly tooltip: string;
  /** Key of what a photo that lies there already says. */
  readonly usedText: string;
  add(session: ProjectSession, photos: readonly PhotoRecord[]): unknown;
}

export interface NamedAlbum extends PrintAlbum {
  readonly name: string;
}

/** Photos that have come into the open project. */
export interface Arrival {
  /** The photos that came now, for a project that may have others on its pages. */
  readonly chosen: readonly PhotoRecord[];
  /** All photos that are ticked in the library now, where it was open, also such as the project had before. */
  readonly ticked?: readonly PhotoRecord[];
}
