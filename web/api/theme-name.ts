import { computed, effect, inject, type Signal, signal } from '@angular/core';
import { DataService } from './data-service';

interface Themed {
  readonly productCode: string;
  readonly idpageGroupCode: string;
  readonly themeId?: string;
}

/** Name of the project's theme. Empty if there is none, and until the shop has answered. */
export function themeName(project: () => Themed): Signal<string> {
  const shop = inject(DataService);
  const name = signal('');
  // Most changes of a project leave its theme as it is.
  const themed = computed(project, {
    equal: (one, other) => one.themeId === other.themeId && one.productCode === other.productCode,
  });
  effect((onCleanup) => {
    const { productCode, idpageGroupCode, themeId } = themed();
    let isLatest = true;
    onCleanup(() => (isLatest = false));
    name.set('');
    if (!themeId) return;
    void shop.getCategorisedThemes({ productCode, idpageGroupCode, catId: '', isDefault: 'No' }).then((reply) => {
      if (isLatest && reply.success) name.set(reply.data.find(({ id }) => id === themeId)?.name ?? '');
    });
  });
  return name;
}
