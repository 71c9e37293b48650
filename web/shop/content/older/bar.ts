import { Component, computed, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import type { OneOrMany } from '../pages/page';
import { RichTextView } from '../parts/rich-text';
import { colourOf } from '../values/colours';
import { OlderButtons } from './buttons';
import {
  alignmentOf,
  type Entry,
  fieldsOf,
  hasOlderText,
  type OlderButton,
  type OlderText,
  olderTextOf,
} from './record';

interface BarRecord {
  /** A strip can only be closed if the server sends one exact phrase here. */
  crossBarBehavior?: readonly string[];
  blockBg?: string;
  blockTx?: string;
  titleTx?: string;
  subHeroSectionHeader?: OlderText;
  subHeroTxtSubHeader?: string;
  subHeroBodyTxt?: OlderText;
  bodyTxtAlignment?: string;
  fullWidth?: boolean;
  subHeroBodyCtas?: OneOrMany<Entry<OlderButton>>;
}

/** A strip with a short text and buttons. As a bar below the header, it is slim and can be closed. */
@Component({
  selector: 'app-block-c20-v1',
  imports: [Hint, Icon, OlderButtons, RichTextView, TranslatePipe],
  templateUrl: './bar.html',
  styleUrl: './bar.css',
  host: { '[class.stays]': 'isBar() && isOpen()' },
})
export class OlderBar {
  readonly componentData = input.required<BarRecord & { fields?: BarRecord }>();

  protected readonly textOf = olderTextOf;
  protected readonly hasText = hasOlderText;
  protected readonly block = computed(() => fieldsOf(this.componentData()));
  protected readonly isBar = computed(
    () => String([this.block().crossBarBehavior].flat()[0]).trim() === 'sticky can X close',
  );
  protected readonly ground = computed(() => colourOf(this.block().blockBg));
  protected readonly ink = computed(() => colourOf(this.block().blockTx));
  protected readonly titleInk = computed(() => colourOf(this.block().titleTx));
  protected readonly alignment = computed(() => alignmentOf(this.block().bodyTxtAlignment));
  /** Not stored, so that closed bars are back on the next visit. */
  protected readonly isOpen = signal(true);
}
