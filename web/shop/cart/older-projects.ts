import { inject, Injectable, Injector } from '@angular/core';
import { DataService } from '#web/api/data-service';
import type { CartItem } from '#web/api/records/cart';
import type { AsShown } from '#web/projects/store-as-shown';

/** Replaces the albums of a cart line with copies. */
type Replace = (item: CartItem, copies: ReadonlyMap<string, string>) => Promise<boolean>;

/**
 * Handles projects in the cart that an older program has stored, or that were stored for another product. The shop
 * prints the stored version, which may differ from what is shown.
 */
@Injectable({ providedIn: 'root' })
export class OlderProjects {
  private readonly shop = inject(DataService);
  private readonly injector = inject(Injector);
  /** Codes of albums whose stored version can be printed. */
  private readonly settled = new Set<string>();
  /**
   * Codes of albums that are copies made by this class. They aren't copied again, because the shop would refuse changes
   * to the next copy, too.
   */
  private readonly copies = new Set<string>();

  /** Finds the lines with such projects by their documents. */
  async among(items: readonly CartItem[], documents: ReadonlyMap<string, string>): Promise<readonly CartItem[]> {
    const open = items.filter(({ albumCode }) => documents.get(albumCode) && !this.settled.has(albumCode));
    if (!open.length) return open;
    const { mayDiffer } = await import('#web/projects/may-differ');
    const differ = await Promise.all(open.map((item) => mayDiffer(this.shop, item, documents.get(item.albumCode)!)));
    open.forEach(({ albumCode }, index) => !differ[index] && this.settled.add(albumCode));
    return open.filter((_, index) => differ[index]);
  }

  /**
   * Makes sure that a project is printed as it is shown. If it isn't and the shop accepts no changes to it, a copy
   * replaces it in the cart. Customers who can only order the projects of others can't make a copy: the outcome is
   * `lacking` if months would be missing.
   */
  async settle(item: CartItem, replace: Replace): Promise<AsShown> {
    const outcome = await this.store(item);
    if (outcome === 'stored' || outcome === 'kept') this.settled.add(item.albumCode);
    if (outcome !== 'lacking' && outcome !== 'worded') return outcome;
    // The copy is still an older project itself, until the cart is checked again.
    if (!this.copies.has(item.albumCode) && (await this.copy(item, replace))) return 'stored';
    return outcome === 'lacking' ? outcome : 'kept';
  }

  /** Stores a project as its line shows it. The projects of others keep their own options. */
  store(item: CartItem): Promise<AsShown> {
    return (
      import('#web/projects/store-as-shown')
        .then(({ storeAsShown }) => storeAsShown(this.injector, item, item))
        // The connection may fail while this part of the program is loading.
        .catch(() => 'unanswered' as const)
    );
  }

  private async copy(item: CartItem, replace: Replace): Promise<boolean> {
    const { copyStored } = await import('#web/projects/copy-stored');
    const copy = await copyStored(this.shop, item, { projectName: item.projectName });
    if (copy.problem !== undefined) return false;
    for (const albumCode of copy.albums.values()) this.copies.add(albumCode);
    return replace(item, copy.albums);
  }
}
