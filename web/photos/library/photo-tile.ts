import { booleanAttribute, ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import type { PhotoRecord } from '#web/document/photo-record';
import { PhotoThumb } from './photo-thumb';

/** A photo of the library with its name, to be ticked. Where photos are looked after, it has its own heart as well. */
@Component({
  selector: 'app-photo-tile',
  imports: [Hint, Icon, PhotoThumb, TranslatePipe],
  templateUrl: './photo-tile.html',
  styleUrl: './photo-tile.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoTile {
  /** Missing until it is loaded: its place is there already. */
  readonly photo = input.required<PhotoRecord | undefined>();
  /** The photo didn't come when it was asked for. */
  readonly isMissing = input(false);
  readonly number = input.required<number>();
  readonly isSelected = input(false);
  /** Name and heart lie on the photo, in place of the caption below it. */
  readonly isOpen = input(false, { transform: booleanAttribute });
  /** Without a heart: somebody else's photo, or one that can't be marked here. */
  readonly hasHeart = input(true);
  readonly canRename = input(false);
  /** A double click shows it large; so does a button of its own. */
  readonly opensLarge = input(false, { transform: booleanAttribute });
  /** Put aside for a product; a number is its place there. */
  readonly kept = input<boolean | number>(false);
  readonly favourite = output();
  readonly renamed = output();
  readonly looked = output();
}
