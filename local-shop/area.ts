import type { Fields, Json } from './fields';
import type { Database } from './storage/database';
import type { DataFiles } from './storage/files';

/**
 * The operations of one area of the backend, by path. The server checks the form of a request and its token before it
 * calls `handle`.
 *
 * A returned record is sent with `success: true`, unless it has its own `success`; a string is sent as plain text. To
 * reject a request, throw a `Refusal`, which also rolls back the database writes of `handle`. An `async` handler has to
 * group its writes itself, with `database.transaction` after its last `await`.
 */
export type Area = Readonly<Record<string, Operation>>;

export type Operation = (
  | { readonly token: 'user'; readonly handle: Handler<UserRequest> }
  /**
   * `default`: can be called without signing in. `either`: the same, but the handler takes a signed-in customer into
   * account.
   */
  | { readonly token: 'default' | 'either' | 'lookup'; readonly handle: Handler<Request> }
) & {
  /**
   * Set if repeating the operation would create duplicates or fail. A client that repeats the request because the
   * answer got lost receives the first answer again.
   */
  readonly isOnce?: true;
};

type Handler<Asked> = (request: Asked, shop: Shop) => Reply | Promise<Reply>;
export type Reply = Json | string;

export interface Request {
  /** The request's `data`. Empty if `data` is a list. */
  readonly data: Fields;
  /** The entries of `data` if it is a list. */
  readonly list: readonly Fields[];
  /** The whole request body, for the few fields beside `data`. */
  readonly envelope: Fields;
  readonly files: readonly SentFile[];
  /** The edition that sent the request, and the language in lower case. */
  readonly oemCode: string;
  readonly language: string;
  /** The unchanged `authorization` header. */
  readonly token: string;
  /** The customer, if the token belongs to one. */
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

/** A customer or guest. Requests and replies call the `id` `userNumber`. */
export interface User {
  readonly id: string;
  readonly kind: 'Guest' | 'Nonverified' | 'Normal';
  /** In lower case. Empty for a guest who hasn't entered an address. */
  readonly email: string;
  readonly oemCode: string;
  /** Set for a phone that was connected by the photo picker's code: it may only upload photos to this album. */
  readonly uploadsOnlyTo?: string;
}

/** The running shop, as operations and tests see it. */
export interface Shop {
  /** The shop's address, such as "http://127.0.0.1:40123". */
  readonly url: string;
  /** Address of the program's pages, which differs at each start. Empty until the program has started. */
  program: string;
  readonly database: Database;
  /** Documents and pictures of customers. */
  readonly files: DataFiles;
  readonly now: () => Date;
  /** The last language that each customer's requests named. Used for requests without a language. */
  readonly languages: Map<string, string>;
  /** Comma-separated payment methods, in the order in which the shop offers them. */
  readonly paymentOptions: string;
  close(): Promise<void>;
}
