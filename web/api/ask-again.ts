import { computed, signal } from '@angular/core';
import { type Refusal, refusalOf, type Reply } from './reply';

/** How long to wait before the same is asked once more; the last pause holds for all that follow. */
const pauses = { stumbled: [400, 1200, 3000, 6000, 10_000], refused: [1500, 4000, 6000, 10_000] };

/** Trouble that lasts so long counts if the shop answers others: it is this question's own, or the shop means its no. */
const countsAfterMs = { stumbled: 10_000, refused: 5000 };

/** While the shop answers nobody, a question waits for it so long. */
const patienceMs = 40_000;

/** When a question that was given up is tried again, so that its screen hears of the shop being back. */
const knocksAfterMs = [5000, 10_000, 15_000, 30_000, 60_000, 120_000];

/** The same question is asked at most so often within so long, whatever the answers are. */
const [mostOften, withinMs] = [5, 10_000];
/** Who asks more often gets the last answer after this time: a screen that never stops mustn't keep the page busy. */
const repeatedAfterMs = 100;

/** How long nobody asks again how a shop is that has just answered nothing. */
const checkedForMs = 2000;

/** Answers that say of what was asked for that it can't be had. */
const plainStatus: readonly number[] = [400, 403, 404, 410, 413, 415, 422];

export interface ShopQuestion<Answer extends Reply = Reply> {
  /** Tells questions apart: who asks for what, and where. */
  readonly key: string;
  readonly ask: () => Promise<Answer>;
  /** Asks for something that a sound shop answers everybody. Missing where one answer says nothing of the others. */
  readonly isShopWell?: () => Promise<boolean>;
  /** A bare no is as likely as a yes: it counts as soon as the shop answers others. */
  readonly mayBeNo?: boolean;
  /** What customers call it: a key of the texts. */
  readonly what?: string;
  readonly signal?: AbortSignal;
}

/**
 * The one rule for a "no" of the shop, for what only reads. One refusal isn't the whole truth: it is asked again after
 * growing pauses. A reason that the shop names counts at once; a bare no, or no sound answer, when it lasts while the shop
 * answers others. Who has given up hears by `back` that it is worth asking again.
 */
export class AskAgain {
  private readonly overdue = signal<readonly ShopQuestion[]>([]);
  /** Somebody has waited longer than a moment for what is being asked for again. */
  readonly isWaiting = computed(() => this.overdue().length > 0);
  /** What somebody is waiting for, as keys of the texts, each once. */
  readonly waitingFor = computed(() => [...new Set(this.overdue().flatMap(({ what }) => what ?? []))]);
  /** Counts up when something that had failed is answered again, and when the customer wants it tried. */
  readonly back = signal(0);

  private readonly searches = new Map<string, Promise<Reply>>();
  /** What was asked a short while ago, the oldest first. */
  private asked: readonly { readonly key: string; readonly at: number; readonly answer: Promise<Reply> }[] = [];
  private readonly sleepers = new Set<() => void>();
  private readonly knocking = new Set<string>();
  private answeredAt = -Infinity;
  private check?: Promise<boolean>;

  /** Asks until the answer counts. Who wants the same while it is being asked again waits for the same answer. */
  async ask<Answer extends Reply>(question: ShopQuestion<Answer>): Promise<Answer | Reply> {
    const { key } = question;
    const other = await this.searches.get(key);
    if (other && !isAborted(other)) return other;
    const reply = await this.askOnce(question);
    if (counts(reply)) return reply;
    const search = this.searches.get(key) ?? this.goOn(reply, question);
    this.searches.set(key, search);
    return search.finally(() => this.searches.delete(key));
  }

  /** What was changed may be looked at anew, however often that happens. */
  noteChange(): void {
    this.answeredAt = performance.now();
    this.asked = [];
  }

  /** Asks for everything that is missing, without waiting any longer. */
  readonly tryNow = (): void => {
    for (const wake of [...this.sleepers]) wake();
    this.back.update((count) => count + 1);
  };

