import { computed, DestroyRef, effect, inject, Injectable, linkedSignal, signal, untracked } from '@angular/core';
import { ASK } from '#web/core/ask';
import { AppGlobals } from '#web/core/edition/globals';
import { activityKey, forgetOrderChoices, keepValue, keptValue, tellHost } from '#web/core/kept-values';
import { getAppVersion } from '#web/core/platform';
import { askAgain, hasReason } from '../ask-again';
import { DataService } from '../data-service';
import { evenIfLost, type Refusal, type Reply } from '../reply';
import { Counts } from './counts';
import { activityAt, watchActivity } from './idle-watch';
import { ProfileStore } from './profile-store';
import { SessionStore } from './session-store';
import { UploadMark } from './upload-mark';
import {
  customerOf,
  displayName,
  type Identity,
  isSameCustomer,
  isSameUser,
  newcomerOf,
  readUserInfo,
  type UserInfo,
} from './user-info';

/** `statusCode` says why a known customer couldn't sign in. 5 means that the address isn't confirmed yet. */
export type SignInReply = Reply<{ user: UserInfo }, { statusCode?: number }>;

/** "SessionOut": a customer, who can enter the password again. "nullOuth": a guest, who has no password. */
export type SessionEnd = 'SessionOut' | 'nullOuth';

const admitted: readonly unknown[] = [0, 3, 6, 7];
/** The password is correct, but the customer hasn't opened the link in the registration mail yet. */
const unconfirmed = 5;

/** How long refusals don't trigger another check after the shop has confirmed the session. */
const trustedMs = 3000;

/**
 * A guest's session only ends if the shop still refuses it after this time, because guests can't sign in again. A
 * refusal without a reason may just mean that the shop is in trouble.
 */
const guestGraceMs = { withReason: 60_000, withoutReason: 10 * 60_000 };

/** Signs customers in and out, and knows the current user. */
@Injectable({ providedIn: 'root' })
export class UserSessionService {
  private readonly shop = inject(DataService);
  private readonly store = inject(SessionStore);
  private readonly uploads = inject(UploadMark);
  private readonly ask = inject(ASK);
  private readonly ended = signal(endedSession());
  private guestStart?: Promise<SignInReply>;
  private check?: { readonly auth: string; readonly holds: Promise<boolean> };
  private heldAt = -Infinity;
  /** When the shop began to refuse the guest's session. */
  private guestRefusedAt?: number;
  private nextCheck?: ReturnType<typeof setTimeout>;

  readonly user = this.store.user;
  readonly isGuest = computed(() => this.user()?.userType === 'Guest');
  /** A guest has a session but isn't signed in. */
  readonly isSignedIn = computed(() => this.user() !== null && !this.isGuest());
  /** Token of the signed-in customer. Data that was loaded with another token belongs to somebody else. */
  readonly token = computed(() => (this.isSignedIn() ? this.user()!.auth : null));
  /** Set when a session has ended by itself, until somebody signs in or out. */
  readonly sessionEnd = computed(() => (this.user() ? null : this.ended()));
  private readonly turns = linkedSignal<UserInfo | null, { readonly owner: Identity | null; readonly turn: number }>({
    source: this.user,
    computation: (user, before) => {
      const { owner, turn } = before?.value ?? { owner: user ?? this.endedUser(), turn: 0 };
      if (!user && this.endedUser()) return { owner, turn };
      return { owner: user, turn: owner && !isSameCustomer(owner, user) ? turn + 1 : turn };
    },
  });
  /** The customer whose data the program holds, even after the session has ended: the customer may come back. */
  readonly owner = computed(() => this.turns().owner);
  /** Changes with each new customer in this window. A guest who signs in stays the same customer. */
  readonly turn = computed(() => this.turns().turn);
  /** Whether photos are being uploaded in this or another window. Until the upload ends, nobody can sign in or out. */
  readonly isUploading = this.uploads.isUploading;

