import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  effect,
  inject,
  input,
  signal,
  untracked,
} from '@angular/core';
import { DataService } from '#web/api/data-service';
import { NoPage } from '#web/core/controls/no-page';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { loadEditorTexts } from '#web/core/language/texts';
import type { ProjectContext } from '#web/document/context';
import { newProject } from '#web/document/new-project';
import type { Project } from '#web/document/project';
import { readProduct } from '#web/document/read-product';
import { Pictures } from '#web/photos/pictures/pictures';
import { type Chosen, ProductPreview } from './product-preview';

/** A product with blank pages, to see how it is made and which papers it has. */
@Component({
  selector: 'app-threejs',
  imports: [NoPage, ProductPreview],
  template: `
    @if (opened(); as opened) {
      <app-product-preview
        [project]="opened.project"
        [context]="opened.context"
        [pictures]="pictures"
        [isFixed]="true"
        (optionChosen)="choose($event)"
      />
    } @else if (lacks(); as lacks) {
      <app-no-page [isShopSilent]="lacks === 'answer'" [again]="again" />
    }
  `,
  styles: ':host { position: fixed; inset: 0; background: var(--ground) }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmptyProduct {
  readonly productCode = input.required<string>();
  private readonly shop = inject(DataService);
  private readonly textsAreThere = loadEditorTexts();
  protected readonly pictures = new Pictures(EnvironmentConfig);
  protected readonly opened = signal<{ project: Project; context: ProjectContext } | undefined>(undefined);

  protected readonly lacks = signal<'answer' | 'product' | undefined>(undefined);
  protected readonly again = () => this.open(this.productCode());

  constructor() {
    inject(DestroyRef).onDestroy(() => this.pictures.dispose());
    effect(() => {
      const productCode = this.productCode();
      untracked(() => void this.open(productCode));
    });
  }

  private async open(productCode: string): Promise<void> {
    this.opened.set(undefined);
    this.lacks.set(undefined);
    const [reply] = await Promise.all([this.shop.getEditorProductDetail({ productCode }), this.textsAreThere]);
    if (productCode !== this.productCode()) return;
    const detail = reply.success && reply.data[0];
    if (!detail) return this.lacks.set(reply.success ? 'product' : 'answer');
    const context = { product: readProduct(detail), albumCode: '', newText: '', photo: () => undefined };
    this.opened.set({ project: newProject(context), context });
  }

  protected choose(option: Chosen): void {
    this.opened.update((opened) => opened && { ...opened, project: { ...opened.project, ...option } });
  }
}
