import { inject, Injectable, type Signal, signal } from '@angular/core';
import { ContentService } from '#web/shop/content/pages/content-service';

type Labels = Readonly<Record<string, string>>;

/**
 * Texts of the shop's categories. The content server stores those of each category as a page of its own, as `label1` to
 * `label11`.
 */
@Injectable({ providedIn: 'root' })
export class CategoryLabels {
  private readonly content = inject(ContentService);
  private readonly known = new Map<string, Signal<Labels>>();

  /** Returns the texts of a category. Empty until they are loaded, or if there are none. */
  of(categoryCode: string): Signal<Labels> {
    const known = this.known.get(categoryCode);
    if (known) return known;
    const labels = signal<Labels>({});
    this.known.set(categoryCode, labels);
    void this.content.fetchPage(`/category/${categoryCode}`).then((page) => {
      const { dynamicComponentLabels } = (page ?? {}) as { dynamicComponentLabels?: { fields?: Labels } };
      labels.set(dynamicComponentLabels?.fields ?? {});
    });
    return labels;
  }
}