  constructor() {
    const counts = inject(Counts);
    const profiles = inject(ProfileStore);
    const token = computed(() => this.user()?.auth);
    effect(() => {
      token();
      untracked(() => counts.startAnew());
    });
    effect(() => {
      if (!this.store.refusals() || performance.now() - this.heldAt < trustedMs) return;
      untracked(() => void this.checkSession());
    });
    effect(() => {
      if (askAgain.back() && untracked(this.sessionEnd) === 'nullOuth') untracked(() => void this.resumeGuest());
    });
    this.noteActivity();
    // Updates the time in the host's copy, so that the session doesn't expire while the program is in use.
    if (this.user()) tellHost();
    // The customer may have opened the link that confirms the e-mail address somewhere else.
    const askForConfirmation = () => {
      const { userType, awaitsNewEmail } = this.user() ?? {};
      if (userType === 'Nonverified' || awaitsNewEmail) void profiles.load();
    };
    askForConfirmation();
    const end = new AbortController();
    inject(DestroyRef).onDestroy(() => end.abort());
    watchActivity(() => this.noteActivity(), end.signal);
    const comeBack = () => {
      // Another window may have ended or resumed the session.
      this.ended.set(endedSession());
      askForConfirmation();
    };
    addEventListener('focus', comeBack, { signal: end.signal });
  }

  /** Signs in with a password or a mailed code. A guest's cart and projects move to the customer's account. */
  async signIn(asked: {
    email: string;
    password: string;
    termsDate?: boolean;
    newsletter?: boolean;
  }): Promise<SignInReply> {
    const reply = await this.logIn(asked);
    const { status, auth, data } = reply;
    if (!admitted.includes(status?.code) || !auth || !data) return refusedSignIn(reply);
    const session = await this.shop.getSsoId({ password: asked.password }, { token: auth });
    if (!session.success) return session;
    return this.welcome({
      ...customerOf(data, auth, session.sessionId),
      status: status?.code,
      UUID: data.universalID,
    });
  }

  private async logIn(asked: { email: string; password: string; termsDate?: boolean; newsletter?: boolean }) {
    const { device } = await getAppVersion();
    return this.shop.login({ ...asked, email: asked.email.trim().toLowerCase(), device });
  }

  /** Checks the password of the current user without changing the session. */
  async checkPassword(password: string): Promise<Reply> {
    const reply = await this.logIn({ email: this.user()?.Email ?? '', password });
    const isRight = [...admitted, unconfirmed].includes(reply.status?.code);
    return isRight ? { success: true, message: '' } : refusedSignIn(reply);
  }

  /** Saves a new password. The current one is required unless the account has none yet. */
  async changePassword(password: string, current?: { readonly email: string; readonly old: string }): Promise<Reply> {
    const { email: userName = '', old: oldpassword } = current ?? {};
    const asked = await this.shop.resetOTPPassword({ password, repassword: password, userName, oldpassword });
    const reply = await evenIfLost(asked, async () => (await this.checkPassword(password)).success);
    if (reply.success) this.patch({ isPassword: 'Yes' });
    return reply;
  }

  /** Creates an account and signs in. */
  async register({ email, password, newsletter }: Registration): Promise<SignInReply> {
    const reply = await this.shop.guestCustomerRegister({
      email,
      password,
      newsletter: newsletter ? 'true' : 'false',
      generateOtp: false,
      ...referral(),
    });
    if (!reply.success) return reply;
    // The referral doesn't apply to the next customer who registers here.
    for (const key of ['fromReferal', 'referalType'] as const) keepValue(key, null);
    const session = await this.shop.getSsoId({}, { token: reply.userAuth });
    if (!session.success) return session;
    return this.welcome({
      ...newcomerOf(reply, AppGlobals.lang, session.sessionId),
      Email: email,
      Newsletter: newsletter ? 1 : 0,
    });
  }

  /** Requests a mail with a code for signing in. Refused if too many codes were requested. */
  requestCode({ email, newsletter }: Omit<Registration, 'password'>): Promise<Reply> {
    return this.shop.guestCustomerRegister({
      email,
      password: '',
      newsletter: newsletter ? 'true' : 'false',
      generateOtp: true,
      ...referral(),
    });
  }

  /** Returns the current user, or starts a guest session. For everything that needs a session but no account. */
  ensureSession(): Promise<SignInReply> {
    const user = this.user();
    if (user) return Promise.resolve({ success: true, message: '', user });
    return (this.guestStart ??= this.startGuest().finally(() => (this.guestStart = undefined)));
  }

