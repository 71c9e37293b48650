import { ChangeDetectionStrategy, Component, inject, Injectable, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { IconButton } from '#web/core/controls/icon-button';
import { Icon } from './controls/icon';
import type { TextValues } from './language/fill';

/** Errors take longer to read than what went well. */
const displayMs = { success: 4000, info: 4000, error: 10_000 } as const;

interface Toast {
  readonly kind: 'success' | 'info' | 'error';
  readonly text: string;
  readonly next?: NextStep;
}

/** Where to go from a notice: a route, and what it is called. */
interface NextStep {
  readonly route: string;
  readonly text: string;
}

/**
 * Short notices at the lower left, where no next step is. A text is a key of the translations or the words themselves. What is shown already
 * isn't shown twice.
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

/** Where notices appear, once in the program. */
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
