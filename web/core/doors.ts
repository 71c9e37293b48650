import { InjectionToken } from '@angular/core';

/**
 * Dialogs and screens that any screen can open without depending on the code behind them. Typed results say how a
 * dialog ended. `web/app/doors.ts` provides the implementations and loads them on demand.
 */
export interface Doors {
  signIn(request?: SignInRequest): Promise<SignInOutcome>;
  openEditor(request: OpenEditorRequest): Promise<OpenEditorOutcome>;
  /** Shows a product with a theme, from which the customer can start a project. */
  chooseProduct(choice: ProductChoice): Promise<void>;
  showPage(slug: string): Promise<void>;
  /** Shows the customer a personal link for inviting friends. */
  inviteFriends(): Promise<void>;
}

export const DOORS = new InjectionToken<Doors>('windows that any screen may open');

export interface SignInRequest {
  /** Why the customer is asked to sign in. Shown above the form if there is a text for it. */
  reason?: 'cart' | 'editor' | 'photos' | 'account';
  email?: string;
  /** Whether a guest session isn't enough. */
  needsAccount?: boolean;
}

/** `guest`: the customer continues in a guest session, without an account. `closed`: the session stays as it was. */
export type SignInOutcome = 'signed-in' | 'registered' | 'guest' | 'closed';

export interface ProductChoice {
  categoryCode: string;
  /** Defaults to the first product of the category. */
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
  /** The editor to open: "PRO", "LITE" or "INSTANT". If missing, the customer chooses. */
  editor?: string;
  pageCount?: number;
  paperCode?: string;
  coverCode?: string;
  /** Number of copies to order. */
  copies?: number;
  /** Stored names of the photos that a new project starts with. */
  photos?: readonly string[];
  /** Name of a new project that starts with content, such as `photos`. */
  projectName?: string;
  /** Returns false once the customer wants something else. If missing, the customer has to stay on the page. */
  isWanted?: () => boolean;
}

/** `refused`: the editor didn't open, and the customer was told why. */
export type OpenEditorOutcome = 'opened' | 'cancelled' | 'refused';
