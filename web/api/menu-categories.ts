import { inject, resource, type Signal } from '@angular/core';
import { DataService } from './data-service';
import { reloadWhenBack } from './mend-when-back';
import type { MenuCategory } from './records/files';

/** The categories of the shop's menu. Undefined until the shop has answered. Ends with the calling component. */
export function menuCategories(): Signal<readonly MenuCategory[] | undefined> {
  const shop = inject(DataService);
  const menu = resource({
    loader: async () => {
      const reply = await shop.loadHeaderMenu();
      return reply.success ? reply.data : undefined;
    },
  });
  return reloadWhenBack(menu).value;
}

/** The categories that the menu shows. */
export const shownInMenu = (menu: readonly MenuCategory[] = []): readonly MenuCategory[] =>
  menu.filter(({ isMenu }) => isMenu === 'Yes');
