import { CdkDrag, CdkDragHandle } from '@angular/cdk/drag-drop';
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import type { ProjectContext } from '#web/document/context';
import { isTurned, optionOf } from '#web/document/product-rules';
import type { Project } from '#web/document/project';
import { optionSource } from '#web/photos/pictures/addresses';
import type { Pictures } from '#web/photos/pictures/pictures';
import { InPageView } from './in-page/in-page-view';
import { ModelView } from './model/model-view';
import { PosePanel } from './model/pose-panel';
import { modelLook, type PreviewKind, previewKinds } from './preview-settings';

type Choice = 'paper' | 'envelope';
export type Chosen = Partial<Record<Choice, string>>;

/**
 * A product that isn't leafed through, as it will be: in 3D to be turned in the hand, or in a photograph. It floats over
 * an editor, or fills the place that it is given.
 */
@Component({
  selector: 'app-product-preview',
  imports: [
    CdkDrag,
    CdkDragHandle,
    IconButton,
    InPageView,
    Icon,
    ModelView,
    NgbDropdownModule,
    NgTemplateOutlet,
    PosePanel,
    TranslatePipe,
  ],
  templateUrl: './product-preview.html',
  styleUrl: './product-preview.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductPreview {
  readonly project = input.required<Project>();
  readonly context = input.required<ProjectContext>();
  readonly pictures = input.required<Pictures>();
  /** The page that a photograph shows, and at which a model is open. */
  readonly page = input(0);
  /** The model begins with the page that is open. */
  readonly isInSets = input(false);
  /** Without a model where it can't be drawn, or is shown elsewhere. */
  readonly has3d = model(true);
  /** Fills its place: it can neither be moved nor closed. */
  readonly isFixed = input(false);
  readonly isBig = model(false);
  readonly closed = output<void>();
  /** What can be chosen here. */
  readonly choices = input<readonly Choice[]>(['paper']);
  /** The code of another paper or envelope. */
  readonly optionChosen = output<Chosen>();

  protected readonly kinds = computed(() =>
    previewKinds(this.context().product).filter((kind) => kind === '2d' || this.has3d()),
  );
  protected readonly kind = linkedSignal<PreviewKind>(() => this.kinds()[0] ?? '2d');
  protected readonly options = computed(() => {
    const { papers, envelopes } = this.context().product;
    const project = this.project();
    return this.choices()
      .map((kind) => ({ kind, all: kind === 'paper' ? papers : envelopes }))
      .filter(({ all }) => all.length > 1)
      .map(({ kind, all }) => ({ kind, all, chosen: optionOf(all, project[kind]) }));
  });
  protected readonly isTurned = computed(() => isTurned(this.project(), this.context().product));
  protected readonly isWhole = computed(() => this.isFixed() || this.isBig());
  /** How far the window was moved from its place. */
  protected readonly offset = signal({ x: 0, y: 0 });

  protected readonly isDesigner = inject(UserSessionService).user()?.isDesigner === 'Yes';
  private readonly model3d = viewChild(ModelView);
  protected readonly scene = computed(() => this.model3d()?.scene());
  protected readonly isTurning = linkedSignal(() => this.scene()?.turnsByItself ?? false);

  protected readonly photographed = linkedSignal(() => this.page());
  /** Over an editor, the photograph stays with the page at which the customer is. */
  protected readonly canTurn = computed(() =>
    this.kind() === '3d'
      ? (this.scene()?.movement ?? 'none') !== 'none'
      : this.isFixed() && this.project().pages.length > 1,
  );

  /** What a model stands on goes on below its tools. */
  protected readonly ground = computed(() => {
    const { envColor } = modelLook(this.context().product);
    return this.kind() === '3d' && envColor ? `color(srgb ${envColor.slice(0, 3).join(' ')})` : undefined;
  });

  protected readonly other = computed(() => this.kinds().find((kind) => kind !== this.kind()));

  protected picture(kind: Choice, code: string): string {
    return this.pictures().address(optionSource(this.context().product.productCode, kind, code), 0);
  }

  protected choose(kind: Choice, code: string): void {
    this.optionChosen.emit({ [kind]: code });
  }

  protected goWithout3d(): void {
    this.has3d.set(false);
  }

  protected turn(way: 1 | -1): void {
    const { length } = this.project().pages;
    if (this.kind() === '3d') this.scene()?.move(way);
    else this.photographed.update((page) => (page + way + length) % length);
  }

  protected toggleTurning(): void {
    const scene = this.scene();
    if (!scene) return;
    scene.turnsByItself = !scene.turnsByItself;
    this.isTurning.set(scene.turnsByItself);
  }

  /**
   * The model, for lists and the cart: PNG in Base64. Nothing while it isn't there yet, and of a photograph: the part of
   * a page that shows in it says less than the page.
   */
  snapshot(): string | undefined {
    return this.scene()?.picture(PICTURE_SIDE).split(',')[1];
  }
}

/** Of the picture that is stored with a project, in pixels. */
const PICTURE_SIDE = 900;
