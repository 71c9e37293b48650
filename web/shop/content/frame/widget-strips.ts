/*
 * Shows the strips of a header in rotation and remembers which ones the visitor has closed.
 * `strips` is the header's list without the closed names, and the rotation, the background colour
 * and the template all follow from it. Closing extends `closed`, which empties `strips`, and also
 * stores the names for the next time the component is created.
 */
import { Component, computed, effect, input, signal } from '@angular/core';
import { keepValue, keptValue } from '#web/core/kept-values';
import { Strip } from '../blocks/strip';
import { type HeaderContent, asList, type StripRecord } from '../pages/page';
import { Rotation } from '../parts/rotation';
import { colourOf } from '../values/colours';

const closedKey = 'header-widget-closed';
/**
 * The names are stored as one text with commas between them, so a name must not contain a comma. A
 * numeric `id` becomes text to be comparable with the stored names.
 */
const nameOf = ({ documentId, id }: StripRecord) => documentId ?? String(id);

/**
 * The strips above the header, one at a time. Closing them only hides the current ones, so that new offers are shown
 * again.
 */
@Component({
  selector: 'app-widget-strips',
  imports: [Strip],
  template: `
    @if (strips().length) {
      <aside
        [class]="'strips by-' + (header().transition_effect || 'fade')"
        [style.background-color]="ground()"
        (pointerenter)="rotation.pause()"
        (pointerleave)="rotation.resume()"
        (focusin)="rotation.pause()"
        (focusout)="rotation.resume()"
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
      </aside>
    }
  `,
  styleUrl: './widget-strips.css',
})
export class WidgetStrips {
  readonly header = input.required<HeaderContent>();

  protected readonly rotation = new Rotation();
  private readonly closed = signal(keptValue(closedKey)?.split(',') ?? []);
  protected readonly strips = computed(() =>
    asList(this.header().widget).filter((strip) => !this.closed().includes(nameOf(strip))),
  );

  /** The colour of the current strip, which may be narrower than the window. */
  protected readonly ground = computed(() => colourOf(this.strips()[this.rotation.index()]?.background_color));

  constructor() {
    // Runs again when the header or the number of strips changes. Only an explicit false turns
    // `auto_play` off, and the rotation is then started with a count of 1, however many strips
    // there are.
    effect(() => this.rotation.start(this.header().auto_play === false ? 1 : this.strips().length));
  }

  protected close(): void {
    // `strips` is read here while `closed` still has its old value, so it gives the strips on
    // show. With `a` closed before and `b` and `c` on show, all three names are kept, and `a,b,c`
    // is stored.
    this.closed.update((closed) => [...closed, ...this.strips().map(nameOf)]);
    keepValue(closedKey, this.closed().join());
  }
}
