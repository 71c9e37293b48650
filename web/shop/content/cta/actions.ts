import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { DOORS } from '#web/core/doors';
import { CmsCta } from '../page';

/** What the buttons of the content pages do beyond leading somewhere. */
@Injectable({ providedIn: 'root' })
export class CtaActions {
  private readonly doors = inject(DOORS);
  private readonly router = inject(Router);

  async openEditor(cta: CmsCta): Promise<void> {
    await this.doors.openEditor({
      productCode: cta.productCode!,
      albumCode: cta.projectId,
      preview: cta.preview,
    });
  }

  async addToCart(cta: CmsCta): Promise<void> {
    void cta;
    void this.router;
  }
}
