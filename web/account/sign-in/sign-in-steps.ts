import type { ShopSettings } from '#web/api/records/shop';
import type { SignInOutcome } from '#web/core/doors';
import { isGoodPassword } from '../password/password-rule';

/** What the dialog shows. `email` is the form before an address was checked. */
export type Step = 'moving' | 'email' | 'sign-in' | 'registration' | 'blocked' | 'old-shop';

/** What the customer has typed and ticked when they press the button. */
export interface Entry {
  readonly email: string;
  readonly password: string;
  readonly newsletter: boolean;
  readonly terms: boolean;
}

/** What the shop is being asked. Only the answer to the errand that is still under way counts. */
export type Errand =
  /** With an entry the customer has pressed the button already, and goes on once the address is known. */
  | { readonly kind: 'check'; readonly email: string; readonly entry?: Entry }
  | { readonly kind: 'code'; readonly email: string }
  | { readonly kind: 'sign-in'; readonly entry: Entry }
  | { readonly kind: 'register'; readonly entry: Entry }
  | { readonly kind: 'confirmation'; readonly email: string };

export interface SignInState {
  readonly step: Step;
  readonly errand: Errand | null;
  /** The address that was checked last, and what the shop knows of it. */
  readonly email: string;
  readonly account: Account;
  readonly settings: Pick<ShopSettings, 'newsLetterOptIn' | 'isMigrationRedirect' | 'isMigrationActive'>;
  /** Text keys or the shop's own words, by the place they stand under. An empty text only leads there. */
  readonly problems: Readonly<Partial<Record<Place, string>>>;
  /** When the mailed code was sent; null while there is none. */
  readonly codeSentAt: number | null;
  /** The address has to be confirmed by the mailed link first, which can be sent again. */
  readonly isUnconfirmed: boolean;
  /** Good news from the shop: a link was sent again. */
  readonly notice: string;
  /** What the customer has sent, which waits for the answer about the older shop. */
  readonly entry: Entry | null;
  readonly outcome: SignInOutcome | null;
}

type Place = 'email' | 'password' | 'terms' | 'code';

export interface Account {
  readonly hasAcceptedTerms: boolean;
  readonly isSubscribed: boolean;
  /** The customer has no password yet: a link for a new one helps. */
  readonly isFirstTime: boolean;
}

export type SignInEvent =
  /** `hasMoved`: the customer comes from the older shop and needn't be asked about it. */
  | { readonly type: 'settings'; readonly settings: SignInState['settings'] | null; readonly hasMoved?: boolean }
  /** Whether the customer goes to the older shop to move their account, or needs nothing from there. */
  | { readonly type: 'chosen'; readonly moves: boolean }
  /** The typed text, or nothing while it isn't an address. */
  | { readonly type: 'email'; readonly email: string | null }
  | { readonly type: 'checked'; readonly result: CheckResult }
  | { readonly type: 'submit'; readonly entry: Entry }
  | { readonly type: 'code'; readonly email: string }
  | { readonly type: 'code-sent'; readonly at: number }
  | { readonly type: 'entered'; readonly outcome: SignInOutcome }
  | { readonly type: 'resend' }
  | { readonly type: 'resent'; readonly message: string }
  | { readonly type: 'refused'; readonly message: string; readonly isUnconfirmed?: boolean };

/** `unknown`: no account yet. `blocked`: the shop says why. `unanswered`: it could not be asked. */
export type CheckResult =
  | { readonly is: 'known'; readonly account: Account }
  | { readonly is: 'unknown' }
  | { readonly is: 'blocked' | 'unanswered'; readonly message: string };

const newcomer: Account = { hasAcceptedTerms: true, isSubscribed: false, isFirstTime: false };

const untold = { problems: {}, isUnconfirmed: false, notice: '' } as const;

export const opened: SignInState = {
  ...untold,
  step: 'email',
  errand: null,
  email: '',
  account: newcomer,
  // Until the shop says otherwise, nobody gets a newsletter unasked.
  settings: { newsLetterOptIn: 'Double', isMigrationRedirect: 'No', isMigrationActive: 'No' },
  codeSentAt: null,
  entry: null,
  outcome: null,
};

