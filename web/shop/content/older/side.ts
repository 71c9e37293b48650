/*
 * Turns one older-format block into the values its template shows: texts, colours, pictures and
 * layout. The record comes in as an input, is unwrapped once, and the other values are computed
 * from it, so a new record updates them all. A design code decides the side of the pictures and
 * their reach.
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
  type Asset,
  type Entry,
  fieldsOf,
  hasOlderText,
  type OlderButton,
  type OlderText,
  picturesOf,
  olderTextOf,
} from './record';

interface SideRecord {
  /**
   * For example "Block-L-1-v1". The letter is the side of the picture, and a 3 makes it reach the edge of the window.
   */
  cComponentCode?: string;
  design?: string;
  blockBg?: string;
  blockTx?: string;
  titleTx?: string;
  txtTagline?: OlderText;
  txtBlockLargeTopHeader?: OlderText;
  txtBlockSubHeaderParagraph?: OlderText;
  paragraphsInTextBlock?: OneOrMany<Entry<{ textParagraphTitle?: OlderText; paragraphBodyTxt?: OlderText }>>;
  blockImageOrVideo?: OneOrMany<Entry<Asset>>;
  bannerTaglineSubheaderTxtLong?: string;
  imageFitFill?: string;
  blockCtas?: OneOrMany<Entry<OlderButton>>;
}

/** Pictures on one side and the text about them on the other. */
@Component({
  selector: 'app-block-l1-v1',
  imports: [Link, Media, OlderButtons, RichTextView, TranslatePipe],
  templateUrl: './side.html',
  styleUrl: './side.css',
  host: { '[style.background]': 'ground()', '[style.color]': 'ink()' },
})
export class OlderSide {
  readonly componentData = input.required<SideRecord & { fields?: SideRecord }>();
  readonly priority = input(false);

  protected readonly textOf = olderTextOf;
  /**
   * Markup alone doesn't count as text: "<p> </p>" gives false. A document counts as soon as its
   * content has one node, even an empty one.
   */
  protected readonly hasText = hasOlderText;
  protected readonly block = computed(() => fieldsOf(this.componentData()));
  /**
   * `design` is read from the outer record because it may stand beside `fields`, where unwrapping
   * would lose it. With `||`, an empty `cComponentCode` also falls through to it.
   */
  private readonly code = computed(() => this.block().cComponentCode || this.componentData().design || '');
  protected readonly isAtRight = computed(() => this.code().startsWith('Block-R'));
  /**
   * "Block-R-3-v1" matches, "Block-L-1-v3" doesn't. Without a code, both tests are false.
   */
  protected readonly reachesEdge = computed(() => /^Block-[LR]-3/.test(this.code()));
  protected readonly ground = computed(() => colourOf(this.block().blockBg));
  protected readonly ink = computed(() => colourOf(this.block().blockTx));
  protected readonly titleInk = computed(() => colourOf(this.block().titleTx));
  protected readonly pictures = computed(() => picturesOf(this.block().blockImageOrVideo));
  /**
   * Accepts a single entry, a list or nothing. Null entries and those without `fields` are
   * dropped.
   */
  protected readonly paragraphs = computed(() =>
    [this.block().paragraphsInTextBlock].flat().flatMap((paragraph) => paragraph?.fields ?? []),
  );
}
