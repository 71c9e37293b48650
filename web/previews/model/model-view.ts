import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import type { ProjectContext } from '#web/document/context';
import { optionOf } from '#web/document/product-rules';
import type { Project } from '#web/document/project';
import type { Pictures } from '#web/photos/pictures/pictures';
import { isTransparent, modelLook, paperSurface } from '../preview-settings';
import { PageTextures } from './page-textures';
import type { ProductScene } from './product-scene';

/** A product in 3D that shows the current state of the project's pages. */
@Component({
  selector: 'app-model-view',
  template: `
    <canvas #surface tabindex="0" role="img" [attr.aria-label]="context().product.name"></canvas>
    @if (!isShown()) {
      <span class="spinner-border" role="status"></span>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: grid;
      place-items: center;
      min-height: 0;
    }
    canvas {
      position: absolute;
      inset: 0;
      width: 100%;
      height: 100%;
      outline: 0;
      cursor: grab;
      touch-action: none;
    }
    canvas:active {
      cursor: grabbing;
    }
    canvas:has(+ .spinner-border) {
      visibility: hidden;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ModelView {
  /** Name of the model's file. */
  readonly name = input.required<string>();
  readonly project = input.required<Project>();
  readonly context = input.required<ProjectContext>();
  readonly pictures = input.required<Pictures>();
  /** Index of the page that the customer is editing, at which the model opens. */
  readonly page = input(0);
  /** Emits if the product has no model, or if 3D isn't possible in this window. */
  readonly failed = output<void>();
  readonly scene = signal<ProductScene | undefined>(undefined);
  /** Whether the first page is visible on the model. */
  protected readonly isShown = signal(false);
  /** Number of times that another page was opened. Each time, its neighbours are drawn. */
  private readonly turned = signal(0);
  private readonly surface = viewChild.required<ElementRef<HTMLCanvasElement>>('surface');
  private readonly look = computed(() => modelLook(this.context().product));
  private readonly paper = computed(() =>
    paperSurface(optionOf(this.context().product.papers, this.project().paper), this.look()),
  );
  private readonly closed = new AbortController();

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.closed.abort();
      this.scene()?.dispose();
    });
    let textures: PageTextures | undefined;
    let drawn: Project | undefined;
    effect((onCleanup) => {
      const [project, context] = [this.project(), this.context()];
      const scene = this.scene();
      this.turned();
      const newer = new AbortController();
      const isFirst = !textures;
      const drawings = (textures ??= new PageTextures(this.pictures()));
      // The first page is drawn while the engine and the model are still loading.
      if (isFirst) return untracked(() => void this.open(drawings));
      // The other pages wait until the first one is visible.
      if (!scene || !this.isShown()) return;
      const pause = setTimeout(
        () => void this.dress(scene, drawings, { project, context }, newer.signal),
        drawn && drawn !== project ? PAUSE_MS : 0,
      );
      drawn = project;
      onCleanup(() => {
        clearTimeout(pause);
        newer.abort();
      });
    });
    effect(() => this.scene()?.wear(this.paper()));
    effect(() => {
      const page = this.page();
      if (this.isShown()) untracked(() => this.scene()?.show(page));
    });
  }

  private async open(textures: PageTextures): Promise<void> {
    const { signal } = this.closed;
    const [project, context, page] = [this.project(), this.context(), this.page()];
    const { product } = context;
    const folder = this.pictures().address({ kind: 'preview', name: '' }, 0);
    const draw = (place: number) => textures.draw(place, project, context, signal);
    const first = draw(page);
    try {
      const [{ ProductScene }, file] = await Promise.all([
        import('./product-scene'),
        loadFile(`${folder}${this.name()}.glb`, signal),
      ]);
      signal.throwIfAborted();
      const scene = await ProductScene.open(
        this.surface().nativeElement,
        {
          file,
          folder,
          look: this.look(),
          isClear: isTransparent(product),
          kind: product.preview,
          pages: project.pages.length,
          page,
          turned: () => this.turned.update((times) => times + 1),
        },
        signal,
      );
      const drawing = await (scene.page === page ? first : draw(scene.page));
      if (signal.aborted) return scene.dispose();
      if (drawing) scene.showPage(scene.page, drawing);
      this.scene.set(scene);
      scene.wear(this.paper());
      await scene.shown();
      this.isShown.set(true);
    } catch (error) {
      if (signal.aborted) return;
      console.warn('The product has no 3D preview.', error);
      this.failed.emit();
    }
  }

  private async dress(
    scene: ProductScene,
    textures: PageTextures,
    { project, context }: { project: Project; context: ProjectContext },
    signal: AbortSignal,
  ): Promise<void> {
    for (const place of scene.pages) {
      if (!scene.hasPage(place)) textures.forget(place);
      const drawing = await textures.draw(place, project, context, signal);
      if (signal.aborted || this.closed.signal.aborted) return;
      if (drawing) scene.showPage(place, drawing);
    }
  }
}

async function loadFile(address: string, signal: AbortSignal): Promise<Uint8Array> {
  const reply = await fetch(address, { signal });
  if (!reply.ok) throw new Error(`${reply.status} ${address}`);
  return new Uint8Array(await reply.arrayBuffer());
}

/** While the customer types or drags, the model waits for the first pause. */
const PAUSE_MS = 250;
