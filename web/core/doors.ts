import { InjectionToken } from '@angular/core';

/**
 * Windows that any screen may open without knowing who shows them. Each answers a typed outcome, so that nobody guesses
 * what closing meant. The application fills them, lazily, in `web/app/doors.ts`.
 */
export interface Doors {
  signIn(request?: SignInRequest): Promise<SignInOutcome>;
  openEditor(request: OpenEditorRequest): Promise<OpenEditorOutcome>;
  /** Shows a product with a theme, and lets the customer begin it. */
  chooseProduct(choice: ProductChoice): Promise<void>;
  showPage(slug: string): Promise<void>;
  /** Gives the customer a link of their own for friends. */
  inviteFriends(): Promise<void>;
}

export const DOORS = new InjectionToken<Doors>('windows that any screen may open');

export interface SignInRequest {
  /** Why the customer is asked: shown above the form where there is a text for it. */
  reason?: 'cart' | 'editor' | 'photos' | 'account';
  email?: string;
  /** Going on as a guest isn't enough. */
  needsAccount?: boolean;
}

/**
 * `guest`: the customer goes on without an account, and has a session for it. `closed` leaves whoever was signed in, a
 * guest included, as they were.
 */
export type SignInOutcome = 'signed-in' | 'registered' | 'guest' | 'closed';

export interface ProductChoice {
  categoryCode: string;
  /** The first product of its category when missing. */
  productCode?: string;
  themeId?: string;
}

export interface OpenEditorRequest {
  productCode: string;
  /** Missing for a new project. */
  albumCode?: string;
  /** Version of the program that wrote the project, which decides its editor. */
  appVersion?: string;
  preview?: string;
  themeId?: string;
  designId?: string;
  /** The editor that a button asks for: "PRO", "LITE", "INSTANT". The customer chooses when missing. */
  editor?: string;
  pageCount?: number;
  paperCode?: string;
  coverCode?: string;
  /** Photos that a new project begins with, by their stored names. */
  photos?: readonly string[];
  /** Name of a new project that has something already. */
  projectName?: string;
}

/** `refused` has told the customer why already. */
export type OpenEditorOutcome = 'opened' | 'cancelled' | 'refused';