  private async startGuest(): Promise<SignInReply> {
    const former = await this.resumeGuest();
    if (former) return { success: true, message: '', user: former };
    const reply = await this.shop.getGuestSession(referral());
    // Another window may have started a guest session first, which may already have photos or a cart.
    const other = this.store.latest();
    if (other) return { success: true, message: '', user: other };
    return reply.success ? this.begin(newcomerOf(reply, AppGlobals.lang, reply.sessionId)) : reply;
  }

  /** Resumes a guest's ended session if the shop still accepts it, because guests have no password to sign in again. */
  async resumeGuest(): Promise<UserInfo | undefined> {
    const former = this.endedUser();
    if (this.user() || former?.userType !== 'Guest') return undefined;
    const { success } = await this.shop.getSsoId({}, { token: former.auth });
    if (!success || this.user()) return undefined;
    this.begin(former);
    return former;
  }

  /**
   * Continues the session of another window, with a code from `getOtp`. Returns the user who is signed in afterwards.
   */
  async takeOver(otp: string): Promise<SignInReply> {
    const reply = await this.shop.getSessionOtp({ otp }, { asVisitor: true });
    if (!reply.success) return reply;
    return this.replaceBy({ ...customerOf(reply.data, reply.auth, reply.data.usedotp), userId: reply.data.userId });
  }

  /** Continues a session by its number, which is part of links in e-mails. */
  async takeOverSession(sessionId: string): Promise<SignInReply> {
    const reply = await this.shop.getUserDetailBySessionId({ sessionId });
    if (!reply.success) return reply;
    return this.replaceBy(customerOf(reply.data, reply.auth, sessionId));
  }

  /**
   * Continues as the user whose session an address contains. Anyone can send such an address, so this asks before it
   * replaces another customer or a guest. A guest's cart and projects move to the customer's account.
   */
  private async replaceBy(newcomer: UserInfo): Promise<SignInReply> {
    const here = this.store.latest() ?? (await this.resumeGuest());
    if (!here || isSameUser(here, newcomer)) return this.begin(newcomer);
    const stay = { success: true, message: '', user: here } as const;
    if ((await this.mustWait()) || !(await this.mayReplace(here, newcomer))) return stay;
    if (here.userType !== 'Guest') return this.begin(newcomer);
    const code = await this.shop.getOtp({}, { token: newcomer.auth });
    const moved = code.success ? await this.shop.getSessionOtp({ otp: code.otp }, { token: here.auth }) : code;
    return moved.success ? this.begin(newcomer) : moved;
  }

  private async mayReplace(here: UserInfo, newcomer: UserInfo): Promise<boolean> {
    const answer = await this.ask({
      title: 'web.other_account_title',
      text: here.userType === 'Guest' ? 'web.other_account_for_guest' : 'web.other_account_text',
      values: { value1: newcomer.Email || displayName(newcomer), value2: here.Email || displayName(here) },
      buttons: [
        { answer: 'stay', text: 'web.other_account_stay' },
        { answer: 'change', text: 'web.other_account_change', isDanger: true },
      ],
    });
    return answer === 'change';
  }

  /** Updates the stored user after the shop has accepted a change. */
  patch(fields: Partial<UserInfo>): void {
    const user = this.user();
    if (user) this.store.set({ ...user, ...fields });
  }

  /** Signs the user out here, in the host and at the shop. Other windows notice. */
  signOut(): void {
    const auth = this.user()?.auth;
    if (auth) void this.shop.logout({}, { token: auth });
    for (const key of ['address', 'isUserTypeGuest', 'sso_id']) localStorage.removeItem(key);
    forgetOrderChoices();
    this.forgetEnd();
    this.store.set(null);
  }

  /** Called when this window starts or stops uploading photos. */
  uploadingStatus(isUploading: boolean): void {
    this.uploads.set(isUploading);
  }

  /** Whether signing in or out has to wait for an upload. Photos that wait for their customer don't count. */
  async mustWait(): Promise<boolean> {
    return this.user() !== null && (await this.uploads.ask());
  }

  /**
   * Whether the shop still accepts the session, which it may have dropped after a password change on another computer.
   * If not, the session ends, so that the customer can sign in again. Simultaneous calls share one check.
   */
  async checkSession(): Promise<boolean> {
    const auth = this.user()?.auth;
    if (!auth) return false;
    if (this.check?.auth !== auth) this.check = { auth, holds: this.holds(auth) };
    const { check } = this;
    const holds = await check.holds;
    if (this.check === check) this.check = undefined;
    if (holds) this.heldAt = performance.now();
    return holds;
  }

