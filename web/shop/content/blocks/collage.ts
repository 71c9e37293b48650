import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LibIconComponent } from '#web/core/controls/icon';
import { listOf } from '../pages/page';
import { BlockHeadingComponent } from '../parts/block-heading';
import { LinkDirective } from '../parts/link';
import { MediaComponent } from '../parts/media';
import { colourOf } from '../values/colours';
import { nameOf } from '../values/image-address';
import { olderHeading, type OlderRecord, olderTiles } from './older-records';

/** Pictures of any shape in three columns, each leading somewhere. */
@Component({
  selector: 'app-gallery-1-4-collagev1',
  imports: [BlockHeadingComponent, LibIconComponent, LinkDirective, MediaComponent, TranslatePipe],
  templateUrl: './collage.html',
  styleUrl: './collage.css',
})
export class Gallery14Collagev1Component {
  readonly componentData = input.required<OlderRecord>();
  readonly priority = input(false);

  protected readonly nameOf = nameOf;
  protected readonly ground = computed(() => colourOf(this.componentData().blockBg));
  protected readonly heading = computed(() => olderHeading(this.componentData()));
  protected readonly pictures = computed(() =>
    olderTiles(this.componentData()).flatMap(({ photos }) => listOf(photos).slice(0, 1)),
  );
}
