import { ChangeDetectionStrategy, Component, inject, Injectable, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { IconButton } from '#web/core/controls/icon-button';
import { Icon } from './controls/icon';
import type { TextValues } from './language/fill';

/** Errors stay longer, because they take longer to read. */
const displayMs = { success: 4000, info: 4000, error: 10_000 } as const;

interface Toast {
  readonly kind: 'success' | 'info' | 'error';
  readonly text: string;
  readonly next?: NextStep;
}

/** A link in a notice: its route and its text. */
interface NextStep {
  readonly route: string;
  readonly text: string;
}

/**
 * Short notices at the lower left, away from the button for the next step. A text is a translation key or the literal
 * text. A notice that is already shown isn't added again.
 */
@Injectable({ providedIn: 'root' })
export class Toasts {
  private readonly texts = inject(TranslateService);
  private readonly list = signal<readonly Toast[]>([]);
  readonly shown = this.list.asReadonly();

  success(text: string, values?: TextValues, next?: NextStep): void {
    this.add('success', text, values, next);
  }

  info(text: string, values?: TextValues): void {
    this.add('info', text, values);
  }

  error(text: string, values?: TextValues): void {
    this.add('error', text, values);
  }

  remove(toast: Toast): void {
    this.list.update((toasts) => toasts.filter((other) => other !== toast));
  }

  clear(): void {
    this.list.set([]);
  }

  private add(kind: Toast['kind'], key: string, values?: TextValues, next?: NextStep): void {
    const text = String(this.texts.instant(key, values));
    if (this.list().some((toast) => toast.kind === kind && toast.text === text)) return;
    const toast = { kind, text, next };
    this.list.update((toasts) => [...toasts, toast]);
    setTimeout(() => this.remove(toast), next ? displayMs.error : displayMs[kind]);
  }
}

/** Shows the notices. Used once in the program. */
@Component({
  selector: 'app-toasts',
  imports: [IconButton, Icon, TranslatePipe],
  template: `
    @for (toast of toasts.shown(); track toast) {
      <div class="toast show" [class]="toast.kind" [attr.role]="toast.kind === 'error' ? 'alert' : 'status'">
        <div class="toast-body">
          <lib-icon [name]="icons[toast.kind]" />
          <span>
            {{ toast.text }}
            @if (toast.next; as next) {
              <a [href]="'#' + next.route" (click)="toasts.remove(toast)">{{ next.text | translate }}</a>
            }
          </span>
          <button
            appIcon="x"
            class="btn-sm ms-auto"
            [hint]="'web.dialog_close' | translate"
            (click)="toasts.remove(toast)"
          ></button>
        </div>
      </div>
    }
  `,
  styleUrl: './toasts.css',
  host: { class: 'toast-container position-fixed bottom-0 start-0 p-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToastList {
  protected readonly toasts = inject(Toasts);
  protected readonly icons = { success: 'circle-check', info: 'info-circle', error: 'alert-circle' };
}