  private async holds(auth: string): Promise<boolean> {
    const refusal = await this.findRefusal();
    if (!refusal) this.guestRefusedAt = undefined;
    else if (this.user()?.auth !== auth) return this.user() !== null;
    else if (!this.isGuest() || this.isRefusedAgain(refusal)) this.endSession();
    return this.user() !== null;
  }

  /** Returns how the shop refuses the session, or undefined if it accepts it or doesn't answer. */
  private async findRefusal(): Promise<Refusal | undefined> {
    const reply = await this.shop.getSsoId();
    if (reply.success || reply.reason !== 'refused') return undefined;
    if (hasReason(reply)) return reply;
    // If the shop accepts any other request, the session is valid.
    const other = await this.shop.getCartCount();
    return other.success || other.reason !== 'refused' ? undefined : other;
  }

  /** Whether the shop still refuses a guest's session after some time. Otherwise checks it again after that time. */
  private isRefusedAgain(refusal: Refusal): boolean {
    const graceMs = guestGraceMs[hasReason(refusal) ? 'withReason' : 'withoutReason'];
    this.guestRefusedAt ??= Date.now();
    const leftMs = this.guestRefusedAt + graceMs - Date.now();
    clearTimeout(this.nextCheck);
    if (leftMs > 0) this.nextCheck = setTimeout(() => void this.checkSession(), leftMs);
    return leftMs <= 0;
  }

  /** Ends the session without signing out. A customer can continue with the password, and a guest is informed. */
  endSession(): void {
    const user = this.user();
    if (!user) return;
    localStorage.setItem('sessionData', JSON.stringify(user));
    localStorage.setItem('session-terminated', 'true');
    this.store.set(null);
    this.ended.set(endedSession());
  }

  /** The user whose session has ended, who can enter the password again. */
  endedUser(): UserInfo | null {
    return readUserInfo(localStorage.getItem('sessionData'));
  }

  private noteActivity(): void {
    if (!this.user()) return;
    const activity = activityAt(Date.now(), localStorage.getItem(activityKey));
    // A clock that was moved forward looks like inactivity. Guests have no password, so only the shop can end their
    // session.
    const isOver = activity === 'session-over' && !this.isGuest();
    // No session ends while any window is uploading photos.
    if (isOver && !this.isUploading()) this.endSession();
    if (activity !== 'nothing' && !isOver) localStorage.setItem(activityKey, String(new Date()));
  }

  private welcome(user: UserInfo): SignInReply {
    for (const key of ['address', 'isUserTypeGuest']) localStorage.removeItem(key);
    return this.begin(user);
  }

  private begin(user: UserInfo): SignInReply {
    if (!isSameCustomer(this.owner(), user)) forgetOrderChoices();
    this.forgetEnd();
    localStorage.setItem(activityKey, String(new Date()));
    this.store.set(user);
    return { success: true, message: '', user };
  }

  private forgetEnd(): void {
    this.guestRefusedAt = undefined;
    for (const key of ['sessionData', 'session-terminated']) localStorage.removeItem(key);
    this.ended.set(null);
  }
}

interface Registration {
  email: string;
  password: string;
  newsletter: boolean;
}

/** Who recommended the shop, as stored when the customer opened the referral link. */
const referral = () => ({
  fromReferal: keptValue('fromReferal'),
  referalType: keptValue('referalType'),
});

function endedSession(): SessionEnd | null {
  const user = readUserInfo(localStorage.getItem('sessionData'));
  if (!user || readUserInfo()) return null;
  return user.userType === 'Guest' ? 'nullOuth' : 'SessionOut';
}

type LogIn = Awaited<ReturnType<DataService['login']>>;

function refusedSignIn(reply: LogIn): Refusal & { statusCode?: number } {
  const { code, message } = reply.status ?? {};
  // If the password is correct, the shop may not send a message.
  const known = code === unconfirmed ? 'web.my_profile_unconfirmed' : !reply.success && reply.error?.detail;
  return refused(message || known || reply.message, reply, code);
}

const refused = (message: string, reply: Reply, statusCode?: number): Refusal & { statusCode?: number } =>
  reply.success
    ? { success: false, reason: 'refused', httpStatus: 200, message, statusCode }
    : { ...reply, message, statusCode };