/** What comes after an event. The caller runs `errand` whenever it is another one. */
export function signInStep(state: SignInState, event: SignInEvent): SignInState {
  switch (event.type) {
    case 'settings': {
      const settings = event.settings ?? state.settings;
      // Who has given an address by then goes on with it, and is asked before they register.
      const isAsked = settings.isMigrationRedirect === 'Yes' && !event.hasMoved && !state.errand;
      return { ...state, settings, step: isAsked ? 'moving' : state.step };
    }
    case 'chosen':
      return state.entry && !event.moves
        ? register(state, state.entry)
        : { ...state, step: 'email', email: '', entry: null };
    case 'email':
      return typed(state, event.email);
    case 'checked':
      return checked(state, event.result);
    case 'submit':
      return submitted({ ...state, ...untold }, event.entry);
    case 'code':
      return { ...state, ...untold, errand: { kind: 'code', email: event.email } };
    case 'code-sent':
      return { ...state, errand: null, codeSentAt: event.at };
    case 'entered':
      return { ...state, errand: null, outcome: event.outcome };
    case 'resend':
      return { ...state, ...untold, errand: { kind: 'confirmation', email: state.email } };
    case 'resent':
      return { ...state, errand: null, notice: event.message };
    case 'refused': {
      const place = state.errand ? places[state.errand.kind] : 'email';
      return {
        ...state,
        errand: null,
        problems: { [place]: event.message },
        isUnconfirmed: event.isUnconfirmed ?? false,
        // An address that could not be registered may have an account by now: it is looked up again.
        ...(place === 'email' && { email: '' }),
      };
    }
  }
}

/** Where a refusal stands. */
const places: Record<Errand['kind'], Place> = {
  check: 'email',
  register: 'email',
  code: 'code',
  confirmation: 'code',
  'sign-in': 'password',
};

/** Another address is another customer: nothing that was said of the former one stays. */
function typed(state: SignInState, email: string | null): SignInState {
  const latest = state.errand?.kind === 'check' ? state.errand.email : state.email;
  if (email !== null && email === latest) return state;
  const fresh = { ...state, ...untold, codeSentAt: null, entry: null };
  if (email === null) return { ...fresh, step: 'email', email: '', errand: null };
  // What is on screen stays until the answer comes, so that the form doesn't jump at every letter.
  return { ...fresh, errand: { kind: 'check', email } };
}

function checked(state: SignInState, result: CheckResult): SignInState {
  if (state.errand?.kind !== 'check') return state;
  const { email, entry } = state.errand;
  const after = { ...state, ...untold, email, errand: null, account: newcomer };
  if (result.is === 'unanswered') return { ...after, email: '', step: 'email', problems: { email: result.message } };
  // Who still has to move from another shop may be held back here, and signs in all the same. Who is new registers.
  if (result.is === 'known' || (result.is === 'blocked' && state.settings.isMigrationActive === 'Yes')) {
    const known: SignInState = {
      ...after,
      step: 'sign-in',
      account: result.is === 'known' ? result.account : newcomer,
    };
    // Who pressed the button hasn't seen yet that signing in accepts the terms.
    return entry && known.account.hasAcceptedTerms ? submitted(known, entry) : known;
  }
  if (result.is === 'blocked') return { ...after, step: 'blocked', problems: { email: result.message } };
  // Who pressed the button hasn't seen the terms yet.
  return { ...after, step: 'registration', problems: entry && !entry.password ? { password: '' } : {} };
}

function submitted(state: SignInState, entry: Entry): SignInState {
  if (state.errand && state.errand.kind !== 'check') return state;
  if (!entry.email) return { ...state, problems: { email: 'web.register_val_invalid_email' } };
  if (entry.email !== state.email) return { ...state, errand: { kind: 'check', email: entry.email, entry } };
  if (state.step === 'sign-in')
    return entry.password
      ? { ...state, errand: { kind: 'sign-in', entry } }
      : { ...state, problems: { password: 'web.delete_account_password_missing' } };
  if (state.step !== 'registration') return state;
  const problems = {
    ...(!isGoodPassword(entry.password) && { password: 'web.reg_pass_req_validations' }),
    ...(!entry.terms && { terms: 'web.registration_popup_first_time_selection_warning' }),
  };
  if (Object.keys(problems).length) return { ...state, problems };
  if (state.settings.isMigrationRedirect === 'Yes') return { ...state, step: 'old-shop', entry };
  return register(state, entry);
}

const register = (state: SignInState, entry: Entry): SignInState => ({
  ...state,
  step: 'registration',
  entry: null,
  errand: { kind: 'register', entry },
});

/** Whether the edition asks for the newsletter at all; where it doesn't, who registers gets it. */
export const offersNewsletter = ({ settings }: SignInState): boolean => settings.newsLetterOptIn !== 'No';

/** The newsletter as it is sent along: never again to customers who have it. */
export function wantsNewsletter(state: SignInState, ticked: boolean): boolean {
  if (state.errand?.kind === 'sign-in') return offersNewsletter(state) && ticked && !state.account.isSubscribed;
  return offersNewsletter(state) ? ticked : true;
}
