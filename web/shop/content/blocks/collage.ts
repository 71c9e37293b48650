import { Component, computed, input } from '@angular/core';
import { LibIconComponent } from '#web/core/controls/icon';
import { colourOf } from '../values/colours';
import { type TextDocument, textOfDocument } from '../values/document-text';
import { listOf } from '../pages/page';
import { BlockHeadingComponent, type HeadedRecord } from '../parts/block-heading';
import { LinkDirective } from '../parts/link';
import { MediaComponent } from '../parts/media';

interface CollageRecord {
  /** Colours here are digits and a name: "f3f4f6_Grey". */
  blockBg?: string;
  blockTx?: string;
  imageBoxSectionTitleRich?: TextDocument;
  imageBoxSectionTitle?: TextDocument;
  imageBoxes?: readonly { fields?: CollageTile }[];
}

interface CollageTile {
  image?: { fields?: { title?: string; description?: string; file?: { url?: string } } };
  imageLinkUrl?: string;
}

/** Pictures of any shape in three columns, each leading somewhere. */
@Component({
  selector: 'app-gallery-1-4-collagev1',
  imports: [BlockHeadingComponent, LibIconComponent, LinkDirective, MediaComponent],
  templateUrl: './collage.html',
  styleUrl: './collage.css',
})
export class Gallery14Collagev1Component {
  readonly componentData = input.required<CollageRecord>();
  readonly priority = input(false);

  protected readonly ground = computed(() => colourOf(this.componentData().blockBg));
  protected readonly heading = computed<HeadedRecord>(() => {
    const { imageBoxSectionTitleRich, imageBoxSectionTitle, blockTx } = this.componentData();
    return {
      component_title_text: textOfDocument(imageBoxSectionTitleRich),
      component_subtitle_text: textOfDocument(imageBoxSectionTitle),
      subtitle_color: { hex_code: blockTx },
    };
  });
  protected readonly pictures = computed(() =>
    listOf(this.componentData().imageBoxes).flatMap(({ fields }) => {
      const { file, title, description } = fields?.image?.fields ?? {};
      const media = { url: file?.url, title, alternativeText: description };
      return media.url ? [{ media, link: fields?.imageLinkUrl?.trim() }] : [];
    }),
  );
}
