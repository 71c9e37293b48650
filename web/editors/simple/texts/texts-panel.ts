/*
 * Offers the buttons that add texts to the current page. A computed list of entries, each with a
 * text key, an icon and an action, feeds the template, and it follows the session's product and
 * page. A click runs the entry's action, which passes the session on to the function that adds the
 * text.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { partOfCard } from '#web/document/card-pages';
import { productKind } from '#web/document/product-traits';
import { PackStore } from '#web/editors/shared/packs/pack-store';
import { SideChoice } from '#web/editors/shared/pages/side-choice';
import { ProjectSession } from '#web/editors/shared/project-session';
import { addNote, openBookText, openTitle } from './book-texts';

/** Lists the texts that can be added to the page. */
@Component({
  selector: 'app-simple-texts-panel',
  imports: [Icon, SideChoice, TranslatePipe],
  template: `
    <header>
      <h2>{{ 'lite.editor_text_type_modal.title' | translate }}</h2>
      <app-side-choice />
    </header>
    <div class="scroll d-grid gap-2 align-content-start">
      @for (entry of entries(); track entry.text) {
        <button type="button" class="btn btn-outline-secondary" (click)="entry.run()">
          <lib-icon [name]="entry.icon" />{{ entry.text | translate }}
        </button>
      }
    </div>
  `,
  styles: `
    .btn {
      display: flex;
      align-items: center;
      gap: 0.625rem;
      text-align: left;
    }
  `,
  host: { class: 'ed-panel', role: 'complementary' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SimpleTextsPanel {
  private readonly session = inject(ProjectSession);
  private readonly packs = inject(PackStore);
  protected readonly entries = computed(() => {
    const { packs, session } = this;
    const note = { text: 'lite.editor_text_type_modal.btn_note', icon: 'note', run: () => addNote(session) };
    const type = productKind(session.product().preview);
    // Without a current page this is false, so a calendar then offers only the note.
    const isCover = session.editor.page()?.kind === 'cover';
    // Month pages have no room for a heading or footer.
    if (type === 'CALENDAR' && !isCover) return [note];
    // Changes only the labels below: a card still gets the roles 'heading' and 'footer'.
    const isCard = !!partOfCard(session.product(), 0);
    const title = {
      text: 'lite.editor_text_type_modal.btn_title',
      icon: 'heading',
      // The pack is read on the click, not while the list is computed, so the action uses the pack
      // of that moment and a new pack doesn't rebuild the list.
      run: () => openTitle(session, packs.pack.value()),
    };
    const heading = {
      text: `lite.editor_text_type_modal.btn_${isCard ? 'greeting' : 'header'}`,
      icon: 'layout-navbar',
      run: () => openBookText(session, 'heading', packs.pack.value()),
    };
    const footer = {
      text: `lite.editor_text_type_modal.btn_${isCard ? 'caption' : 'footer'}`,
      icon: 'layout-bottombar',
      run: () => openBookText(session, 'footer', packs.pack.value()),
    };
    // The title replaces heading and footer only on a book cover. Inner book pages, cards and
    // calendar covers get the other three.
    return type === 'BOOK' && isCover ? [title, note] : [heading, footer, note];
  });
}
