/*
 * Prepares a short text and the picture or film behind it. The values are computed from `block`,
 * the unwrapped record, apart from `design`. The picture is put together from the asset and two
 * fields of the block before `picturesOf` reads it.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { OneOrMany } from '../pages/page';
import { Link } from '../parts/link';
import { Media } from '../parts/media';
import { RichTextView } from '../parts/rich-text';
import { colourOf } from '../values/colours';
import { OlderButtons } from './buttons';
import {
  alignmentOf,
  type Asset,
  type Entry,
  fieldsOf,
  hasOlderText,
  hexToRgba,
  type OlderButton,
  type OlderText,
  picturesOf,
  olderTextOf,
} from './record';

interface FeatureRecord {
  design?: string;
  blockBg?: string;
  blockTx?: string;
  subHeroSectionHeader?: OlderText;
  subHeroTxtSubHeader?: string;
  subHeroBodyTxt?: OlderText;
  subHeroBodyCtas?: OneOrMany<Entry<OlderButton>>;
  blockBodyTxtBgImage?: Entry<Asset>;
  topSectionBg?: Entry<Asset>;
  bannerImageLinkUrl?: string;
  bodyTxtAlignment?: string;
  fullWidth?: boolean;
  dynamicHeight?: boolean;
  imageFitFill?: string;
}

/** A short text in the middle of a picture or film, on a card. With "Block-C-22-v1" it is on the picture itself. */
@Component({
  selector: 'app-block-c21-v1',
  imports: [Link, Media, OlderButtons, RichTextView, TranslatePipe],
  templateUrl: './feature.html',
  styleUrl: './feature.css',
})
export class OlderFeature {
  readonly componentData = input.required<FeatureRecord & { fields?: FeatureRecord }>();
  readonly priority = input(false);

  protected readonly textOf = olderTextOf;
  protected readonly hasText = hasOlderText;
  protected readonly block = computed(() => fieldsOf(this.componentData()));
  /**
   * Read from the outer record, not from `fields` as the other values are. It is empty, never
   * undefined, if the record has no design.
   */
  protected readonly design = computed(() => this.componentData().design ?? '');
  /**
   * Translucent, so that the picture shows through the card: `1a2b3c_Dark blue` becomes `rgba(26,
   * 43, 60, 0.7)`. A code that can't be read gives null, and so no colour.
   */
  protected readonly ground = computed(() => hexToRgba(this.block().blockBg, 0.7));
  protected readonly ink = computed(() => colourOf(this.block().blockTx));
  protected readonly alignment = computed(() => alignmentOf(this.block().bodyTxtAlignment));
  protected readonly picture = computed(() => {
    const { blockBodyTxtBgImage: asset, topSectionBg, bannerImageLinkUrl } = this.block();
    if (!asset) return undefined;
    const { fields } = asset;
    // The order decides which value wins. The link of the block comes first, so the asset's own
    // link replaces it, while the `topSectionBg` of the block comes last and replaces the asset's.
    // The result is undefined if the asset has no usable file.
    return picturesOf({ fields: { bannerImageLinkUrl, ...fields, ...(topSectionBg && { topSectionBg }) } }).at(0);
  });
}
