import { inject, Injectable, Injector } from '@angular/core';
import { DataService } from '#web/api/data-service';
import type { CartItem } from '#web/api/records/cart';
import { isOlderDocument } from '#web/document/older-document';
import type { AsShown } from '#web/projects/store-as-shown';

/** Puts copies into the cart in place of a line's albums. */
type Replace = (item: CartItem, copies: ReadonlyMap<string, string>) => Promise<boolean>;

/** Projects in the cart that an older program has stored. The shop prints what it has, and that isn't what is shown. */
@Injectable({ providedIn: 'root' })
export class OlderProjects {
  private readonly shop = inject(DataService);
  private readonly injector = inject(Injector);
  /** Codes of albums that are printed as the shop has them now. */
  private readonly settled = new Set<string>();
  /** Codes of albums that were copied to be stored as they are shown. What the shop refuses of one, it refuses of the next. */
  private readonly copies = new Set<string>();

  /** The lines with such projects; nothing where the shop doesn't say what it has. */
  async among(items: readonly CartItem[]): Promise<readonly CartItem[] | undefined> {
    // Products without a design go by their own code.
    const asked = items.filter((item) => item.albumCode !== item.productCode && !this.settled.has(item.albumCode));
    const replies = await Promise.all(asked.map(({ albumCode }) => this.shop.getProjectXml({ albumCode })));
    if (replies.some((reply) => !reply.success && reply.reason !== 'refused')) return undefined;
    return asked.filter((item, index) => {
      const reply = replies[index]!;
      const isOlder = reply.success && isOlderDocument(reply.text);
      if (!isOlder) this.settled.add(item.albumCode);
      return isOlder;
    });
  }

  /**
   * Has a project printed as it is shown. Where it would be printed otherwise and the shop takes no changes of it, a copy
   * takes its place in the cart. Who may only order what others have made can't make one: without its months it is `lacking`
   * then.
   */
  async settle(item: CartItem, replace: Replace): Promise<AsShown> {
    const outcome = await import('#web/projects/store-as-shown')
      .then(({ storeAsShown }) => storeAsShown(this.injector, item))
      // The line may break before this part of the program is here.
      .catch(() => 'unanswered' as const);
    if (outcome === 'stored' || outcome === 'kept') this.settled.add(item.albumCode);
    if (outcome !== 'lacking' && outcome !== 'worded') return outcome;
    // The copy is an older project itself, until the cart is looked through once more.
    if (!this.copies.has(item.albumCode) && (await this.copy(item, replace))) return 'stored';
    return outcome === 'lacking' ? outcome : 'kept';
  }

  private async copy(item: CartItem, replace: Replace): Promise<boolean> {
    const { copyStored } = await import('#web/projects/copy-stored');
    const copy = await copyStored(this.shop, item, { projectName: item.projectName });
    if (copy.problem !== undefined) return false;
    for (const albumCode of copy.albums.values()) this.copies.add(albumCode);
    return replace(item, copy.albums);
  }
}
