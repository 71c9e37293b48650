/*
 * Turns a record of the older content into pictures for the template: `olderTiles` picks and
 * converts the tiles, while the heading and the background come from the same record. All of it is
 * derived with `computed`, so a new record refreshes the whole block.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { asList } from '../pages/page';
import { BlockHeading } from '../parts/block-heading';
import { Link } from '../parts/link';
import { Media } from '../parts/media';
import { colourOf } from '../values/colours';
import { accessibleNameOf } from '../values/image-address';
import { olderHeading, type OlderRecord, olderTiles } from './older-records';

/** Linked pictures of any shape in three columns. */
@Component({
  selector: 'app-gallery-1-4-collagev1',
  imports: [BlockHeading, Icon, Link, Media, TranslatePipe],
  templateUrl: './collage.html',
  styleUrl: './collage.css',
})
export class Collage {
  readonly componentData = input.required<OlderRecord>();
  readonly priority = input(false);

  protected readonly nameOf = accessibleNameOf;
  protected readonly ground = computed(() => colourOf(this.componentData().blockBg));
  protected readonly heading = computed(() => olderHeading(this.componentData()));
  /**
   * Takes the first picture of each tile and drops the tiles that have none. Three tiles, one of
   * them without an image address, therefore give two pictures.
   */
  protected readonly pictures = computed(() =>
    olderTiles(this.componentData()).flatMap(({ photos }) => asList(photos).slice(0, 1)),
  );
}
