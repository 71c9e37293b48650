import { computed, signal } from '@angular/core';
import { type Refusal, refusalOf, type Reply } from './reply';

/** Pauses before a request is repeated. The last pause applies to all further attempts. */
const pauses = { stumbled: [400, 1200, 3000, 6000, 10_000], refused: [1500, 4000, 6000, 10_000] };

/** A failure that lasts this long is final if the shop answers other requests. */
const countsAfterMs = { stumbled: 10_000, refused: 5000 };

/** How long a request is repeated while the shop answers no requests at all. */
const patienceMs = 40_000;

/** Pauses between further attempts after a request was given up, so that its screen learns when the shop is back. */
const laterPausesMs = [5000, 10_000, 15_000, 30_000, 60_000, 120_000];

/** How many times the same request may be sent within a period, whatever the answers are. */
const [mostOften, withinMs] = [5, 10_000];
/** Above that limit, callers get the last answer after this delay, so that an endless loop can't block the page. */
const repeatedAfterMs = 100;

/** How long a failed check of the shop is reused. */
const checkedForMs = 2000;

/** Status codes that mean that this request can't succeed. */
const plainStatus: readonly number[] = [400, 403, 404, 410, 413, 415, 422];

export interface ShopQuestion<Answer extends Reply = Reply> {
  /** Identifies the request by its content, its address and the user. */
  readonly key: string;
  readonly ask: () => Promise<Answer>;
  /** Sends a request that a working shop answers for everybody. Missing if one answer says nothing about others. */
  readonly isShopWell?: () => Promise<boolean>;
  /** A refusal without a reason is as likely as a success, and final as soon as the shop answers other requests. */
  readonly mayBeNo?: boolean;
  /** Text key of the customers' name for the requested content. */
  readonly what?: string;
  readonly signal?: AbortSignal;
}

/**
 * Decides for all requests that only read when a failure is final. A refusal with a reason is final at once. Other
 * failures are final if they last while the shop answers other requests; until then the request is repeated after
 * growing pauses. `back` tells callers who have given up when to try again.
 */
export class AskAgain {
  private readonly overdue = signal<readonly ShopQuestion[]>([]);
  /** Whether somebody has waited for a repeated request for more than a second. */
  readonly isWaiting = computed(() => this.overdue().length > 0);
  /** Text keys of the content that somebody is waiting for, without duplicates. */
  readonly waitingFor = computed(() => [...new Set(this.overdue().flatMap(({ what }) => what ?? []))]);
  /** Increases when a failed request succeeds again, and when the customer wants to try again. */
  readonly back = signal(0);

  private readonly searches = new Map<string, Promise<Reply>>();
  /** Recent requests, oldest first. */
  private asked: readonly { readonly key: string; readonly at: number; readonly answer: Promise<Reply> }[] = [];
  private readonly wakers = new Set<() => void>();
  private readonly retrying = new Set<string>();
  private answeredAt = -Infinity;
  private check?: Promise<boolean>;

  /** Repeats a request until its answer is final. Callers with the same request share the attempts and the answer. */
  async ask<Answer extends Reply>(question: ShopQuestion<Answer>): Promise<Answer | Reply> {
    const { key } = question;
    const other = await this.searches.get(key);
    if (other && !isAborted(other)) return other;
    const reply = await this.askOnce(question);
    if (counts(reply)) return reply;
    const search = this.searches.get(key) ?? this.askRepeatedly(reply, question);
    this.searches.set(key, search);
    return search.finally(() => this.searches.delete(key));
  }

  /** Called after each change. Changed data may be requested again, however often that happens. */
  noteChange(): void {
    this.answeredAt = performance.now();
    this.asked = [];
  }

  /** Repeats all waiting requests at once. */
  readonly tryNow = (): void => {
    for (const wake of [...this.wakers]) wake();
    this.back.update((count) => count + 1);
  };

