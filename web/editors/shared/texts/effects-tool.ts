/*
 * Offers shiny effects for letters and shows them in two places. The same gradient fills the round
 * sample in the menu and, through effectStyle, the letters in a field. A choice is written to the
 * selected texts with restyle, and the marked entry follows from the selected text.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { EDGE, edgeColours, effectOf, type TextEffect, textEffects } from '#web/canvas/texts/effects';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import type { Text } from '#web/document/project';
import { ProjectSession } from '../project-session';
import { restyle, selectedTexts } from './text-tools';

/**
 * Joins the colours of the effect in their order, so the first is at the upper left and the last
 * at the lower right.
 */
const shineOf = (effect: TextEffect): string => `linear-gradient(to bottom right, ${textEffects[effect].join(', ')})`;

/** CSS that makes the letters in a field look like those on the page. */
export function effectStyle(text: Text): Readonly<Record<string, string>> | null {
  const effect = effectOf(text);
  if (!effect) return null;
  // The width is in em, so the edge grows with the font size.
  const edge = `${EDGE}em ${edgeColours[effect]}`;
  // The gradient is a background cut to the shape of the letters. It shows only because the
  // letters themselves are transparent.
  return {
    color: 'transparent',
    'background-image': shineOf(effect),
    'background-clip': 'text',
    '-webkit-text-stroke': edge,
  };
}

/** Menu with shiny effects for the letters of the selected text. */
@Component({
  selector: 'app-effects-tool',
  imports: [IconButton, Icon, NgbDropdownModule, TranslatePipe],
  template: `
    <div ngbDropdown placement="bottom-end">
      <button
        appIcon="sparkles"
        ngbDropdownToggle
        [class.active]="effect()"
        [hint]="'lite.editor_text_editor.text_effect_label' | translate"
      ></button>
      <div ngbDropdownMenu>
        @for (entry of entries; track entry.text) {
          <button type="button" ngbDropdownItem [attr.aria-pressed]="entry.id === effect()" (click)="choose(entry.id)">
            <span class="shine" [style.background]="entry.shine"></span>{{ entry.text | translate }}
            @if (entry.id === effect()) {
              <lib-icon name="check" class="ms-auto" />
            }
          </button>
        }
      </div>
    </div>
  `,
  styles: `
    .dropdown-item {
      display: flex;
      align-items: center;
      gap: 0.5rem;
    }
    .shine {
      width: 1.5rem;
      aspect-ratio: 1;
      border-radius: 50%;
      box-shadow: inset 0 0 0 1px rgb(0 0 0 / 0.25);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EffectsTool {
  private readonly session = inject(ProjectSession);
  /**
   * The first selected text decides. Undefined if nothing is selected or the text has no effect,
   * which also marks the entry for none, as its id is undefined.
   */
  protected readonly effect = computed(() => {
    const [text] = selectedTexts(this.session);
    return text && effectOf(text);
  });
  protected readonly entries = [
    { id: undefined, text: 'lite.editor_text_editor.text_effect_none', shine: '' },
    ...(Object.keys(textEffects) as TextEffect[]).map((id) => ({
      id,
      text: `lite.editor_text_editor.text_effect_${id}`,
      shine: shineOf(id),
    })),
  ];

  /**
   * Replaces the effect instead of adding to it: the list gets one entry, or becomes undefined for
   * none.
   */
  protected choose(effect?: TextEffect): void {
    void restyle(this.session, 'text_effect', (text) => ({ ...text, textEffects: effect && [effect] }));
  }
}
