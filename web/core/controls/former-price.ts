import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** A price that isn't asked any more: struck for the eye, told apart by a word for who hears it. */
@Component({
  selector: 's[appFormerPrice]',
  imports: [TranslatePipe],
  template: `<span class="visually-hidden">{{ 'web.price_former' | translate }}&ngsp;</span><ng-content />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormerPrice {}
