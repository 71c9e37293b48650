/*
 * Shows one command of the open editor as a button and runs it on a click. The command is looked
 * up by its id, and its name, title and state are computed from it with the current session.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { ProjectSession } from '../project-session';
import { commandOf, type Occasion } from './command';

/** A button for a command: its icon alone, or with its name in menus. */
@Component({
  selector: 'button[appCommand]',
  imports: [Icon],
  template: `
    <lib-icon [name]="command().icon" />
    @if (named()) {
      <span class="words">{{ name() }}</span>
    }
  `,
  host: {
    type: 'button',
    '[attr.title]': 'whyNot() ?? (named() ? null : name())',
    '[attr.aria-label]': 'name()',
    '[attr.aria-disabled]': '!applies()',
    '[class.active]': 'isOn()',
    '[attr.aria-pressed]': 'isOn()',
    '(click)': 'command().run(session, occasion())',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CommandButton {
  protected readonly session = inject(ProjectSession);
  private readonly texts = inject(TranslateService);
  readonly appCommand = input.required<string>();
  readonly named = input(false, { transform: booleanAttribute });
  readonly occasion = input<Occasion>({});
  /**
   * Throws for an id that the open editor's kind doesn't have, because commandOf has no fallback.
   */
  protected readonly command = computed(() => commandOf(this.session.kind, this.appCommand()));
  protected readonly applies = computed(() => this.command().applies(this.session));
  /**
   * Undefined while the command applies or gives no reason. The title then falls back to the name,
   * or to none if the name is already shown.
   */
  protected readonly whyNot = computed(() => {
    const reason = this.applies() ? undefined : this.command().whyNot?.(this.session);
    return reason && String(this.texts.instant(reason));
  });
  /**
   * Undefined for a command that toggles nothing. Angular then leaves out aria-pressed, so the
   * button isn't announced as a toggle.
   */
  protected readonly isOn = computed(() => this.command().isOn?.(this.session));
  protected readonly name = computed(() => String(this.texts.instant(this.command().text)));
}