  private async goOn(first: Reply, question: ShopQuestion): Promise<Reply> {
    const begun = performance.now();
    const patience = setTimeout(() => this.overdue.update((others) => [...others, question]), 1000);
    let reply = first;
    let isSure = false;
    let lastAsked = begun;
    // Where nobody else asks for anything, the shop is asked how it is.
    const isWell = async () => this.answeredAt > lastAsked || this.isShopWell(question);
    for (let turn = 0; !counts(reply) && !isSure; turn++) {
      const kind = !reply.success && reply.reason === 'refused' ? 'refused' : 'stumbled';
      const countsAfter = kind === 'refused' && question.mayBeNo ? 0 : countsAfterMs[kind];
      const wasWell = performance.now() - begun >= countsAfter && (await isWell());
      await this.pause(wasWell ? 0 : pauses[kind][Math.min(turn, pauses[kind].length - 1)]!, question.signal);
      lastAsked = performance.now();
      reply = question.signal?.aborted ? aborted() : await this.askOnce(question);
      // The shop has to be well before and after: some shops are so by turns.
      isSure = performance.now() - begun > patienceMs || (wasWell && !counts(reply) && (await isWell()));
    }
    clearTimeout(patience);
    this.overdue.update((all) => all.filter((each) => each !== question));
    if (reply.success) this.tryNow();
    else if (!counts(reply) && !question.mayBeNo) void this.knock(question);
    return reply;
  }

  /** All who doubt at the same time share one question. */
  private isShopWell({ isShopWell }: ShopQuestion): Promise<boolean> {
    if (!isShopWell) return Promise.resolve(true);
    this.check ??= isShopWell().then((isWell) => {
      setTimeout(() => (this.check = undefined), isWell ? 0 : checkedForMs);
      return isWell;
    });
    return this.check;
  }

  private async knock(question: ShopQuestion): Promise<void> {
    const { key, signal } = question;
    // A few questions are enough to hear of the shop.
    if (this.knocking.has(key) || this.knocking.size >= 3) return;
    this.knocking.add(key);
    for (const pause of knocksAfterMs) {
      await this.pause(pause, signal);
      if (signal?.aborted) break;
      const reply = await this.askOnce(question);
      if (reply.success) this.tryNow();
      if (counts(reply)) break;
    }
    this.knocking.delete(key);
  }

  private async askOnce<Answer extends Reply>({ key, ask, signal }: ShopQuestion<Answer>): Promise<Answer | Reply> {
    for (;;) {
      const now = performance.now();
      this.asked = this.asked.filter(({ at }) => now - at < withinMs);
      const before = this.asked.filter((each) => each.key === key);
      if (before.length < mostOften) break;
      // Who goes back and forth between two pages sees what has just been said.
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

  /** Ends early when somebody else got an answer, the line is back, or the customer wants it. */
  private pause(ms: number, signal?: AbortSignal): Promise<void> {
    return new Promise((resolve) => {
      const wake = () => {
        clearTimeout(timer);
        this.sleepers.delete(wake);
        signal?.removeEventListener('abort', wake);
        resolve();
      };
      const timer = setTimeout(wake, ms);
      this.sleepers.add(wake);
      signal?.addEventListener('abort', wake);
    });
  }
}

/** All requests of a page ask by this one, so that what one finds out helps the others. */
export const askAgain = new AskAgain();

const aborted = () => refusalOf(new DOMException('', 'AbortError'));
const isAborted = (reply: Reply) => !reply.success && reply.reason === 'aborted';

/** Whether nothing else is to be expected: the answer has come, nobody wants it any more, or the shop says why not. */
const counts = (reply: Reply): boolean => reply.success || isAborted(reply) || namesReason(reply);

/** Whether the shop says why not. A bare no may be the one of a shop in trouble. */
export function namesReason(reply: Refusal): boolean {
  const { error, errorCode, code } = reply as typeof reply & { readonly errorCode?: unknown; readonly code?: unknown };
  return !!(error?.detail || error?.code || errorCode || code) || plainStatus.includes(reply.httpStatus);
}
