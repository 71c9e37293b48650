import { booleanAttribute, ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import type { PhotoRecord } from '#web/document/photo-record';
import { PhotoThumb } from './photo-thumb';

/** A photo of the library with its name, which can be ticked. With `isOpen` it also has a heart for favourites. */
@Component({
  selector: 'app-photo-tile',
  imports: [Hint, Icon, PhotoThumb, TranslatePipe],
  templateUrl: './photo-tile.html',
  styleUrl: './photo-tile.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoTile {
  /** Undefined until the photo is loaded. The tile takes its place before that. */
  readonly photo = input.required<PhotoRecord | undefined>();
  /** The photo couldn't be loaded. */
  readonly isMissing = input(false);
  readonly number = input.required<number>();
  readonly isSelected = input(false);
  /** Shows the name and the heart on the photo, instead of a caption below it. */
  readonly isOpen = input(false, { transform: booleanAttribute });
  /** False for photos of other people, and where photos can't be marked as favourites. */
  readonly hasHeart = input(true);
  readonly canRename = input(false);
  /** Adds a button that shows the photo large. A double click does the same. */
  readonly opensLarge = input(false, { transform: booleanAttribute });
  /** Whether the photo is set aside for a product. A number is its position there. */
  readonly kept = input<boolean | number>(false);
  readonly favourite = output();
  readonly renamed = output();
  readonly looked = output();
}
