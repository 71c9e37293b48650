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
import { EnvironmentConfig } from '#web/core/edition/environment';
import { loadEditorTexts } from '#web/core/language/texts';
import type { ProjectContext } from '#web/document/context';
import { newProject } from '#web/document/new-project';
import type { Project } from '#web/document/project';
import { readProduct } from '#web/document/read-product';
import { Pictures } from '#web/photos/pictures/pictures';
import { type Chosen, ProductPreview } from './product-preview';

/** A product's model by itself, with blank pages: to see how it is made and its papers. */
@Component({
  selector: 'app-threejs',
  imports: [ProductPreview],
  template: `
    @if (opened(); as opened) {
      <app-product-preview
        [project]="opened.project"
        [context]="opened.context"
        [pictures]="pictures"
        [isFixed]="true"
        (optionChosen)="choose($event)"
      />
    }
  `,
  styles: ':host { position: fixed; inset: 0; background: var(--ground) }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThreejsComponent {
  readonly productCode = input.required<string>();
  private readonly shop = inject(DataService);
  private readonly textsAreThere = loadEditorTexts();
  protected readonly pictures = new Pictures(EnvironmentConfig);
  protected readonly opened = signal<{ project: Project; context: ProjectContext } | undefined>(undefined);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.pictures.dispose());
    effect(() => {
      const productCode = this.productCode();
      untracked(() => void this.open(productCode));
    });
  }

  private async open(productCode: string): Promise<void> {
    this.opened.set(undefined);
    const [reply] = await Promise.all([this.shop.getEditorProductDetail({ productCode }), this.textsAreThere]);
    const detail = reply.success && reply.data[0];
    if (!detail || productCode !== this.productCode()) return;
    const context = { product: readProduct(detail), albumCode: '', newText: '', photo: () => undefined };
    this.opened.set({ project: newProject(context), context });
  }

  protected choose(option: Chosen): void {
    this.opened.update((opened) => opened && { ...opened, project: { ...opened.project, ...option } });
  }
}
