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
import { type Material, productOptions } from '#web/api/options';
import { PriceService } from '#web/api/price-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import type { ProjectContext } from '#web/document/context';
import { pricedChoice } from '#web/document/priced-choice';
import { chosenOption, isTurned, offeredOptions } from '#web/document/product-rules';
import type { Project } from '#web/document/project';
import { optionSource } from '#web/photos/pictures/addresses';
import type { Pictures } from '#web/photos/pictures/pictures';
import { InPageView } from './in-page/in-page-view';
import { ModelView } from './model/model-view';
import { PosePanel } from './model/pose-panel';
import { modelLook, type PreviewKind, previewKinds } from './preview-settings';

export type Chosen = Partial<Record<Material, string>>;

/**
 * Preview of a finished product that isn't leafed through, either as a 3D model that can be turned or in a photograph.
 * It floats over an editor, or fills its container.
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
  /** Index of the page that the photograph shows, and at which the model is open. */
  readonly page = input(0);
  /** False if the model is shown elsewhere. */
  readonly has3d = input(true);
  /** The model that can't be loaded or drawn. */
  private readonly failedModel = signal('');
  /** Whether the preview fills its container. It can't be moved or closed then. */
  readonly isFixed = input(false);
  readonly isBig = model(false);
  readonly closed = output<void>();
  /** Options that the customer can choose here. */
  readonly choices = input<readonly Material[]>(['paper']);
  /** Emits the code of the material that the customer chooses. */
  readonly optionChosen = output<Chosen>();

  protected readonly kinds = computed(() =>
    previewKinds(this.context().product).filter(
      (kind) => kind === '2d' || (this.has3d() && this.failedModel() !== this.modelName()),
    ),
  );
  protected readonly kind = linkedSignal<PreviewKind>(() => this.kinds()[0] ?? '2d');
  protected readonly options = computed(() => {
    const { product } = this.context();
    return this.choices()
      .map((kind) => ({
        kind,
        all: offeredOptions(product, kind),
        chosen: chosenOption(product, this.project(), kind),
      }))
      .filter(({ all }) => all.length > 1);
  });
  private readonly prices = inject(PriceService);
  /** Price differences by the code of the option, once the menu was opened. */
  protected readonly differences = signal<ReadonlyMap<string, string>>(new Map());
  protected readonly modelName = computed(() => {
    const { product } = this.context();
    return product.productCode + (isTurned(this.project(), product) ? '_rotated' : '');
  });
  protected readonly isWhole = computed(() => this.isFixed() || this.isBig());
  /** How far the customer has moved the preview. */
  protected readonly offset = signal({ x: 0, y: 0 });

  protected readonly isDesigner = inject(UserSessionService).user()?.isDesigner === 'Yes';
  private readonly model3d = viewChild(ModelView);
  protected readonly scene = computed(() => this.model3d()?.scene());
  protected readonly isTurning = linkedSignal(() => this.scene()?.turnsByItself ?? false);

  protected readonly photographed = linkedSignal(() => this.page());
  /** Over an editor, the photograph always shows the page that the customer is editing. */
  protected readonly canTurn = computed(() =>
    this.kind() === '3d'
      ? (this.scene()?.movement ?? 'none') !== 'none'
      : this.isFixed() && this.project().pages.length > 1,
  );

  /** Background colour of the model, which continues below its tools. */
  protected readonly ground = computed(() => {
    const { envColor } = modelLook(this.context().product);
    return this.kind() === '3d' && envColor ? `color(srgb ${envColor.slice(0, 3).join(' ')})` : undefined;
  });

  protected readonly other = computed(() => this.kinds().find((kind) => kind !== this.kind()));

  protected picture(kind: Material, code: string): string {
    return this.pictures().address(optionSource(this.context().product.productCode, kind, code), 0);
  }

  /** Loads what each option costs more or less than the chosen one. */
  protected async comparePrices(): Promise<void> {
    const { product } = this.context();
    const options = this.options().flatMap(({ kind, all }) => all.map(({ code }) => ({ kind, code })));
    const differences = await this.prices.optionDifferences(
      product.productCode,
      pricedChoice(this.project(), this.context()),
      options.map(({ kind, code }) => ({ [productOptions[kind].code]: code })),
    );
    this.differences.set(new Map(differences.map((price, index) => [options[index]!.code, price])));
  }

  protected choose(kind: Material, code: string): void {
    this.optionChosen.emit({ [kind]: code });
  }

  protected goWithout3d(): void {
    this.failedModel.set(this.modelName());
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
   * Returns a picture of the model for lists and the cart, as a PNG in Base64. Returns undefined until the model is
   * loaded, and for photographs: the page itself says more than the part of it that a photograph shows.
   */
  snapshot(): string | undefined {
    return this.scene()?.picture(PICTURE_SIDE).split(',')[1];
  }
}

/** Side length, in pixels, of the picture that is stored with a project. */
const PICTURE_SIDE = 900;
