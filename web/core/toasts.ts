import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ToastrService } from 'ngx-toastr';
import { TextValues } from './language/fill';

/** Short notices at the top right. A text is a key of the translations or the words themselves. */
@Injectable({ providedIn: 'root' })
export class Toasts {
  private readonly toastr = inject(ToastrService);
  private readonly texts = inject(TranslateService);

  success(text: string, values?: TextValues): void {
    this.toastr.success(this.read(text, values));
  }

  info(text: string, values?: TextValues): void {
    this.toastr.info(this.read(text, values));
  }

  warning(text: string, values?: TextValues): void {
    this.toastr.warning(this.read(text, values));
  }

  error(text: string, values?: TextValues): void {
    this.toastr.error(this.read(text, values));
  }

  clear(): void {
    this.toastr.clear();
  }

  private read(text: string, values?: TextValues): string {
    return String(this.texts.instant(text, values));
  }
}
