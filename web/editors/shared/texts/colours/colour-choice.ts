/*
 * Lets the customer pick a target, letters or background, and a colour for it. The rights of the
 * session decide which targets are offered, the selected text supplies the current colour, and a
 * picked colour goes to colourTexts together with the scope.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { isAllowed } from '../../objects/rights';
import type { Scope } from '../../pages/page-selection';
import { ProjectSession } from '../../project-session';
import { selectedLook, selectedTexts } from '../text-tools';
import { ColourPalette } from './colour-palette';
import { type ColourTarget, colourTexts } from './text-colours';

/** Colours for the letters of the selected text and for its background. */
@Component({
  selector: 'app-colour-choice',
  imports: [ColourPalette, Icon, TranslatePipe],
  templateUrl: './colour-choice.html',
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: 0.875rem;
      width: 16rem;
      max-width: 100%;
    }
    .targets {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(12rem, 1fr));
      gap: 0.375rem;
    }
    .swatch {
      flex: none;
      width: 1.125rem;
      aspect-ratio: 1;
      border-radius: 50%;
      box-shadow: inset 0 0 0 1px rgb(0 0 0 / 0.25);
    }
    .btn {
      display: inline-flex;
      align-items: center;
      justify-content: start;
      gap: 0.5rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ColourChoice {
  private readonly session = inject(ProjectSession);
  readonly scope = input<Scope>('single');
  /** Colours that suit the pages, shown before all others. */
  readonly suited = input<readonly string[]>();
  /**
   * The target last asked for. It may not be allowed, so read `target` for the one in effect.
   */
  private readonly wanted = signal<ColourTarget>('TEXTCOLOR');

  protected readonly targets = computed(() =>
    (
      [
        { id: 'TEXTCOLOR', text: 'modal.text_checker_text_color', setting: 'TX_color' },
        { id: 'BGCOLOR', text: 'modal.text_checker_background_color', setting: 'TX_fill' },
      ] as const
    ).filter(({ setting }) => isAllowed(this.session, setting)),
  );
  /**
   * Falls back to the first allowed target. If only TX_fill is allowed, the initial TEXTCOLOR
   * gives BGCOLOR. Undefined if neither is allowed.
   */
  protected readonly target = computed(
    () => (this.targets().find(({ id }) => id === this.wanted()) ?? this.targets()[0])?.id,
  );

  protected colourOf(target: ColourTarget): string | undefined {
    const look = selectedLook(this.session);
    if (target === 'TEXTCOLOR') return look?.fill;
    // If a text is in a box, its background is the colour of the box.
    const [text] = selectedTexts(this.session);
    const colour = look?.backgroundColor ?? text?.boxFill;
    // No background is undefined here, just as colourTexts takes undefined to remove one.
    return colour === 'transparent' ? undefined : colour;
  }

  protected readonly choose = (target: ColourTarget): void => this.wanted.set(target);
  /**
   * Needs an allowed target, since `target()` is taken as defined. Without a colour, colourTexts
   * removes a background but leaves letters as they are.
   */
  protected readonly apply = (colour?: string): Promise<void> =>
    colourTexts(this.session, this.target()!, colour, this.scope());
}
