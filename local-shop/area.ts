import type { Fields, Json } from './fields';
import type { Database } from './storage/database';
import type { DataFiles } from './storage/files';

/**
 * An area of the backend: its operations by path. The server has checked the form of the request and its token before
 * it calls one, so `handle` begins with what the operation itself is about.
 *
 * The reply goes out as it is, with `success` true unless it says otherwise; a text goes out as plain text. To turn a
 * request down, throw a `Refusal`: what `handle` wrote is taken back. Only an `async` one has to keep its writes together
 * itself, with `database.transaction` after its last `await`.
 */
export type Area = Readonly<Record<string, Operation>>;

export type Operation = (
  | { readonly token: 'user'; readonly handle: Handler<UserRequest> }
  /** `default`: asked before anyone signed in. `either`: the same, but a signed-in customer is known. */
  | { readonly token: 'default' | 'either' | 'lookup'; readonly handle: Handler<Request> }
) & {
  /** Twice, it would make two of something, or fail: who asks again because the answer got lost gets that answer. */
  readonly isOnce?: true;
};

type Handler<Asked> = (request: Asked, shop: Shop) => Reply | Promise<Reply>;
export type Reply = Json | string;

export interface Request {
  /** The request's own record; of an operation whose data are a list, an empty one. */
  readonly data: Fields;
  /** The data of an operation that takes a list. */
  readonly list: readonly Fields[];
  /** The envelope, for the few fields that stand beside `data`. */
  readonly envelope: Fields;
  readonly files: readonly SentFile[];
  /** The edition that asks, and its language in lower case. */
  readonly oemCode: string;
  readonly language: string;
  /** As it came. */
  readonly token: string;
  /** Who asks, when the token is a customer's. */
  readonly user: User | undefined;
}

export interface UserRequest extends Request {
  readonly user: User;
}

export interface SentFile {
  readonly field: string;
  readonly name: string;
  readonly bytes: Buffer;
}

/** A customer, also one who is still a guest. `id` is the `userNumber` of the wire. */
export interface User {
  readonly id: string;
  readonly kind: 'Guest' | 'Nonverified' | 'Normal';
  /** Lower case; empty for a guest who has not named one. */
  readonly email: string;
  readonly oemCode: string;
  /** A phone that came by the picker's code: it may add photos to that album, and nothing else. */
  readonly uploadsOnlyTo?: string;
}

/** The running shop, as operations and tests see it. */
export interface Shop {
  /** Where it answers: "http://127.0.0.1:40123". */
  readonly url: string;
  /** Where the program shows its pages, which has another address at each start. Empty before that. */
  program: string;
  readonly database: Database;
  /** Documents and pictures of customers. */
  readonly files: DataFiles;
  readonly now: () => Date;
  /** By customer, the language of the request that named one last: not all of them do. */
  readonly languages: Map<string, string>;
  /** The ways to pay that the shop offers, in this order, joined by ",". */
  readonly paymentOptions: string;
  close(): Promise<void>;
}
