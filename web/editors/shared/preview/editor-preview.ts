/*
 * Shows the pages that belong together with the open page as a product preview, and follows the
 * project and the open page through computed signals. While it exists, it also lends the session a
 * function that takes a picture of the product. Options chosen in the preview go back into the
 * project.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, input, viewChild } from '@angular/core';
import { materials } from '#web/api/options';
import { pagesTogether } from '#web/document/card-pages';
import { type Chosen, ProductPreview } from '#web/previews/product-preview';
import { ProjectSession } from '../project-session';
import { chooseMaterial } from './open-preview';

/** The finished product of the open project, shown beside the page. */
@Component({
  selector: 'app-editor-preview',
  imports: [ProductPreview],
  template: `
    <app-product-preview
      [project]="shown()"
      [context]="session.context()"
      [pictures]="session.pictures"
      [page]="together().page"
      [has3d]="has3d()"
      [choices]="materials"
      (optionChosen)="choose($event)"
      (closed)="session.view.hasPreview.set(false)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditorPreview {
  /** False if the editor shows the 3D model in a dialog of its own. */
  readonly has3d = input(true);
  protected readonly materials = materials;
  protected readonly session = inject(ProjectSession);
  private readonly preview = viewChild.required(ProductPreview);
  /**
   * If the open page isn't found, `findIndex` gives -1, which becomes 0, so the first page is
   * used.
   */
  protected readonly together = computed(() => {
    const { editor, product, view } = this.session;
    const project = editor.project();
    const open = project.pages.findIndex(({ id }) => id === view.page());
    return pagesTogether(project, product(), Math.max(0, open));
  });
  protected readonly shown = computed(() => ({ ...this.session.editor.project(), pages: this.together().pages }));

  constructor() {
    const { session } = this;
    // Reads `preview` only when called, because a required view child throws before the view has
    // been created.
    session.productPicture = () => this.preview().snapshot();
    // Withdraws the function, so that the session doesn't call into a destroyed view.
    inject(DestroyRef).onDestroy(() => (session.productPicture = undefined));
  }

  protected choose(option: Chosen): void {
    chooseMaterial(this.session, option);
  }
}
