import { computed, DestroyRef, effect, inject, Injectable, linkedSignal, signal, untracked } from '@angular/core';
import { AppGlobals } from '#web/core/edition/globals';
import { getAppVersion } from '#web/core/platform';
import { askAgain, namesReason } from '../ask-again';
import { DataService } from '../data-service';
import type { Refusal, Reply } from '../reply';
import { Counts } from './counts';
import { activityAt, watchActivity } from './idle-watch';
import { ProfileStore } from './profile-store';
import { activityKey, SessionStore } from './session-store';
import { UploadMark } from './upload-mark';
import { customerOf, type Identity, isSameCustomer, newcomerOf, readUserInfo, type UserInfo } from './user-info';

/** A refusal says in `statusCode` why a known customer was not let in; 5: the address isn't confirmed yet. */
export type SignInReply = Reply<{ user: UserInfo }, { statusCode?: number }>;

/** "SessionOut": a customer, who may enter the password again. "nullOuth": a guest, who has none. */
export type SessionEnd = 'SessionOut' | 'nullOuth';

const admitted: readonly unknown[] = [0, 3, 6, 7];
/** The password is right, but the mailed link wasn't followed yet. */
const unconfirmed = 5;

/** For how long a refusal gives no doubt about a session that the shop has just let in. */
const trustedMs = 3000;

/** Everything that signs someone in or out, and whoever is signed in now. */
@Injectable({ providedIn: 'root' })
export class UserSessionService {
  private readonly shop = inject(DataService);
  private readonly store = inject(SessionStore);
  private readonly uploads = inject(UploadMark);
  private readonly ended = signal(endedSession());
  private guestStart?: Promise<SignInReply>;
  private check?: { readonly auth: string; readonly holds: Promise<boolean> };
  private heldAt = -Infinity;

