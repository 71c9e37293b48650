import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import type { CategoryNode, CategoryProduct } from '#web/api/records/files';
import { Control, Field } from '#web/core/controls/field';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { type ChoiceBelow, shortCuts } from '../category-tree';
import type { Level } from './product-selector-store';

/** A row of choices. Shown as a list in narrow windows, or if the shop wants one. */
@Component({
  selector: 'app-level-chooser',
  imports: [Control, Field],
  templateUrl: './level-chooser.html',
  styleUrl: './level-chooser.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LevelChooser {
  readonly level = input.required<Level>();
  /** Distinguishes this row from others on the page. */
  readonly name = input.required<string>();
  /** Always shows a list, with the title inside the field. */
  readonly isList = input(false);
  readonly category = output<CategoryNode>();
  readonly product = output<CategoryProduct>();
  readonly below = output<ChoiceBelow>();

  protected readonly nameOf = ({ choice }: ChoiceBelow): string => words(choice.online_title);

  protected readonly options = computed(() => {
    const { nodes, products, chosen } = this.level();
    const { RESOURCE_URL_AMAZON, RESOURCE_URL_AMAZON_LAMDA, FIT_IN_200, AMAZON_MOBILEIMAGE_FOLDER_PATH } =
      EnvironmentConfig;
    const folder = RESOURCE_URL_AMAZON + AMAZON_MOBILEIMAGE_FOLDER_PATH;
    const small = `${RESOURCE_URL_AMAZON_LAMDA}${FIT_IN_200}filters:format(webp)/${AMAZON_MOBILEIMAGE_FOLDER_PATH}`;
    return [
      ...nodes.map((node) => ({
        label: words(node.onlineTitle || node.labelText),
        picture: node.thumb_image && folder + (node === chosen ? activePicture(node.thumb_image) : node.thumb_image),
        isChosen: node === chosen,
        // The next row already shows the choices below the selected category.
        below: node === chosen ? [] : shortCuts(node),
        choose: () => this.category.emit(node),
      })),
      ...products.map((product) => ({
        label: words(product.online_title),
        // Product pictures are large photos, so a smaller version is loaded.
        picture: product.thumb_image && small + product.thumb_image,
        isChosen: product === chosen,
        below: [],
        choose: () => this.product.emit(product),
      })),
    ];
  });
  /** Index of the selected option. */
  protected readonly chosen = computed(() => `${this.options().findIndex(({ isChosen }) => isChosen)}`);
}

/** The shop writes line breaks as two characters. */
const words = (title: string) => title.replace(/\\n/g, '\n');

const activePicture = (name: string) => name.replace(/(\.[^.]*)$/, '_active$1');
