import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** A price that no longer applies: struck through, and announced as the former price by screen readers. */
@Component({
  selector: 's[appFormerPrice]',
  imports: [TranslatePipe],
  template: `<span class="visually-hidden">{{ 'web.price_former' | translate }}&ngsp;</span><ng-content />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormerPrice {}
