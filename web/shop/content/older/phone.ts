/*
 * Shows a title, a short text and a row of pictures, each of which can be a link as a whole. The
 * record is unwrapped once in `block`, from which the template reads the texts and `pictures` gets
 * its usable files. A text without words gets no element, so it leaves no gap.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { OneOrMany } from '../pages/page';
import { Link } from '../parts/link';
import { Media } from '../parts/media';
import { RichTextView } from '../parts/rich-text';
import { type Asset, type Entry, fieldsOf, hasOlderText, type OlderText, picturesOf, olderTextOf } from './record';

interface PhoneRecord {
  txtBlockLargeTopHeader?: OlderText;
  txtTagline?: OlderText;
  blockImageOrVideo?: OneOrMany<Entry<Asset>>;
  /**
   * One link for all pictures. It goes before the link of the single picture, and with neither the
   * picture can't be clicked.
   */
  bannerImageLinkUrl?: string;
}

/** Explains how to transfer photos from a phone, with a short text and pictures or films. */
@Component({
  selector: 'app-block-l6-v1',
  imports: [Link, Media, RichTextView, TranslatePipe],
  template: `
    <div class="wrap sheet">
      @if (hasText(block().txtBlockLargeTopHeader)) {
        <app-rich-text class="title h1" [text]="textOf(block().txtBlockLargeTopHeader)" />
      }
      @if (hasText(block().txtTagline)) {
        <app-rich-text class="about" [text]="textOf(block().txtTagline)" />
      }
      <div class="pictures">
        @for (picture of pictures(); track $index) {
          <div class="picture">
            <app-media [slide]="picture.media" fitFill="object-fit-cover" sizes="(max-width: 767px) 90vw, 40vw" />
            @if (block().bannerImageLinkUrl || picture.link; as link) {
              <a
                class="stretched-link"
                [appLink]="link"
                [attr.aria-label]="picture.media.alternativeText || ('web.content_open_link' | translate)"
              ></a>
            }
          </div>
        }
      </div>
    </div>
  `,
  styleUrl: './phone.css',
})
export class OlderPhone {
  /**
   * The content can be in the record itself or below `fields`. Read it through `block`, which
   * covers both.
   */
  readonly componentData = input.required<PhoneRecord & { fields?: PhoneRecord }>();

  /**
   * Templates can only call members of their component, so the imported functions are assigned to
   * fields.
   */
  protected readonly textOf = olderTextOf;
  protected readonly hasText = hasOlderText;
  protected readonly block = computed(() => fieldsOf(this.componentData()));
  /**
   * Entries without a file are left out here, so the template can rely on `media`.
   */
  protected readonly pictures = computed(() => picturesOf(this.block().blockImageOrVideo));
}
