import { Component, computed, effect, input, signal } from '@angular/core';
import { StripComponent } from '../blocks/strip';
import { type HeaderContent, listOf } from '../pages/page';
import { Rotation } from '../parts/rotation';

const closedKey = 'header-widget-closed';

/** The strips above the header, one at a time. Who closes an offer has seen it; the next one shows again. */
@Component({
  selector: 'app-widget-strips',
  imports: [StripComponent],
  template: `
    @if (strips().length) {
      <div
        [class]="'strips by-' + (header().transition_effect || 'fade')"
        (pointerenter)="rotation.pause()"
        (pointerleave)="rotation.resume()"
      >
        @for (strip of strips(); track strip) {
          @let isShown = $index === rotation.index();
          <app-strip
            [componentData]="strip"
            [class.active]="isShown"
            [inert]="!isShown"
            [attr.aria-hidden]="!isShown"
            (closed)="close()"
          />
        }
      </div>
    }
  `,
  styleUrl: './widget-strips.css',
})
export class WidgetStripsComponent {
  readonly header = input.required<HeaderContent>();

  protected readonly rotation = new Rotation();
  private readonly closed = signal(localStorage.getItem(closedKey));
  private readonly names = computed(() =>
    listOf(this.header().widget)
      .map((strip) => strip.documentId ?? strip.id)
      .join(),
  );
  protected readonly strips = computed(() => (this.names() === this.closed() ? [] : listOf(this.header().widget)));

  constructor() {
    effect(() => this.rotation.start(this.header().auto_play === false ? 1 : this.strips().length));
  }

  protected close(): void {
    localStorage.setItem(closedKey, this.names());
    this.closed.set(this.names());
  }
}