  private async askRepeatedly(first: Reply, question: ShopQuestion): Promise<Reply> {
    const begun = performance.now();
    const patience = setTimeout(() => this.overdue.update((others) => [...others, question]), 1000);
    let reply = first;
    let isSure = false;
    let lastAsked = begun;
    // If no other request has succeeded in the meantime, this checks whether the shop works.
    const isWell = async () => this.answeredAt > lastAsked || this.isShopWell(question);
    for (let turn = 0; !counts(reply) && !isSure; turn++) {
      const kind = !reply.success && reply.reason === 'refused' ? 'refused' : 'stumbled';
      const countsAfter = kind === 'refused' && question.mayBeNo ? 0 : countsAfterMs[kind];
      const wasWell = performance.now() - begun >= countsAfter && (await isWell());
      await this.pause(wasWell ? 0 : pauses[kind][Math.min(turn, pauses[kind].length - 1)]!, question.signal);
      lastAsked = performance.now();
      reply = question.signal?.aborted ? aborted() : await this.askOnce(question);
      // The shop has to work both before and after the request, because a shop in trouble may work intermittently.
      isSure = performance.now() - begun > patienceMs || (wasWell && !counts(reply) && (await isWell()));
    }
    clearTimeout(patience);
    this.overdue.update((all) => all.filter((each) => each !== question));
    if (reply.success) this.tryNow();
    else if (!counts(reply) && !question.mayBeNo) void this.keepAsking(question);
    return reply;
  }

  /** Requests that need the check at the same time share it. */
  private isShopWell({ isShopWell }: ShopQuestion): Promise<boolean> {
    if (!isShopWell) return Promise.resolve(true);
    this.check ??= isShopWell().then((isWell) => {
      setTimeout(() => (this.check = undefined), isWell ? 0 : checkedForMs);
      return isWell;
    });
    return this.check;
  }

  private async keepAsking(question: ShopQuestion): Promise<void> {
    const { key, signal } = question;
    // A few requests are enough to notice that the shop is back.
    if (this.retrying.has(key) || this.retrying.size >= 3) return;
    this.retrying.add(key);
    for (const pause of laterPausesMs) {
      await this.pause(pause, signal);
      if (signal?.aborted) break;
      const reply = await this.askOnce(question);
      if (reply.success) this.tryNow();
      if (counts(reply)) break;
    }
    this.retrying.delete(key);
  }

  private async askOnce<Answer extends Reply>({ key, ask, signal }: ShopQuestion<Answer>): Promise<Answer | Reply> {
    for (;;) {
      const now = performance.now();
      this.asked = this.asked.filter(({ at }) => now - at < withinMs);
      const before = this.asked.filter((each) => each.key === key);
      if (before.length < mostOften) break;
      // A customer who goes back and forth between two pages sees the last answer.
      const last = await before.at(-1)!.answer;
      await this.pause(last.success ? repeatedAfterMs : before[0]!.at + withinMs - now, signal);
      if (signal?.aborted) return aborted();
      if (last.success) return last;
    }
    const answer = ask();
    this.asked = [...this.asked, { key, at: performance.now(), answer }];
    const reply = await answer;
    if (reply.success) this.answeredAt = performance.now();
    return reply;
  }

  /** Waits for `ms`. Ends early when another request succeeds or the customer wants to try again. */
  private pause(ms: number, signal?: AbortSignal): Promise<void> {
    return new Promise((resolve) => {
      const wake = () => {
        clearTimeout(timer);
        this.wakers.delete(wake);
        signal?.removeEventListener('abort', wake);
        resolve();
      };
      const timer = setTimeout(wake, ms);
      this.wakers.add(wake);
      signal?.addEventListener('abort', wake);
    });
  }
}

/** Shared by all requests of the page, so that each benefits from the answers to the others. */
export const askAgain = new AskAgain();

const aborted = () => refusalOf(new DOMException('', 'AbortError'));
const isAborted = (reply: Reply) => !reply.success && reply.reason === 'aborted';

/** Whether the answer is final: a success, a refusal with a reason, or an aborted request. */
const counts = (reply: Reply): boolean => reply.success || isAborted(reply) || hasReason(reply);

/** Whether the shop gave a reason for its refusal. Without one, the shop may just be in trouble. */
export function hasReason(reply: Refusal): boolean {
  const { error, errorCode, code } = reply as typeof reply & { readonly errorCode?: unknown; readonly code?: unknown };
  return !!(error?.detail || error?.code || errorCode || code) || plainStatus.includes(reply.httpStatus);
}
