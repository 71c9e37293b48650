/*
 * Prepares the content of an older cover for its template: the look, the colours and the pictures
 * or film. All of it is computed from `cover`, the unwrapped record, except that `design` is read
 * from the outer record. `coverLook` decides from the code where the text is placed, and
 * `pictures` feeds both `photos` and `film`.
 */
import { Component, computed, input } from '@angular/core';
import type { CmsMedia, OneOrMany } from '../pages/page';
import { RichTextView } from '../parts/rich-text';
import { Slides } from '../parts/slides';
import { colourOf } from '../values/colours';
import { OlderButtons } from './buttons';
import { coverLook } from './looks';
import {
  alignmentOf,
  type Asset,
  type Entry,
  fieldsOf,
  hasOlderText,
  type OlderButton,
  type OlderText,
  picturesOf,
  olderTextOf,
} from './record';

export interface CoverRecord {
  cComponentCode?: string;
  design?: string;
  blockBg?: string;
  blockTx?: string;
  titleTx?: string;
  subHeaderTxt?: string;
  bannerLargeTopHeaderRichTxt?: OlderText;
  subHeaderRText?: OlderText;
  bannerTaglineSubheaderTxtLong?: string;
  heroImage?: Entry<Asset>;
  /** Several pictures instead of `heroImage`. */
  heroSlider?: OneOrMany<Entry<Asset>>;
  /**
   * Used only together with `heroImage`. It replaces the field of the same name in that picture.
   */
  topSectionBg?: Entry<Asset>;
  /**
   * If set, it replaces the links of all pictures of the cover.
   */
  bannerImageLinkUrl?: string;
  imageFitFill?: string;
  fullWidth?: boolean;
  dynamicHeight?: boolean;
  bodyTxtAlignment?: string;
  addHeroCtaButtons?: OneOrMany<Entry<OlderButton>>;
}

/**
 * The large picture at the top of an older page. Its text is beside the picture, on a card or on the picture itself.
 */
@Component({
  selector: 'app-herocover',
  imports: [OlderButtons, RichTextView, Slides],
  templateUrl: './cover.html',
  styleUrl: './cover.css',
})
export class OlderCover {
  readonly componentData = input.required<CoverRecord & { fields?: CoverRecord }>();
  readonly priority = input(false);

  protected readonly textOf = olderTextOf;
  protected readonly hasText = hasOlderText;
  protected readonly cover = computed(() => fieldsOf(this.componentData()));
  /**
   * An empty code falls back to `design`. "Hero-Cover-L-4-v1", for example, gives a card, the left
   * side, no frame and a ground with an opacity of 0.7.
   */
  protected readonly look = computed(() => {
    const { cComponentCode, blockBg } = this.cover();
    return coverLook(cComponentCode || this.componentData().design, blockBg);
  });
  protected readonly ink = computed(() => colourOf(this.cover().blockTx));
  protected readonly titleInk = computed(() => colourOf(this.cover().titleTx));
  protected readonly alignment = computed(() => alignmentOf(this.cover().bodyTxtAlignment));
  /**
   * The slider wins as soon as one of its pictures is usable. Otherwise `topSectionBg` is merged
   * into a copy of the single picture, because `picturesOf` looks for the film among the picture's
   * fields. It is only spread if it is set, so that it can't erase the picture's own.
   */
  private readonly pictures = computed(() => {
    const { heroSlider, heroImage, topSectionBg } = this.cover();
    const several = picturesOf(heroSlider);
    return several.length
      ? several
      : picturesOf(heroImage && { fields: { ...heroImage.fields, ...(topSectionBg && { topSectionBg }) } });
  });
  protected readonly photos = computed((): CmsMedia[] =>
    this.pictures().map(({ media, link }) => ({ photo: media, link: this.cover().bannerImageLinkUrl || link })),
  );
  /**
   * Only the first picture can bring a film. The value is null if that picture has none, and
   * undefined if there are no pictures.
   */
  protected readonly film = computed(() => this.pictures()[0]?.film);
}