  readonly user = this.store.user;
  readonly isGuest = computed(() => this.user()?.userType === 'Guest');
  /** A guest has a session but isn't signed in. */
  readonly isSignedIn = computed(() => this.user() !== null && !this.isGuest());
  /** Token of the customer who is signed in: what was loaded for another one isn't theirs. */
  readonly token = computed(() => (this.isSignedIn() ? this.user()!.auth : null));
  /** Set when a session ended by itself, until somebody signs in or leaves. */
  readonly sessionEnd = computed(() => (this.user() ? null : this.ended()));
  private readonly turns = linkedSignal<UserInfo | null, { readonly owner: Identity | null; readonly turn: number }>({
    source: this.user,
    computation: (user, before) => {
      const { owner, turn } = before?.value ?? { owner: user ?? this.endedUser(), turn: 0 };
      if (!user && this.endedUser()) return { owner, turn };
      return { owner: user, turn: owner && !isSameCustomer(owner, user) ? turn + 1 : turn };
    },
  });
  /** Whose things the program has in mind: also those of a customer whose session has ended, who may come back. */
  readonly owner = computed(() => this.turns().owner);
  /** Another number for each customer who comes to this window. A guest who signs in stays the same. */
  readonly turn = computed(() => this.turns().turn);
  /** Photos are on their way, in this window or another: until then nobody signs in or out. */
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
    // The host's copy takes the new time, so that a program in use never outlives its session.
    if (this.user()) this.store.tellHost();
    // The link of the registration mail may be followed anywhere: who comes back from there has a whole account.
    const askForConfirmation = () => this.user()?.userType === 'Nonverified' && void profiles.load();
    askForConfirmation();
    const end = new AbortController();
    inject(DestroyRef).onDestroy(() => end.abort());
    watchActivity(() => this.noteActivity(), end.signal);
    const comeBack = () => {
      // The session may have ended in another window, or gone on there.
      this.ended.set(endedSession());
      askForConfirmation();
    };
    addEventListener('focus', comeBack, { signal: end.signal });
  }

  /** Signs in with a password or with the mailed code in its place. A guest's cart and projects go with the customer. */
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
      userId: data.userNumber,
      UUID: data.universalID,
    });
  }

  private async logIn(asked: { email: string; password: string; termsDate?: boolean; newsletter?: boolean }) {
    const { device } = await getAppVersion();
    return this.shop.login({ ...asked, email: asked.email.trim().toLowerCase(), device });
  }

  /** Whether a password is that of whoever is signed in, whose session is left alone. */
  async checkPassword(password: string): Promise<Reply> {
    const reply = await this.logIn({ email: this.user()?.Email ?? '', password });
    const isRight = [...admitted, unconfirmed].includes(reply.status?.code);
    return isRight ? { success: true, message: '' } : refusedSignIn(reply);
  }

  /** Makes an account, and signs in to it. */
  async register({ email, password, newsletter }: Registration): Promise<SignInReply> {
    const reply = await this.shop.guestCustomerRegister({
      email,
      password,
      newsletter: newsletter ? 'true' : 'false',
      generateOtp: false,
      ...referral(),
    });
    if (!reply.success) return reply;
    // Whoever registers here next was not recommended by the same friend.
    for (const key of ['fromReferal', 'referalType']) localStorage.removeItem(key);
    const session = await this.shop.getSsoId({}, { token: reply.userAuth });
    if (!session.success) return session;
    return this.welcome({
      ...newcomerOf(reply, AppGlobals.lang, session.sessionId),
      Email: email,
      Newsletter: newsletter ? 1 : 0,
    });
  }

  /** Has a code mailed with which the customer signs in; refused when too many were asked for. */
  requestCode({ email, newsletter }: Omit<Registration, 'password'>): Promise<Reply> {
    return this.shop.guestCustomerRegister({
      email,
      password: '',
      newsletter: newsletter ? 'true' : 'false',
      generateOtp: true,
      ...referral(),
    });
  }

  /** Whoever is there already, or else a new guest: for everything that needs a session but no account. */
  ensureSession(): Promise<SignInReply> {
    const user = this.user();
    if (user) return Promise.resolve({ success: true, message: '', user });
    return (this.guestStart ??= this.startGuest().finally(() => (this.guestStart = undefined)));
  }

  private async startGuest(): Promise<SignInReply> {
    const former = await this.resumeGuest();
    if (former) return { success: true, message: '', user: former };
    const reply = await this.shop.getGuestSession(referral());
    // Another window may have been faster: its guest has photos or a cart by now.
    const other = this.store.latest();
    if (other) return { success: true, message: '', user: other };
    return reply.success ? this.begin(newcomerOf(reply, AppGlobals.lang, reply.sessionId)) : reply;
  }

  /** A guest whose session seemed to be over can never come back by a password: where it does hold, it goes on. */
  async resumeGuest(): Promise<UserInfo | undefined> {
    const former = this.endedUser();
    if (this.user() || former?.userType !== 'Guest') return undefined;
    const { success } = await this.shop.getSsoId({}, { token: former.auth });
    if (!success || this.user()) return undefined;
    this.begin(former);
    return former;
  }

  /** Goes on with the session of another window, by the code that it got from `getOtp`. */
  async takeOver(otp: string): Promise<SignInReply> {
    const reply = await this.shop.getSessionOtp({ otp });
    if (!reply.success) return reply;
    return this.begin({ ...customerOf(reply.data, reply.auth, reply.data.usedotp), userId: reply.data.userId });
  }

  /** Goes on with a session by its number, as after a payment on another page. */
  async takeOverSession(sessionId: string): Promise<SignInReply> {
    const reply = await this.shop.getUserDetailBySessionId({ sessionId });
    if (!reply.success) return reply;
    return this.begin(customerOf(reply.data, reply.auth, sessionId));
  }

  /** Changes what is known of the user after the shop took the change. */
  patch(fields: Partial<UserInfo>): void {
    const user = this.user();
    if (user) this.store.set({ ...user, ...fields });
  }

  /** Forgets the user, here, in the host and at the shop. Other windows notice. */
  signOut(): void {
    const auth = this.user()?.auth;
    if (auth) void this.shop.logout({}, { token: auth });
    for (const key of ['address', 'isUserTypeGuest', 'pickupAddress', 'sso_id']) localStorage.removeItem(key);
    this.forgetEnd();
    this.store.set(null);
  }

  /** Called by a window that sends photos, as long as it does. */
  uploadingStatus(isUploading: boolean): void {
    this.uploads.set(isUploading);
  }

  /** Whether signing in or out has to wait. Photos that wait for their customer keep nobody from signing in. */
  async mustWait(): Promise<boolean> {
    return this.user() !== null && (await this.uploads.ask());
  }

  /**
   * The shop may have forgotten the session, as after a new password on another computer. The customer is asked before
   * everything they do is refused. Answers whether the session holds, as far as the shop says: everybody who was refused
   * something at the same time hears the same.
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
    // A guest has no password to come back with, so that a bare no has to last.
    for (let rounds = this.isGuest() ? 3 : 1; rounds > 0; rounds--) {
      const reply = await this.shop.getSsoId();
      if (reply.success || reply.reason !== 'refused') return true;
      if (namesReason(reply)) break;
      // Who is let in anywhere has a session.
      const other = await this.shop.getCartCount();
      if (other.success || other.reason !== 'refused') return true;
      if (namesReason(other)) break;
    }
    if (this.user()?.auth !== auth) return this.user() !== null;
    this.endSession();
    return false;
  }

  /** Ends the session by itself; the customer may go on with the password, and a guest is told. */
  endSession(): void {
    const user = this.user();
    if (!user) return;
    localStorage.setItem('sessionData', JSON.stringify(user));
    localStorage.setItem('session-terminated', 'true');
    this.store.set(null);
    this.ended.set(endedSession());
  }

  /** Whose session ended, to ask for the password again. */
  endedUser(): UserInfo | null {
    return readUserInfo(localStorage.getItem('sessionData'));
  }

  private noteActivity(): void {
    if (!this.user()) return;
    const activity = activityAt(Date.now(), localStorage.getItem(activityKey));
    // A clock that was set on looks like a pause. Guests have no password: only the shop's word ends their session.
    const isOver = activity === 'session-over' && !this.isGuest();
    // No session ends while photos are on their way, in whatever window.
    if (isOver && !this.isUploading()) this.endSession();
    if (activity !== 'nothing' && !isOver) localStorage.setItem(activityKey, String(new Date()));
  }

  private welcome(user: UserInfo): SignInReply {
    for (const key of ['address', 'isUserTypeGuest']) localStorage.removeItem(key);
    return this.begin(user);
  }

  private begin(user: UserInfo): SignInReply {
    if (!isSameCustomer(this.owner(), user)) localStorage.removeItem('pickupAddress');
    this.forgetEnd();
    localStorage.setItem(activityKey, String(new Date()));
    this.store.set(user);
    return { success: true, message: '', user };
  }

  private forgetEnd(): void {
    for (const key of ['sessionData', 'session-terminated']) localStorage.removeItem(key);
    this.ended.set(null);
  }
}

interface Registration {
  email: string;
  password: string;
  newsletter: boolean;
}

/** Who recommended the shop, kept since the customer came by the link. */
const referral = () => ({
  fromReferal: localStorage.getItem('fromReferal'),
  referalType: localStorage.getItem('referalType'),
});

function endedSession(): SessionEnd | null {
  const user = readUserInfo(localStorage.getItem('sessionData'));
  if (!user || readUserInfo()) return null;
  return user.userType === 'Guest' ? 'nullOuth' : 'SessionOut';
}

type LogIn = Awaited<ReturnType<DataService['login']>>;

function refusedSignIn(reply: LogIn): Refusal & { statusCode?: number } {
  const { code, message } = reply.status ?? {};
  // With the right password the shop may have nothing to complain of.
  const known = code === unconfirmed ? 'web.my_profile_unconfirmed' : !reply.success && reply.error?.detail;
  return refused(message || known || reply.message, reply, code);
}

const refused = (message: string, reply: Reply, statusCode?: number): Refusal & { statusCode?: number } =>
  reply.success
    ? { success: false, reason: 'refused', httpStatus: 200, message, statusCode }
    : { ...reply, message, statusCode };
