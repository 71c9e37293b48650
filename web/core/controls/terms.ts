import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DOORS } from '#web/core/doors';

/** A link to terms and conditions: text keys of the link text and of the page's address. */
export interface TermsLink {
  readonly name: string;
  readonly page: string;
}

const marks = ['%d', '%e', '%f'];

/** A sentence with links to terms and conditions: %d is the first link, %e the second, %f the third. */
@Component({
  selector: 'app-terms',
  imports: [TranslatePipe],
  template: `
    @for (part of parts(); track $index) {
      @if (part.link; as link) {
        <a href="#" [textContent]="link.name | translate" (click)="show($event, link)"></a>
      } @else {
        <span [textContent]="part.text"></span>
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Terms {
  private readonly texts = inject(TranslateService);
  private readonly doors = inject(DOORS, { optional: true });
  readonly text = input.required<string>();
  readonly links = input.required<readonly TermsLink[]>();
  protected readonly parts = computed(() =>
    String(this.texts.instant(this.text()))
      .split(/(%[def])/)
      .map((text) => ({ text, link: this.links()[marks.indexOf(text)] })),
  );

  protected show(event: Event, { page }: TermsLink): void {
    event.preventDefault();
    void this.doors?.showPage(`/app/${String(this.texts.instant(page))}`);
  }
}
