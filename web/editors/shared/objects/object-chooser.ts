import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ProjectSession } from '../project-session';
import { layersOf, layerTitle } from './layers';

/** Selects what lies on the page without a mouse. It is seen only while it has the focus, and its tools come next. */
@Component({
  selector: 'app-object-chooser',
  imports: [TranslatePipe],
  template: `
    @if (objects().length) {
      <select
        #select
        class="form-select visually-hidden-focusable"
        [attr.aria-label]="'canvas.choose_object' | translate"
        (change)="choose(select.value)"
      >
        <option value="">{{ 'canvas.choose_object' | translate }}</option>
        @for (object of objects(); track object.id) {
          <option [value]="object.id" [selected]="object.id === chosen()">{{ object.title | translate }}</option>
        }
      </select>
    }
  `,
  styles: `
    select {
      position: absolute;
      /* Below the toolbar of what is selected. */
      top: 4.25rem;
      left: 50%;
      z-index: 2;
      width: 18rem;
      translate: -50%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectChooser {
  private readonly session = inject(ProjectSession);
  protected readonly chosen = computed(() => this.session.editor.selection()[0]);
  /** The page's objects, from its top to its end. */
  protected readonly objects = computed(() => {
    const { editor, photos } = this.session;
    return layersOf(editor.page()?.objects ?? [])
      .filter((object) => editor.handling(object).select)
      .toSorted((a, b) => a.top - b.top || a.left - b.left)
      .map((object) => ({ id: object.elementId, title: layerTitle(object, photos) }));
  });

  private readonly select = viewChild<ElementRef<HTMLSelectElement>>('select');
  private wasTyping = false;

  constructor() {
    effect(() => {
      const isTyping = !!this.session.stage()?.typingPlace();
      if (this.wasTyping && !isTyping) setTimeout(() => this.goOnHere());
      this.wasTyping = isTyping;
    });
  }

  /** The field in which somebody typed is gone: the next Tab goes on from here, not from the window's first button. */
  private goOnHere(): void {
    const select = this.select()?.nativeElement;
    if (!select || document.activeElement !== document.body) return;
    select.focus({ preventScroll: true });
    select.blur();
  }

  protected choose(id: string): void {
    this.session.editor.selection.set(id ? [id] : []);
  }
}
