import { inject, Injectable, type Signal, signal } from '@angular/core';
import { ContentService } from '#web/shop/content/pages/content-service';

type Labels = Readonly<Record<string, string>>;

/** Words of one category, which the content server keeps as a page of their own: `label1` to `label11`. */
@Injectable({ providedIn: 'root' })
export class CategoryLabels {
  private readonly content = inject(ContentService);
  private readonly known = new Map<string, Signal<Labels>>();

  /** The words of a category; empty until they have come, and where there are none. */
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
