import type { ShopSettings } from '#web/api/records/shop';
import type { SignInOutcome } from '#web/core/doors';
import { isGoodPassword } from '../password/password-rule';

/** The steps of the dialog. `email` is the form before an address was checked. */
export type Step = 'moving' | 'email' | 'sign-in' | 'registration' | 'blocked' | 'old-shop';

/** The contents of the form when the customer submits it. */
export interface Entry {
  readonly email: string;
  readonly password: string;
  readonly newsletter: boolean;
  readonly terms: boolean;
}

/** The current request to the shop. Replies to earlier requests are ignored. */
export type PendingRequest =
  /** With an `entry`, the customer has already submitted the form and continues once the address is checked. */
  | { readonly kind: 'check'; readonly email: string; readonly entry?: Entry }
  | { readonly kind: 'code'; readonly email: string }
  | { readonly kind: 'sign-in'; readonly entry: Entry }
  | { readonly kind: 'register'; readonly entry: Entry }
  | { readonly kind: 'confirmation'; readonly email: string };

export interface SignInState {
  readonly step: Step;
  readonly pendingRequest: PendingRequest | null;
  /** The address that was checked last. `account` is what the shop knows about it. */
  readonly email: string;
  readonly account: Account;
  readonly settings: Pick<ShopSettings, 'newsLetterOptIn' | 'isMigrationRedirect' | 'isMigrationActive'>;
  /** Text keys or the shop's own texts, by field. An empty text only moves the focus to the field. */
  readonly problems: Readonly<Partial<Record<Place, string>>>;
  /** Time at which the code was sent by e-mail, or `null`. */
  readonly codeSentAt: number | null;
  /** Whether the address has to be confirmed with a link first. The link can be sent again. */
  readonly isUnconfirmed: boolean;
  /** A success message of the shop, when a link was sent again. */
  readonly notice: string;
  /** The submitted form, while the customer is being asked about the older shop. */
  readonly entry: Entry | null;
  readonly outcome: SignInOutcome | null;
}

type Place = 'email' | 'password' | 'terms' | 'code';

export interface Account {
  readonly hasAcceptedTerms: boolean;
  readonly isSubscribed: boolean;
  /** Whether the customer has no password yet and needs a link to set one. */
  readonly isFirstTime: boolean;
}

export type SignInEvent =
  /** `hasMoved`: the customer comes from the older shop and needn't be asked about it. */
  | { readonly type: 'settings'; readonly settings: SignInState['settings'] | null; readonly hasMoved?: boolean }
  /** `moves`: the customer wants to move an account from the older shop. */
  | { readonly type: 'chosen'; readonly moves: boolean }
  /** `null` while the typed text isn't a valid address. */
  | { readonly type: 'email'; readonly email: string | null }
  | { readonly type: 'checked'; readonly result: CheckResult }
  | { readonly type: 'submit'; readonly entry: Entry }
  | { readonly type: 'code'; readonly email: string }
  | { readonly type: 'code-sent'; readonly at: number }
  | { readonly type: 'entered'; readonly outcome: SignInOutcome }
  | { readonly type: 'resend' }
  | { readonly type: 'resent'; readonly message: string }
  | { readonly type: 'refused'; readonly message: string; readonly isUnconfirmed?: boolean };

/**
 * `unknown`: there is no account yet. `blocked`: the shop refuses the address and says why. `unanswered`: the shop
 * couldn't be reached.
 */
export type CheckResult =
  | { readonly is: 'known'; readonly account: Account }
  | { readonly is: 'unknown' }
  | { readonly is: 'blocked' | 'unanswered'; readonly message: string };

const newcomer: Account = { hasAcceptedTerms: true, isSubscribed: false, isFirstTime: false };

const noMessages = { problems: {}, isUnconfirmed: false, notice: '' } as const;

export const initialState: SignInState = {
  ...noMessages,
  step: 'email',
  pendingRequest: null,
  email: '',
  account: newcomer,
  // Until the shop's settings are loaded, nobody gets a newsletter without asking for it.
  settings: { newsLetterOptIn: 'Double', isMigrationRedirect: 'No', isMigrationActive: 'No' },
  codeSentAt: null,
  entry: null,
  outcome: null,
};

