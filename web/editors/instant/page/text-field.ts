/*
 * Places a textarea beside the selected text and writes what is typed into the project. The
 * selected text determines the field's position, font and content, and each input event goes
 * through typed(), which hands it to typeInto and keeps the words as they were typed. The state
 * kept per text (its initial version, the undo group and the typed words) is tied to the element's
 * id, so it starts afresh when another text is selected but survives changes to the same text.
 */
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  inject,
  linkedSignal,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { endsWord } from '#web/canvas/stage/typing';
import { loadFont } from '#web/canvas/texts/font-glyph-service';
import { isContentLocked, type Text } from '#web/document/project';
import { fontFace } from '#web/document/texts/fonts';
import { ProjectSession } from '#web/editors/shared/project-session';
import { selectedTexts } from '#web/editors/shared/texts/text-tools';
import { typeInto } from '#web/editors/shared/texts/type-into';

/** Space in pixels that the field needs below the text. If there is less, the field is above the text. */
const ROOM = 170;

/** The input field for the selected text, next to its place on the page. The page updates with every keystroke. */
@Component({
  selector: 'app-text-field',
  imports: [TranslatePipe],
  template: `
    @if (place(); as at) {
      <textarea
        #field
        class="form-control"
        rows="1"
        spellcheck="false"
        [style.left.px]="at.left"
        [style.top.px]="at.top"
        [style.translate]="at.isAbove ? '-50% -100%' : '-50%'"
        [style.font-family]="face()"
        [style.text-align]="text()!.textAlign"
        [style.text-transform]="text()!.upperCase ? 'uppercase' : null"
        [readOnly]="isFixed()"
        [value]="words()"
        [placeholder]="text()!.pt || ('modal.text_popup_no_text' | translate)"
        [attr.aria-label]="'modal.text_edit_modal_heading_text' | translate"
        (input)="typed($event)"
        (compositionend)="typed($event)"
        (keydown.escape)="session.editor.selection.set([])"
      ></textarea>
    }
  `,
  styles: `
    textarea {
      position: absolute;
      z-index: var(--z-objbar);
      width: 18rem;
      max-height: 9rem;
      field-sizing: content;
      resize: none;
      box-shadow: var(--sh-pop);
    }
    /* Hides the field while its text is being dragged. */
    :host-context(app-open-page:has(app-page-view:active)) textarea {
      visibility: hidden;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextField {
  protected readonly session = inject(ProjectSession);
  private readonly field = viewChild<ElementRef<HTMLTextAreaElement>>('field');
  protected readonly text = computed((): Text | undefined => selectedTexts(this.session)[0]);
  /**
   * The assertion holds because the template reads this inside the block for place(), which is
   * undefined without a text.
   */
  protected readonly face = computed(() => `"${fontFace(this.text()!)}"`);
  protected readonly isFixed = computed(() => isContentLocked(this.text()!));
  private readonly id = computed(() => this.text()?.elementId);

  /** The text when it was selected. */
  private readonly first = linkedSignal({ source: this.id, computation: () => untracked(this.text) });
  /** Each word is an undo step. */
  private readonly undoGroup = linkedSignal({ source: this.id, computation: () => ({}) });
  /**
   * Starts empty, so that a newly selected text shows its stored content until something is typed.
   */
  private readonly typedWords = linkedSignal({ source: this.id, computation: () => '' });
  /** Content of the field. A text in capitals is shown as the customer typed it. */
  protected readonly words = computed(() => {
    const [{ text = '', upperCase } = {} as Partial<Text>, typed] = [this.text(), this.typedWords()];
    // Typing "Hello" into a text in capitals may store "HELLO"; the two match once raised, so the
    // field keeps "Hello". If the stored text changes otherwise, for example by undo, they no
    // longer match and the stored text is shown.
    return (upperCase ? typed.toUpperCase() : typed) === text ? typed : text;
  });

  protected readonly place = computed(() => {
    const { editor, view } = this.session;
    const [text, page, box] = [this.text(), editor.page(), view.stage()?.pageBox()];
    if (!text || !page || !box) return undefined;
    // Converts page units to pixels: a box 600 wide for a page of 300 gives 2, so a text at 50
    // with width 100 has its centre 200 pixels from the box's left edge.
    const scale = box.width / page.width;
    const bottom = box.top + (text.top + text.height) * scale;
    // The field may reach up to half of ROOM beyond the page. For a box from 100 to 700 the limit
    // is 785: a text ending at 620 needs 790 and gets the field above, one ending at 610 needs 780
    // and gets it below.
    const isAbove = bottom + ROOM > box.top + box.height + ROOM / 2;
    return {
      left: box.left + (text.left + text.width / 2) * scale,
      top: isAbove ? box.top + text.top * scale - GAP : bottom + GAP,
      isAbove,
    };
  });

  constructor() {
    // Runs after rendering, because the textarea must exist before it can take the focus. It
    // depends on the id and not on the text, so typing doesn't trigger it.
    afterRenderEffect(() => {
      if (this.id()) this.focus();
    });
  }

  focus(): void {
    this.field()?.nativeElement.focus({ preventScroll: true });
  }

  protected typed(event: Event): void {
    const first = this.first();
    if (!first) return;
    // Not awaited, so typing isn't held up by the font.
    void loadFont(fontFace(first));
    const field = event.target as HTMLTextAreaElement;
    const words = typeInto(this.session, first, field, event, this.undoGroup());
    // Undefined means there are no words to keep, so the previous ones stay. An empty string is a
    // real value and is stored.
    if (words !== undefined) this.typedWords.set(words);
    // Comes after typeInto, so that the keystroke that ends a word still belongs to that word's
    // undo step. The group is told apart by object identity, hence a new empty object.
    if (endsWord(field)) this.undoGroup.set({});
  }
}

/**
 * Distance in pixels between the text and the field. It may stand after the class because it is
 * read only when place is computed.
 */
const GAP = 10;
