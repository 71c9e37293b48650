/*
 * Draws a newsletter subscription with a text, pictures and further buttons. The raw buttons are
 * split by whether they have an action: `send` gives the e-mail field its label and note, and
 * `links` go to `OlderButtons`. The split must happen on the raw records, because `OlderButtons`
 * does its own conversion.
 */
import { Component, computed, input } from '@angular/core';
import type { OneOrMany } from '../pages/page';
import { Media } from '../parts/media';
import { NewsletterField } from '../parts/newsletter-field';
import { RichTextView } from '../parts/rich-text';
import { OlderButtons } from './buttons';
import { OlderNote } from './note';
import {
  type Asset,
  buttonsOf,
  type Entry,
  fieldsOf,
  hasOlderText,
  type OlderButton,
  type OlderText,
  picturesOf,
  olderTextOf,
} from './record';

interface LetterRecord {
  txtBlockLargeTopHeader?: OlderText;
  txtBlockSubHeaderParagraph?: OlderText;
  blockImageOrVideo?: OneOrMany<Entry<Asset>>;
  blockCtas?: OneOrMany<Entry<OlderButton>>;
}

/** A newsletter subscription. Buttons with an action submit the e-mail address, the others are links. */
@Component({
  selector: 'app-block-l11-v1',
  imports: [Media, NewsletterField, OlderButtons, OlderNote, RichTextView],
  template: `
    <section class="wrap">
      <div class="words">
        @if (hasText(block().txtBlockLargeTopHeader)) {
          <app-rich-text class="title h1" [text]="textOf(block().txtBlockLargeTopHeader)" />
        }
        @if (hasText(block().txtBlockSubHeaderParagraph)) {
          <app-rich-text [text]="textOf(block().txtBlockSubHeaderParagraph)" />
        }
        <app-newsletter-field class="mt-2" [cta]="{ text: send()?.text }" />
        @if (send()?.note; as note) {
          <app-older-note class="m-0 text-start" [note]="note" />
        }
        <app-older-buttons [buttons]="links()" />
      </div>
      @for (picture of pictures(); track $index) {
        <div class="picture">
          <app-media [slide]="picture.media" fitFill="object-fit-cover" sizes="(max-width: 767px) 90vw, 45vw" />
        </div>
      }
    </section>
  `,
  styleUrl: './letter.css',
})
export class OlderLetter {
  readonly componentData = input.required<LetterRecord & { fields?: LetterRecord }>();

  protected readonly textOf = olderTextOf;
  protected readonly hasText = hasOlderText;
  protected readonly block = computed(() => fieldsOf(this.componentData()));
  protected readonly pictures = computed(() => picturesOf(this.block().blockImageOrVideo));
  /**
   * Makes a plain list of one button, several or none. A missing value becomes a list with
   * undefined in it, which the filter empties, and empty entries within a list go the same way.
   * The code below can then read `fields` of each button.
   */
  private readonly buttons = computed(() => [this.block().blockCtas].flat().filter((button) => !!button));
  /**
   * The first button with an action is the one that counts. Without any, this is undefined, and
   * the field is drawn without a text from the content and without a note.
   */
  protected readonly send = computed(() => buttonsOf(this.buttons().find(({ fields }) => fields?.action)).at(0));
  /**
   * The opposite condition to `send`, so no button can be both the label of the field and a link
   * below it.
   */
  protected readonly links = computed(() => this.buttons().filter(({ fields }) => !fields?.action));
}
