import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { loadFont } from '#web/canvas/texts/font-glyph-service';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { IconButton } from '#web/core/controls/icon-button';
import { mapObjects } from '#web/document/changes';
import { colourOfPicture, readableAmong } from '#web/document/designs/readable-texts';
import { isContentLocked, SPINE_TEXT, type Text } from '#web/document/project';
import { fontFace } from '#web/document/texts/fonts';
import { CommandButton } from '../commands/command-button';
import { changePages } from '../pages/asked-changes';
import { ProjectSession } from '../project-session';
import { ColourChoice } from './colours/colour-choice';
import { effectStyle, EffectsTool } from './effects-tool';
import { FontFamilyTool } from './font-family-tool';
import { FontSizeTool } from './font-size-tool';
import { alignText, selectedTexts } from './text-tools';
import { TextWork } from './text-work';
import { typeInto } from './type-into';

/**
 * Opens a dialog for a text that isn't typed on the page itself. All changes there are one step, together with the
 * changes of the same `undoGroup` that have added the text.
 */
export async function openTextDialog(session: ProjectSession, text: Text, undoGroup: object = {}): Promise<void> {
  const { editor, toasts } = session;
  if (isContentLocked(text)) return toasts.info('toaster.toast_object_content_locked');
  editor.settle();
  session.view.stage()?.stopTyping();
  editor.selection.set([text.elementId]);
  const work = session.get(TextWork);
  work.undoGroup = undoGroup;
  const isKept = await session.dialog<boolean>(TextDialog, { windowClass: 'pro-edit-text-modal', keyboard: false });
  work.undoGroup = undefined;
  if (!isKept) editor.history.discardGroup(undoGroup);
}

const alignments = [
  { way: 'left', icon: 'align-left' },
  { way: 'center', icon: 'align-center' },
  { way: 'right', icon: 'align-right' },
] as const;

/** Dialog with a field for the words of the selected text. The page changes while the customer types. */
@Component({
  selector: 'app-text-dialog',
  imports: [
    ColourChoice,
    CommandButton,
    DialogHeader,
    EffectsTool,
    FontFamilyTool,
    FontSizeTool,
    IconButton,
    TranslatePipe,
  ],
  templateUrl: './text-dialog.html',
  styles: `
    .tools {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 1px;
    }
    .tools .vr {
      margin: 0.375rem 0.3rem;
      background: var(--line);
      opacity: 1;
    }
    textarea {
      font-size: 1.5rem;
      resize: none;
    }
    /* Keeps white letters readable. */
    .light {
      background: #707070;
    }
    .light::placeholder {
      color: #dcdcdc;
    }
  `,
  host: { '(keydown.escape)': 'escape()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class TextDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  private readonly work = inject(TextWork);
  private readonly first = selectedTexts(this.session)[0]!;
  protected readonly text = computed(() => selectedTexts(this.session)[0] ?? this.first);
  protected readonly words = signal(this.first.text);
  /** If texts aren't typed on the page, they can't be styled there either, so the dialog has the tools. */
  protected readonly hasTools = this.session.editor.policy.typing === 'elsewhere';
  protected readonly title = this.first.name === SPINE_TEXT ? 'web.spine_text' : 'lite.editor_text_editor.title';
  protected readonly alignment = computed(
    () => alignments.find(({ way }) => way === this.text().textAlign) ?? alignments[0],
  );
  protected readonly effect = computed(() => effectStyle(this.text()));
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
    const words = typeInto(this.session, this.first, field, event, this.work.undoGroup);
    if (words !== undefined) this.words.set(words);
  }

  /** Closes the dialog if nothing was changed. If a menu is open, only the menu closes. */
  protected escape(): void {
    if (this.text() === this.first && !document.querySelector('.dropdown-menu.show')) this.modal.dismiss();
  }

  /** Aligns the text to the centre, then to the right, then to the left again. */
  protected align(): void {
    const next = alignments[(alignments.indexOf(this.alignment()) + 1) % alignments.length]!;
    void alignText(this.session, next.way);
  }

  /**
   * Gives all other texts the look of this one, in colours that are readable where they are. They keep their font
   * sizes, which depend on their places, too.
   */
  protected async styleAll(): Promise<void> {
    const { fontFamily, fontWeight, fontStyle, fill, textEffects, boxFill, backgroundColor } = this.text();
    const look = { fontFamily, fontWeight, fontStyle, fill, textEffects, styles: undefined };
    // The background of a spine's text fills the whole spine, so other texts don't get it.
    const behind = this.first.name !== SPINE_TEXT && { boxFill, backgroundColor };
    const colourOf = colourOfPicture(this.session.context());
    await changePages(
      this.session,
      'object_style',
      (project) =>
        mapObjects(project, (object, { objects }) => {
          if (object.elementType !== 'text' || object.name === SPINE_TEXT || isContentLocked(object)) return object;
          const styled = { ...object, ...look, ...(object.textType === this.first.textType && behind) };
          return object.elementId === this.first.elementId ? styled : readableAmong(styled, objects, colourOf);
        }),
      { group: this.work.undoGroup },
    );
    // The text can't be styled any further while all pages are shown.
    if (this.session.view.mode() === 'overview') this.modal.close(true);
  }
}
