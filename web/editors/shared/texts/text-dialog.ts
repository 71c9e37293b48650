import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { loadFont } from '#web/canvas/texts/font-glyph-service';
import { printable } from '#web/canvas/texts/printable';
import { oneLine } from '#web/canvas/texts/text-layout';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { withObject } from '#web/document/changes';
import { fontFace } from '#web/document/texts/fonts';
import { SPINE_TEXT, type Text } from '#web/document/project';
import { isContentLocked } from '../objects/rights';
import { ProjectSession } from '../project-session';
import { ColourChoice } from './colours/colour-choice';
import { selectedTexts } from './text-tools';

/** Opens a text that isn't typed on the page itself. All that is done to it there is one step. */
export async function openTextDialog(session: ProjectSession, text: Text): Promise<void> {
  const { editor, toasts } = session;
  if (isContentLocked(text)) return toasts.info('toaster.toast_object_content_locked');
  editor.settle();
  editor.selection.set([text.elementId]);
  const bout = (session.textBout = {});
  const isKept = await session.dialog<boolean>(TextDialog, { windowClass: 'pro-edit-text-modal', keyboard: false });
  session.textBout = undefined;
  if (!isKept) editor.history.undoGroup(bout);
}

/** A field for the words of the selected text, which change on the page too. */
@Component({
  selector: 'app-text-dialog',
  imports: [ColourChoice, DialogHeader, TranslatePipe],
  templateUrl: './text-dialog.html',
  styles: `
    textarea {
      font-size: 1.5rem;
      resize: none;
    }
    /* White letters can be read too. */
    .light {
      background: #707070;
    }
    .light::placeholder {
      color: #dcdcdc;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  private readonly first = selectedTexts(this.session)[0]!;
  protected readonly text = computed(() => selectedTexts(this.session)[0] ?? this.first);
  protected readonly words = signal(this.first.text);
  protected readonly face = computed(() => `"${fontFace(this.text())}"`);
  protected readonly ground = computed(() => {
    const { boxFill, backgroundColor } = this.text();
    const colour = boxFill ?? backgroundColor;
    return colour === 'transparent' ? undefined : colour;
  });
  protected readonly isLight = computed(() => this.text().fill.toLowerCase() === '#ffffff' && !this.ground());

  constructor() {
    void loadFont(fontFace(this.first));
  }

  protected typed(field: HTMLTextAreaElement, event: Event): void {
    // An input method goes on with what it has written: it is looked at when it is done.
    if (event instanceof InputEvent && event.isComposing) return;
    const kept = printable(field.value, { ...this.text(), upperCase: undefined });
    if (kept !== field.value) {
      this.session.toasts.info('web.missing_characters');
      const caret = printable(field.value.slice(0, field.selectionEnd), this.text()).length;
      field.value = kept;
      field.setSelectionRange(caret, caret);
    }
    this.words.set(kept);
    const { editor, textBout } = this.session;
    editor.change(
      'text',
      (project) => withObject<Text>(project, this.first.elementId, (text) => this.written(text, kept)),
      textBout,
    );
  }

  /** A long text makes a spine's type smaller, and a shorter one gives it its size back. */
  private written(text: Text, words: string): Text {
    const written = { ...text, text: text.upperCase ? words.toUpperCase() : words, styles: undefined };
    return text.name === SPINE_TEXT ? oneLine({ ...written, fontSize: this.first.fontSize }) : written;
  }
}
