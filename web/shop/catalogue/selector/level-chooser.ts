import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import type { CategoryNode, CategoryProduct } from '#web/api/records/files';
import { Control, Field } from '#web/core/controls/field';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { type ChoiceBelow, shortCuts } from '../category-tree';
import type { Level } from './product-selector-store';

/** One row of choices, or a list where the shop wants one and in narrow windows. */
@Component({
  selector: 'app-level-chooser',
  imports: [Control, Field],
  templateUrl: './level-chooser.html',
  styleUrl: './level-chooser.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LevelChooser {
  readonly level = input.required<Level>();
  /** Tells the rows of the page apart. */
  readonly name = input.required<string>();
  /** Only as a list, with its title inside. */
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
        // The choices below the chosen one are the next row.
        below: node === chosen ? [] : shortCuts(node),
        choose: () => this.category.emit(node),
      })),
      ...products.map((product) => ({
        label: words(product.online_title),
        // A photograph, and larger than it is shown here.
        picture: product.thumb_image && small + product.thumb_image,
        isChosen: product === chosen,
        below: [],
        choose: () => this.product.emit(product),
      })),
    ];
  });
  /** Place of the chosen entry in the list. */
  protected readonly chosen = computed(() => `${this.options().findIndex(({ isChosen }) => isChosen)}`);
}

/** The shop writes line breaks as two characters. */
const words = (title: string) => title.replace(/\\n/g, '\n');

const activePicture = (name: string) => name.replace(/(\.[^.]*)$/, '_active$1');