/** Returns the state after an event. The caller has to run `pendingRequest` whenever it has changed. */
export function signInStep(state: SignInState, event: SignInEvent): SignInState {
  switch (event.type) {
    case 'settings': {
      const settings = event.settings ?? state.settings;
      // Customers who have already entered an address continue with it, and are asked before they register.
      const isAsked = settings.isMigrationRedirect === 'Yes' && !event.hasMoved && !state.pendingRequest;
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
      return submitted({ ...state, ...noMessages }, event.entry);
    case 'code':
      return { ...state, ...noMessages, pendingRequest: { kind: 'code', email: event.email } };
    case 'code-sent':
      return { ...state, pendingRequest: null, codeSentAt: event.at };
    case 'entered':
      return { ...state, pendingRequest: null, outcome: event.outcome };
    case 'resend':
      return { ...state, ...noMessages, pendingRequest: { kind: 'confirmation', email: state.email } };
    case 'resent':
      return { ...state, pendingRequest: null, notice: event.message };
    case 'refused': {
      const place = state.pendingRequest ? places[state.pendingRequest.kind] : 'email';
      return {
        ...state,
        pendingRequest: null,
        problems: { [place]: event.message },
        isUnconfirmed: event.isUnconfirmed ?? false,
        // An address that could not be registered may have an account by now: it is looked up again.
        ...(place === 'email' && { email: '' }),
      };
    }
  }
}

/** The fields at which refusals are shown. */
const places: Record<PendingRequest['kind'], Place> = {
  check: 'email',
  register: 'email',
  code: 'code',
  confirmation: 'code',
  'sign-in': 'password',
};

/** Another address belongs to another customer, so everything about the previous one is cleared. */
function typed(state: SignInState, email: string | null): SignInState {
  const latest = state.pendingRequest?.kind === 'check' ? state.pendingRequest.email : state.email;
  if (email !== null && email === latest) return state;
  const fresh = { ...state, ...noMessages, codeSentAt: null, entry: null };
  if (email === null) return { ...fresh, step: 'email', email: '', pendingRequest: null };
  // The current step stays until the shop has answered, so that the form doesn't jump with every letter.
  return { ...fresh, pendingRequest: { kind: 'check', email } };
}

function checked(state: SignInState, result: CheckResult): SignInState {
  if (state.pendingRequest?.kind !== 'check') return state;
  const { email, entry } = state.pendingRequest;
  const after = { ...state, ...noMessages, email, pendingRequest: null, account: newcomer };
  if (result.is === 'unanswered') return { ...after, email: '', step: 'email', problems: { email: result.message } };
  // Customers who still have to move from another shop may be blocked, but can sign in anyway. New customers register.
  if (result.is === 'known' || (result.is === 'blocked' && state.settings.isMigrationActive === 'Yes')) {
    const known: SignInState = {
      ...after,
      step: 'sign-in',
      account: result.is === 'known' ? result.account : newcomer,
    };
    // Customers who have already submitted the form haven't seen yet that signing in accepts the terms.
    return entry && known.account.hasAcceptedTerms ? submitted(known, entry) : known;
  }
  if (result.is === 'blocked') return { ...after, step: 'blocked', problems: { email: result.message } };
  // Customers who have already submitted the form haven't seen the terms yet.
  return { ...after, step: 'registration', problems: entry && !entry.password ? { password: '' } : {} };
}

function submitted(state: SignInState, entry: Entry): SignInState {
  if (state.pendingRequest && state.pendingRequest.kind !== 'check') return state;
  if (!entry.email) return { ...state, problems: { email: 'web.register_val_invalid_email' } };
  if (entry.email !== state.email) return { ...state, pendingRequest: { kind: 'check', email: entry.email, entry } };
  if (state.step === 'sign-in')
    return entry.password
      ? { ...state, pendingRequest: { kind: 'sign-in', entry } }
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
  pendingRequest: { kind: 'register', entry },
});

/** Whether the edition asks about the newsletter. If it doesn't, new customers get the newsletter automatically. */
export const offersNewsletter = ({ settings }: SignInState): boolean => settings.newsLetterOptIn !== 'No';

/** Whether to subscribe to the newsletter. Customers who already get it aren't subscribed again. */
export function wantsNewsletter(state: SignInState, ticked: boolean): boolean {
  if (state.pendingRequest?.kind === 'sign-in') return offersNewsletter(state) && ticked && !state.account.isSubscribed;
  return offersNewsletter(state) ? ticked : true;
}
