import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { ASKED_FOR } from '../pages/asked-for';
import { type CmsColour, asList, type OneOrMany, type RichText } from '../pages/page';
import { BlockHeading, type HeadedRecord } from '../parts/block-heading';
import { RichTextView } from '../parts/rich-text';
import { TextColour } from '../parts/text-colour';
import { colourOf } from '../values/colours';
import { hasText } from '../values/rich-text';

interface QuestionsRecord extends HeadedRecord {
  id?: number;
  documentId?: string;
  design?: string;
  background_color?: CmsColour;
  boxes?: OneOrMany<Question>;
}

interface Question {
  id?: number;
  title_text?: RichText;
  paragraph_text?: RichText;
  background_color?: CmsColour;
  title_color?: CmsColour;
  text_color?: CmsColour;
  text_alignment?: string;
}

/** Questions and their answers, one open at a time. "Text-10-v1" has its heading at the side. */
@Component({
  selector: 'app-text-11-v1',
  imports: [BlockHeading, Icon, RichTextView, TextColour, TranslatePipe],
  templateUrl: './questions.html',
  styleUrl: './questions.css',
})
export class Questions {
  readonly componentData = input.required<QuestionsRecord>();

  protected readonly colourOf = colourOf;
  protected readonly hasText = hasText;
  protected readonly questions = computed(() => asList(this.componentData().boxes));
  protected readonly ground = computed(() => colourOf(this.componentData().background_color));
  protected readonly name = computed(() => this.componentData().documentId ?? this.componentData().id ?? '');
  /** Heading level of the questions, one below the title of the block. */
  protected readonly level = computed(() => (this.componentData().component_title_text?.[0]?.level ?? 1) + 1);
  /** A link may open an answer by its index or id, and name the block that contains it. */
  private readonly asked = inject(ASKED_FOR);
  protected readonly open = linkedSignal(() => {
    const { id: block, item = '' } = this.asked();
    const { id, documentId } = this.componentData();
    if (block && ![String(id), documentId].includes(block)) return -1;
    return this.questions().findIndex((question, index) => [String(index), String(question.id)].includes(item));
  });
}
